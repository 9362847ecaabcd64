#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoArmaduraTasks::BuildTasks()
{
    StandIn("CUARTO_ARMADURA", {"mcTamsel", "mcArmadura"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
