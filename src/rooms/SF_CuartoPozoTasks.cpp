#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPozoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO", {Tamsel, Armor});
}
