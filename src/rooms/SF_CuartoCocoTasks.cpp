#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCocoTasks::BuildTasks()
{
    StandIn("CUARTO_COCO", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_DERECHA", "FLECHA_IZQUIERDA", "ARBOL_COCO2", "PALMERA", "ARBOL_COCO1"});
}
