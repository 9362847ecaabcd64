#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoPozoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO", {Tamsel, Armor},
            {"DERROTA_ARMADURA", "FLECHA_DERECHA_CUARTO_POZO", "FLECHA_IZQUIERDA_CUARTO_POZO", "DELAY_INICIA_TIMER",
             "HINT_DERROTA_ARMADURA", "HINT_PUSO_MESA_POZO", "HINT_PUSO_PLATANO_PISO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
