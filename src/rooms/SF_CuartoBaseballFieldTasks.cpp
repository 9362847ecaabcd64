#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoBaseballFieldTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_FIELD", {Tamsel, Pitcher, Fielder});
}
