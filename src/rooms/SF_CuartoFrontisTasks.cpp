#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoFrontisTasks::BuildTasks()
{
    StandIn("CUARTO_FRONTIS", {Tamsel});
}
