#include "rooms/Room.h"

// The panel beside the small door in the chest's cellar, seen from near. clips/ChestCode.cpp knows which signs open it. She waits
// before it all the while.
void SF_CuartoCofreCodigoTasks::BuildTasks()
{
    Room room("CUARTO_COFRE_CODIGO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.Sequence("DELAY_ABRE") = {
        Dummy().Wait(10),
        Then(TakeNoMoreTaps("CODIGO_COFRE")),
        And(GoTo("CUARTO_COFRE", Left)),
        And(ShowBar()),
        After("A_CUARTO_COFRE", Dummy().Wait(10)),
        Then(Show("LLAVE_COFRE")),
        And(Play("PUERTA_LLAVE_COFRE", "Se_Abre")),
        Then(Pose("PUERTA_LLAVE_COFRE", "Abierto")),
        Then(Show("AUX_LLAVE_COFRE")),
        Then(SetFlag("HINT_ABRIO_COFRE")),
    };
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({});

    room.Add("CERRAR_CODIGO").WhenTapped() = {
        Dummy(),
        Then(GoTo("CUARTO_COFRE", Left)),
        And(ShowBar()),
    };
    for (const std::string number : {"1", "2", "3", "4"})
        room.Scenery("SIMBOLO_COFRE" + number);
    for (const std::string number : {"1", "2", "3", "4"})
        room.Add("AUX_SIMBOLO" + number).WhenTapped() = {
            Call("mcCuartoCofreCodigo.IncrementaFlecha" + number),
            Then(Pose("SIMBOLO_COFRE" + number, "S<SIMBOLO_" + number + ">")),
            And(Call("mcCuartoCofreCodigo.ValidaSolucion")), // it sets the flag that is asked for next
            Then({"DECIDE_ABRE_CRIPTEX", Decide({If(Has("ABRE_PUERTA"), "DELAY_ABRE")})}),

            Afterwards("DELAY_ABRE"),
        };
}
