#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoCocinaTasks::BuildTasks()
{
    StandIn("CUARTO_COCINA", {Tamsel});
}
