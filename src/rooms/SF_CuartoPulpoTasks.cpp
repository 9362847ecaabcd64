#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoPulpoTasks::BuildTasks()
{
    StandIn(
        "CUARTO_PULPO", {Tamsel, Octopus},
        {"PELOTA", "GANCHO_MADERA", "LIANA", "DERROTO_PULPO", "LIANA_GANCHO", "DELAY_CUARTO_PULPO_INTRO",
         "DELAY_CUARTO_PULPO_PIERDE_PULPO", "HINT_JUNTO_LIANA_GANCHO"},
        {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true, .SortAtStart = false},
        {"PELOTA_PULPO", "FLECHA_IZQUIERDA"});
}
