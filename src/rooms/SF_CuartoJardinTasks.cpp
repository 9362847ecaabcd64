#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoJardinTasks::BuildTasks()
{
    StandIn("CUARTO_JARDIN", {Tamsel}, {}, {.WalkStep = 50, .SortByRules = true},
            {"FLECHA_ABAJO", "OBJETO_JARDIN1", "FLECHA_ARRIBA_D_JARDIN", "FLECHA_ARRIBA_I_JARDIN", "FLECHA_ABAJO_D_JARDIN",
             "FLECHA_ABAJO_I_JARDIN", "MURO_JARDIN", "ARBOL_SECO", "FLECHA_ARRIBA"});
}
