#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoSalidaPosteriorTasks::BuildTasks()
{
    StandIn("CUARTO_SALIDA_POSTERIOR", {Tamsel});
}
