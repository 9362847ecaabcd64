#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoSalaTasks::BuildTasks()
{
    StandIn("CUARTO_SALA", {Tamsel}, {"HINT_ENTRO_PUERTA_PEQUENA"});
}
