#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoCajaFuerteTasks::BuildTasks()
{
    StandIn("CUARTO_CAJA_FUERTE", {Tamsel, Zorvo});
}
