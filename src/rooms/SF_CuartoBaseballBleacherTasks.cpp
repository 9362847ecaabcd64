#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoBaseballBleacherTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_BLEACHER", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_ABAJO", "PEELS_GLASS", "BENCH_BEHIND"});
}
