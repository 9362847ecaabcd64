#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPulpoTasks::BuildTasks()
{
    StandIn(
        "CUARTO_PULPO", {Tamsel, Octopus},
        {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true, .SortAtStart = false},
        {"PELOTA_PULPO", "FLECHA_IZQUIERDA"});
}
