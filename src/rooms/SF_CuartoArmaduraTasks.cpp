#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoArmaduraTasks::BuildTasks()
{
    StandIn("CUARTO_ARMADURA", {Tamsel, Armor},
            {"AUX_ARMADURA_PLATANO", "LLAMO_ARMADURA", "DESACTIVA_CHECKZONE_ARMADURA", "FLECHA_DERECHA_CUARTO_ARMADURA",
             "FLECHA_IZQUIERDA_CUARTO_ARMADURA", "DELAY_CUARTO_ARMADURA_INTRO", "DELAY_CUARTO_ARMADURA_REGRESA_POZO",
             "HINT_LLAMO_ARMADURA", "HINT_REGRESO_ARMADURA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
