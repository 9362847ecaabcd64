#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPulpoTasks::BuildTasks()
{
    StandIn("CUARTO_PULPO", {Tamsel, Octopus});
}
