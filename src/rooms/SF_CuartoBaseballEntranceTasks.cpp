#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoBaseballEntranceTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_ENTRANCE", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
