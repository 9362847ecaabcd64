#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPrevioAranaTasks::BuildTasks()
{
    StandIn("CUARTO_PREVIO_ARANA", {Tamsel});
}
