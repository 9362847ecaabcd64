#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoPapeleroTasks::BuildTasks()
{
    StandIn("CUARTO_PAPELERO", {Tamsel, Archivist}, {"DELAY_CUARTO_PAPELERO_INTRO", "HINT_GANO_ARCHIVERO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
