#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoAranaTasks::BuildTasks()
{
    StandIn("CUARTO_ARANA", {"mcTamsel", "mcZorvo", "mcGato", "mcArana"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"TUFKIN", "TELARANA_FONDO"});
}
