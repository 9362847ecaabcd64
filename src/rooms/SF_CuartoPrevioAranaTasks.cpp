#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoPrevioAranaTasks::BuildTasks()
{
    StandIn("CUARTO_PREVIO_ARANA", {Tamsel},
            {"CUCHARON", "FLECHA_ARRIBA_CUARTO_PREVIO_ARANA", "HINT_ABRIO_PUERTA_ARANA", "HINT_ENTRO_CUARTO_ARANA",
             "HINT_USO_PLUMA_MANO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"FLECHA_ARRIBA", "PUERTA_ARANA"});
}
