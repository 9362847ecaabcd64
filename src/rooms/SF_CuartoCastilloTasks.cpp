#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCastilloTasks::BuildTasks()
{
    StandIn("CUARTO_CASTILLO", {Tamsel, Gingerbread},
            {"BANCO_ESC2", "DELAY_CUARTO_CASTILLO_INTRO", "DELAY_CUARTO_CASTILLO_VENTANA", "HINT_ENTRO_CASTILLO",
             "HINT_MATO_GARGOLA", "HINT_REGRESO_FACHADA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
}
