#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoComedorTasks::BuildTasks()
{
    StandIn("CUARTO_COMEDOR", {Tamsel}, {}, {.SortByRules = true}, {"FLECHA_ABAJO", "FLECHA_DERECHA"});
}
