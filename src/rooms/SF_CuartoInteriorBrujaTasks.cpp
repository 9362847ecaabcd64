#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoInteriorBrujaTasks::BuildTasks()
{
    StandIn(
        "CUARTO_INTERIOR_BRUJA", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
        {"FLECHA_DERECHA", "BRUJA_AUX", "BRUJA", "LLAVE_INTERIOR", "FLECHA_DERECHA2", "AUX_LIANA", "GENGIBLE", "AUX_GENGIBRE"});
}
