#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    StandIn("CUARTO_ABUELA", {"mcTamsel", "mcZorvo", "mcGato", "mcMama", "mcPapa", "mcAbuela"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"TAPE", "MUEBLE_ABUELA", "FLECHA_IZQUIERDA", "PUERTA_ABUELA", "PLUMONES", "MIEL_ABUELA"});
}
