#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoBaseballEntranceTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_ENTRANCE", {Tamsel}, {"PUSO_PALO", "ARCO", "CAJON", "HINT_JUNTO_BASTON_ARCO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
