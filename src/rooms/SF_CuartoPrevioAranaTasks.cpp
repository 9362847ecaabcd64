#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPrevioAranaTasks::BuildTasks()
{
    StandIn("CUARTO_PREVIO_ARANA", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_ARRIBA", "PUERTA_ARANA"});
}
