#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoGanadoraTasks::BuildTasks()
{
    StandIn("CUARTO_GANADORA", {Tamsel, Oda}, {"HINT_ENTREGO_CONEJO_GANADORA", "HINT_HABLO_GANADORA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
