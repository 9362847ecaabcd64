#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoEspejoDentroTasks::BuildTasks()
{
    StandIn("CUARTO_ESPEJO_DENTRO", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
