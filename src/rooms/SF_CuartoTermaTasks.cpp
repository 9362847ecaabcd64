#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoTermaTasks::BuildTasks()
{
    StandIn("CUARTO_TERMA", {Tamsel}, {}, {}, {"FLECHA_DERECHA", "TERMA"});
}
