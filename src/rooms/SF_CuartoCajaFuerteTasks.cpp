#include "rooms/Room.h"

// The box in the tree before the witch's house, seen from near. clips/TreeBox.cpp knows which turns open it.

// Both knobs are seen pressed while the wheel turns, as no tap is heard until it rests.
static Steps TurnWheel(std::string_view side, double degrees)
{
    return {
        SetVar("LADO", side),
        Then(TurnClip("mcRuedaCaja", degrees, 5)),
        And(Pose("GIRAR_IZQUIERDA", "Hundido")),
        And(Pose("GIRAR_DERECHA", "Hundido")),
        After("ROTA_RUEDA_CAJA", Afterwards("GIRA")),
        And(Pose("GIRAR_IZQUIERDA", "Normal")),
        And(Pose("GIRAR_DERECHA", "Normal")),
    };
}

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

    room.Add("GIRAR_IZQUIERDA").WhenTapped() = {TurnWheel("1", -90)};
    room.Add("GIRAR_DERECHA").WhenTapped() = {TurnWheel("2", 90)};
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
