#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoArbolPuertaTasks::BuildTasks()
{
    StandIn("CUARTO_ARBOL_PUERTA", {Tamsel});
}
