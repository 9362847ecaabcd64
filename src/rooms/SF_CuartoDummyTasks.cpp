#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoDummyTasks::BuildTasks()
{
    StandIn("CUARTO_DUMMY", {"mcTamsel"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
