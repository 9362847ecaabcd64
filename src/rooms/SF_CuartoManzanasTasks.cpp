#include "rooms/Room.h"

// The orchard crossroads: to the rabbit hole, the tree path, the garden and Oda's room. There is nothing to do here but choose.
void SF_CuartoManzanasTasks::BuildTasks()
{
    Room room("CUARTO_MANZANAS", {.WalkStep = 40, .SortByRules = true});
    room.Characters({Tamsel});

    room.Scenery("PIEDRAS_MANZANA1");
    room.Scenery("PIEDRAS_ARCO_MANZANA");
    room.Scenery("PIEDRAS_MANZANA3");
    room.Scenery("ARBUSTOS_ROSAS");

    room.Exit("FLECHA_IZQUIERDA2", Left, "CUARTO_HUECO_CONEJO", "mcFlechaDerecha.mcTarget");
    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_CAMINO_ARBOLES", "mcFlechaIzquierda.mcTarget", Right);
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_JARDIN", "mcFlechaArriba.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_GANADORA", "mcFlechaIzquierda.mcTarget");

    room.HideAtFirst({"ARBUSTOS_ROSAS"});

    room.SortRule("MOVE_NOCHE_MANZANA", {"FLECHA_ABAJO", "PIEDRAS_MANZANA1", "FLECHA_IZQUIERDA2", "FLECHA_DERECHA",
                                         "PIEDRAS_MANZANA3", "ARBUSTOS_ROSAS", "PIEDRAS_ARCO_MANZANA", "FLECHA_ARRIBA"});
}
