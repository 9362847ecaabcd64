#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    StandIn("CUARTO_ABUELA", {Tamsel, Zorvo, Murko, Mother, Father, Granny});
}
