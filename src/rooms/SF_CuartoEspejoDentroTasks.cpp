#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoEspejoDentroTasks::BuildTasks()
{
    StandIn("CUARTO_ESPEJO_DENTRO", {Tamsel}, {"LLAVE_ESPEJO", "PLUMA", "HINT_AGARRO_LLAVE_CABALLERO", "HINT_REGRESO_ESPEJO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
