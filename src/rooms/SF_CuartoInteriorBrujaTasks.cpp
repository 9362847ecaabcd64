#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoInteriorBrujaTasks::BuildTasks()
{
    StandIn(
        "CUARTO_INTERIOR_BRUJA", {Tamsel},
        {"LLAVE_GENGIBRE", "ANGUILA_INV", "JENGIBRE", "PALO", "DERROTO_BRUJA", "ENTRO_BRUJA", "PERDIO_BRUJA",
         "DELAY_CUARTO_INTERIOR_BRUJA_INTRO", "HINT_ABRIO_CANDADO_GALLETA", "HINT_DEJO_LIANA_BRUJA", "HINT_DERROTO_BRUJA",
         "HINT_ENVIO_AVION_GALLETA"},
        {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
        {"FLECHA_DERECHA", "BRUJA_AUX", "BRUJA", "LLAVE_INTERIOR", "FLECHA_DERECHA2", "AUX_LIANA", "GENGIBLE", "AUX_GENGIBRE"});
}
