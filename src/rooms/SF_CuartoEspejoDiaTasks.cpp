#include "rooms/Room.h"

// The corridor with the mirror door, which stays shut by day. Of those who lived here, nobody is left to be seen.
void SF_CuartoEspejoDiaTasks::BuildTasks()
{
    Room room("CUARTO_ESPEJO_DIA", {.SortByRules = true});
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel, Murko, Father, Mother});

    room.Add("PUERTA_ESPEJO").WhenTapped() = {
        {"CAMINAR_TARGET", Walk(Back)},
        Then(Pose(Her, "EstiraManoEspalda").Wait(10)),
        Then(Face(Back)),
        Then(WalkTo("mcGuiaMira", Left)), // whoever stands before a mirror hides it
        Then(Say("Cerrada. En el espejo la vela está encendida. Aquí no. Mejor busquemos en otro lado.", {.Feels = "Curioso"})),
    };
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_COCINA", "mcFlechaDerecha.mcTarget", Left);
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_ESCALERA", "mcFlechaIzquierda.mcTarget");

    room.SortRule("FLECHA_ABAJO", {"FLECHA_ABAJO", "FLECHA_DERECHA", "PUERTA_ESPEJO"});
}
