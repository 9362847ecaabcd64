#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoFachadaTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_DERECHA", "PALETAS_FACHADA", "FLECHA_IZQUIERDA", "VENTANA_ARBOL", "AUX_PUERTA_CASA", "PUERTA_FACHDA_BRUJA",
             "PALETAS_FACHADA2"});
}
