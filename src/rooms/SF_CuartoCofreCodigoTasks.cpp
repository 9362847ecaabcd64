#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCofreCodigoTasks::BuildTasks()
{
    StandIn("CUARTO_COFRE_CODIGO", {}, {"HINT_ABRIO_COFRE"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
