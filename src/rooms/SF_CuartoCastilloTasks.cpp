#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCastilloTasks::BuildTasks()
{
    StandIn("CUARTO_CASTILLO", {Tamsel, Gingerbread}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
