#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoGanadoraTasks::BuildTasks()
{
    StandIn("CUARTO_GANADORA", {"mcTamsel", "mcGanadora"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
