#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCanguroTasks::BuildTasks()
{
    StandIn("CUARTO_CANGURO", {Tamsel}, {"FOTO_CANGURO_INV", "TUBO", "HINT_PUSO_HIERBA_CANGURO", "HINT_TOMO_FOTO_CANGURO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true, .SortByDefaultRule = false},
            {"TUBO", "FLECHA_IZQUIERDA", "ARBUSTO_CANGURO", "CANGURO"});
}
