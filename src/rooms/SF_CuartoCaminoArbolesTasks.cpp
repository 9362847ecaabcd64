/*
 * Sets up a room to walk through, with trees, a cart and three exits, and with no story of its
 * own.
 */
#include "rooms/Room.h"

// The tree path, between the orchard, the well field and Granny's house.
void SF_CuartoCaminoArbolesTasks::BuildTasks()
{
    Room room("CUARTO_CAMINO_ARBOLES", {.SortByRules = true});
    // Both things are given when the game begins and not on entering, so she has them even if she
    // has not been here yet.
    room.WhenGameBegins() = {Gain({"SOGA_INV", "SOGA02"})};
    room.Characters({Tamsel});

    room.Scenery("ARBOLES_CAMINO5");
    room.Scenery("ARBOLES_CAMINO7").AlwaysBackward();
    room.Scenery("ARBOLES_CAMINO8");
    room.Scenery("ARBOLES_CAMINO9");
    room.Scenery("ARBOLES_CAMINO6");
    room.Scenery("ARBOLES_CAMINO2");
    room.Scenery("ARBOLES_CAMINO3");
    room.Scenery("CARRETA");

    // She walks off to the left but arrives facing front.
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_MANZANAS", "mcFlechaArriba.mcTarget", Front);
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_POZO_CAMPO", "mcFlechaIzquierda.mcTarget");
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_FACHADA_ABUELA", "mcFlechaAbajo.mcTarget", Back);

    room.SortRule("ARBOLES_CAMINO4",
                  {"ARBOLES_CAMINO3", "ARBOLES_CAMINO2", "FLECHA_IZQUIERDA", "FLECHA_DERECHA", "ARBOLES_CAMINO6",
                   "ARBOLES_CAMINO7", "ARBOLES_CAMINO5", "CARRETA", "ARBOLES_CAMINO8", "ARBOLES_CAMINO9"});
}
