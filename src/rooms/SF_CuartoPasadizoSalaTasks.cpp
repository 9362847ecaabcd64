/*
 * Sets up a room to walk through: scenery, three exits and the rule for what is drawn before what.
 */
#include "rooms/Room.h"

// The hall of the old house, between front door, living room and stairs.
void SF_CuartoPasadizoSalaTasks::BuildTasks()
{
    Room room("CUARTO_PASADIZO_SALA", {.WalkStep = 20, .SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("PUERTA_SALA");
    room.Scenery("MUEBLE_PASADIZO_SALA");
    room.Scenery("LUCES_PASADIZO_SALA");

    // The two exits with an extra direction arrive at an arrow that isn't opposite to the one
    // tapped here, such as back here and right there.
    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_SALA", "mcFlechaDerecha.mcTarget", Right);
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_FRONTIS", "mcFlechaArriba.mcTarget", Front);
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ESCALERA", "mcFlechaDerecha.mcTarget");

    room.SortRule("NOCHE_PASADIZO_SALA", {"LUCES_PASADIZO_SALA", "FLECHA_IZQUIERDA", "FLECHA_DERECHA", "FLECHA_ARRIBA",
                                          "MUEBLE_PASADIZO_SALA", "PUERTA_SALA"});
}
