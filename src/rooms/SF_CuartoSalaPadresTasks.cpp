#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoSalaPadresTasks::BuildTasks()
{
    StandIn("CUARTO_SALA_PADRES", {Tamsel, Mother, Father});
}
