#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoAranaTasks::BuildTasks()
{
    StandIn("CUARTO_ARANA", {Tamsel, Zorvo, Murko, Spider});
}
