#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoInteriorPozoTasks::BuildTasks()
{
    StandIn("CUARTO_INTERIOR_POZO", {Tamsel},
            {"MUNECO_ZORVE", "PLUMON_NEGRO", "PLUMON_BLANCO", "DOS_HOJAS", "AGARRO_MUNECO", "LEYO_NOTA",
             "DELAY_CUARTO_INTERIOR_POZO_INTRO", "HINT_DIBUJO_DIENTES", "HINT_PINTO_DIENTES_BLANCO", "HINT_PUSO_DOS_HOJAS_TAPE",
             "HINT_PUSO_OREJAS_MUNECO", "HINT_SUBIO_SOGA_POZO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
