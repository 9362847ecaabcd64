#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCajaFuerteTasks::BuildTasks()
{
    StandIn("CUARTO_CAJA_FUERTE", {Tamsel, Zorvo}, {"ABRIO_CAJA_ARBOL"});
}
