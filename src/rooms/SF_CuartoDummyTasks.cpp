#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoDummyTasks::BuildTasks()
{
    StandIn("CUARTO_DUMMY", {Tamsel});
}
