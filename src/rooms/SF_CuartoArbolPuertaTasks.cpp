#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoArbolPuertaTasks::BuildTasks()
{
    StandIn("CUARTO_ARBOL_PUERTA", {Tamsel}, {"CONTROL", "HIERBA_INV", "CAMARA_INV", "DELAY_CUARTO_ARBOL_PUERTA_INTRO"},
            {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_ABAJO", "HIERBA_INV", "FLECHA_DERECHA", "FLECHA_IZQUIERDA", "CAMARA_INV", "CONTROL", "PUERTA_ARBOL",
             "FLECHA_ARRIBA_IZQUIERDA", "FLECHA_ARRIBA_DERECHA"});
}
