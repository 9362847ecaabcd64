#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoGatoTasks::BuildTasks()
{
    StandIn("CUARTO_GATO", {"mcTamsel", "mcGato"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"GATO", "FLECHA_DERECHA", "FLECHA_IZQUIERDA"});
}
