#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoArmaduraTasks::BuildTasks()
{
    StandIn("CUARTO_ARMADURA", {Tamsel, Armor}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
