#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoBaseballBleacherTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_BLEACHER", {Tamsel});
}
