#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoFachadaCastilloTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_CASTILLO", {Tamsel}, {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_ARRIBA_DERECHA", "CADENA_DER", "CADENA_IZQ", "PUERTA_CASTILLO"});
}
