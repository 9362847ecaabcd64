#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCanguroTasks::BuildTasks()
{
    StandIn("CUARTO_CANGURO", {Tamsel}, {"FOTO_CANGURO_INV", "TUBO", "HINT_PUSO_HIERBA_CANGURO", "HINT_TOMO_FOTO_CANGURO"});
}
