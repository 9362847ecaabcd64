#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoDummyTasks::BuildTasks()
{
    StandIn("CUARTO_DUMMY", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
