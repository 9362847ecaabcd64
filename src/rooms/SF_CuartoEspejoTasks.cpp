#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoEspejoTasks::BuildTasks()
{
    StandIn("CUARTO_ESPEJO", {Tamsel},
            {"ESPEJO", "LIBROS_POZO", "LUPA", "DELAY_CUARTO_ESPEJO_INTRO", "HINT_AGARRO_LIBROS_ESPEJO",
             "HINT_DERROTA_DOBLE_ESPEJO", "HINT_PUSO_ELASTICO_ESPEJO", "HINT_ENTRO_ESPEJO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"LIBROS_POZO", "ESPEJO", "JARRON_ESPEJO", "CUADRO_CABALLERO2"});
}
