#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPozoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO", {"mcTamsel", "mcArmadura"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
