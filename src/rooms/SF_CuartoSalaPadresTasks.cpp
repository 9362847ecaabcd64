#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoSalaPadresTasks::BuildTasks()
{
    StandIn("CUARTO_SALA_PADRES", {Tamsel, Mother, Father},
            {"DELAY_CUARTO_SALA_PADRES_LLAMADA_1", "DELAY_CUARTO_SALA_PADRES_LLAMADA_2"});
}
