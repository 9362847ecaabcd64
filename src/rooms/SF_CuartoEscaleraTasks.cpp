/*
 * Sets up a plain passage room: four arrows lead straight to other rooms, and the fifth,
 * FLECHA_ARRIBA, sends her up the stairs first.
 */
#include "rooms/Room.h"

// The stairs of the old house, where all its ways meet.
void SF_CuartoEscaleraTasks::BuildTasks()
{
    Room room("CUARTO_ESCALERA", {.SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("PARED_ESCALERA");
    room.Scenery("PUERTA_ESCALERA");

    room.Exit("FLECHA_ABAJO", Front, "CUARTO_COMEDOR", "mcFlechaAbajo.mcTarget", Back);
    // Written out step by step, because she has to reach mcGuiaSubirEscalera before the room
    // changes: GoTo waits for the walk to end.
    room.Add("FLECHA_ARRIBA").WhenTapped() = {
        WalkTo("mcGuiaSubirEscalera", Back),
        Then(GoTo("CUARTO_PASADIZO_CUARTOS_N", "mcFlechaAbajo.mcTarget", Back)),
    };
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ESPEJO_DIA", "mcFlechaDerecha.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_PASADIZO_SALA", "mcFlechaIzquierda.mcTarget");
    room.Exit("FLECHA_IZQUIERDA2", Left, "CUARTO_TERMA", "mcFlechaDerecha.mcTarget");

    room.SortRule("FLECHA_ABAJO", {"PARED_ESCALERA", "FLECHA_ABAJO", "FLECHA_DERECHA", "FLECHA_IZQUIERDA", "FLECHA_ARRIBA",
                                   "FLECHA_IZQUIERDA2", "PUERTA_ESCALERA"});
}
