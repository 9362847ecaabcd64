#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPozoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO", {Tamsel, Armor}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
