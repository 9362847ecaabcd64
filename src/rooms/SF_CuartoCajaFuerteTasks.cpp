#include "rooms/Room.h"

// The box in the tree before the witch's house, seen from near. clips/TreeBox.cpp knows which turns open it.
void SF_CuartoCajaFuerteTasks::BuildTasks()
{
    Room room("CUARTO_CAJA_FUERTE");
    room.Sequence("INTRO") = {Dummy()};
    room.Sequence("GIRA") = {
        Dummy(),
        Then(PlaySound("cartoon_mueve_corto")),
        And(Call("mcCuartoCajaFuerte.ValidarSolucion")), // it sets the flag that is asked for next
        And(Decide({If(Has("ABRIO_CAJA_ARBOL"), "DELAY_REGRESO")})),
        {"DELAY_REGRESO", Afterwards("CUARTO_FACHADA", "REGRESO")},
    };
    room.Sequence("CERRAR_JUEGO") = {
        Dummy(),
        Then(GoBack()),
        And(Call("mcCuartoCajaFuerte.ResetGame")),
    };
    room.Characters({Tamsel, Zorvo});

    room.Add("GIRAR_IZQUIERDA").WhenTapped() = {
        SetVar("LADO", "1"),
        Then(TurnClip("mcRuedaCaja", -90, 5)),
        Then(Afterwards("GIRA")),
    };
    room.Add("GIRAR_DERECHA").WhenTapped() = {
        SetVar("LADO", "2"),
        Then(TurnClip("mcRuedaCaja", 90, 5)),
        Then(Afterwards("GIRA")),
    };
    room.Add("REINICIAR_CAJA").WhenTapped() = {
        Dummy(),
        Then(Pose("RUEDA_CAJA", "Reset").Wait(20)),
        And(Call("mcCuartoCajaFuerte.ResetGame")),
        And(PlaySound("Interruptor_coloca")),
        After("RUEDA_CAJA_GSTOP_RESET", Pose("RUEDA_CAJA", "Normal")),
    };
    room.Add("BOTON_CERRAR").WhenTapped() = {Afterwards("CERRAR_JUEGO")};
    room.Scenery("RUEDA_CAJA");
}
