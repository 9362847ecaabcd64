#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoFrontisTasks::BuildTasks()
{
    StandIn("CUARTO_FRONTIS", {Tamsel}, {"CASA_FRONTIS", "FLECHA_ARRIBA_CUARTO_FRONTIS", "HINT_ABRIO_PUERTA_FRONTIS"});
}
