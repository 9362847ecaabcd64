#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoJardinAnimalesTasks::BuildTasks()
{
    StandIn("CUARTO_JARDIN_ANIMALES", {Tamsel, Gardener}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
