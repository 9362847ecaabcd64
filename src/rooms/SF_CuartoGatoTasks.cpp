#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoGatoTasks::BuildTasks()
{
    StandIn("CUARTO_GATO", {Tamsel, Murko});
}
