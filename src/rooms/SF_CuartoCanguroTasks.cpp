#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCanguroTasks::BuildTasks()
{
    StandIn("CUARTO_CANGURO", {Tamsel},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true, .SortByDefaultRule = false},
            {"TUBO", "FLECHA_IZQUIERDA", "ARBUSTO_CANGURO", "CANGURO"});
}
