#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoFachadaPelnikovTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_PELNIKOV", {Tamsel});
}
