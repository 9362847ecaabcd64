#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoGatoTasks::BuildTasks()
{
    StandIn("CUARTO_GATO", {Tamsel, Murko},
            {"GATO_INV", "PIEDRA_FACHADA", "GLUE", "DRILL", "DESTORNILLADOR", "DELAY_CUARTO_GATO_INTRO", "HINT_AGARRO_GATO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"FLECHA_DERECHA", "FLECHA_IZQUIERDA"});
}
