#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoJardinAnimalesTasks::BuildTasks()
{
    StandIn("CUARTO_JARDIN_ANIMALES", {Tamsel, Gardener},
            {"TALLO_CALABAZA", "CALABAZA", "HOJA_JARDIN", "REGADERA_INV", "DELAY_CUARTO_JARDIN_ANIMALES_INTRO",
             "HINT_DIO_FOTO_JARDINERO", "HINT_GANO_ANIMALES_JARDIN", "HINT_HABLO_JARDINERO", "HINT_TALLO_CALABAZA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
