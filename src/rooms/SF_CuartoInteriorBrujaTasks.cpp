#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoInteriorBrujaTasks::BuildTasks()
{
    StandIn("CUARTO_INTERIOR_BRUJA", {Tamsel});
}
