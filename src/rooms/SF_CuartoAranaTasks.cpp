#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoAranaTasks::BuildTasks()
{
    StandIn("CUARTO_ARANA", {Tamsel, Zorvo, Murko, Spider}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"TUFKIN", "TELARANA_FONDO"});
}
