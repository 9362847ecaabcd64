#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoGatoTasks::BuildTasks()
{
    StandIn("CUARTO_GATO", {Tamsel, Murko}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_DERECHA", "FLECHA_IZQUIERDA"});
}
