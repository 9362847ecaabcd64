#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoBaseballFieldTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_FIELD", {Tamsel, Pitcher, Fielder},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"AUX_BASE2", "AUX_BASE1", "AUX_BASE3", "BALL_BASEBALL", "AUX_BASE4", "STAND_RIGHT", "STAND_LEFT"});
}
