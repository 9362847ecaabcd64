#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoCanguroTasks::BuildTasks()
{
    StandIn("CUARTO_CANGURO", {Tamsel});
}
