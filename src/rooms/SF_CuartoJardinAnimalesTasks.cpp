#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoJardinAnimalesTasks::BuildTasks()
{
    StandIn("CUARTO_JARDIN_ANIMALES", {"mcTamsel", "mcJardinero"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
