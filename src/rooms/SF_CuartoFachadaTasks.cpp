#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoFachadaTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA", {Tamsel},
            {"AUX_PUERTA_CASA", "PUERTA_FACHDA_BRUJA", "PLATANO_CASCARA", "ENGRANAJE", "FLECHA_IZQUIERDA_CUARTO_FACHADA",
             "DELAY_CUARTO_FACHADA_REGRESO", "HINT_ABRIO_CAJA_ARBOL", "HINT_AGARRO_BOTON", "HINT_AGARRO_LLAVE_ARBOL",
             "HINT_ENTRO_CASA_BRUJA", "HINT_VIO_ABAJO_PUERTA_BRUJA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_DERECHA", "PALETAS_FACHADA", "FLECHA_IZQUIERDA", "VENTANA_ARBOL", "AUX_PUERTA_CASA", "PUERTA_FACHDA_BRUJA",
             "PALETAS_FACHADA2"});
}
