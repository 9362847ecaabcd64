#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPapeleroTasks::BuildTasks()
{
    StandIn("CUARTO_PAPELERO", {Tamsel, Archivist}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
