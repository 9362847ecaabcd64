#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoGanadoraTasks::BuildTasks()
{
    StandIn("CUARTO_GANADORA", {Tamsel, Oda}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
