#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoInteriorPozoTasks::BuildTasks()
{
    StandIn("CUARTO_INTERIOR_POZO", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
