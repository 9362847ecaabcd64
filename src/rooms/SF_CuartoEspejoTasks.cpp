#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoEspejoTasks::BuildTasks()
{
    StandIn("CUARTO_ESPEJO", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"LIBROS_POZO", "ESPEJO", "JARRON_ESPEJO", "CUADRO_CABALLERO2"});
}
