#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPasadizoSalaTasks::BuildTasks()
{
    StandIn("CUARTO_PASADIZO_SALA", {Tamsel});
}
