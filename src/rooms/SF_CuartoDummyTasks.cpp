#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoDummyTasks::BuildTasks()
{
    StandIn("CUARTO_DUMMY", {Tamsel}, {"MESA_POZO", "ELASTICO", "CLIP", "DOBLO_CLIP", "HINT_DOBLO_CLIP"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
