#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoFachadaCastilloTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_CASTILLO", {Tamsel},
            {"ESPANTAPAJAROS", "VENTANA_FACHADA", "GUANTE", "FLECHA_SUBE_FACHADA",
             "FLECHA_ARRIBA_DERECHA_CUARTO_FACHADA_CASTILLO", "HINT_ASUSTO_CUERVO", "HINT_ESCONDIO_ESPANTAPAJAROS",
             "HINT_PUSO_BANCO_CASTILLO", "HINT_PUSO_CALABAZA_BRUJA", "HINT_PUSO_ESPANTAPAJAROS", "HINT_PUSO_GALLETA_GARROCHA",
             "HINT_PUSO_GARROCHA_VENTANA", "HINT_PUSO_SOMBRERO_CALABAZA", "HINT_SUBIO_VENTANA_CASTILLO"},
            {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_ARRIBA_DERECHA", "CADENA_DER", "CADENA_IZQ", "PUERTA_CASTILLO"});
}
