#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCocinaTasks::BuildTasks()
{
    StandIn("CUARTO_COCINA", {Tamsel}, {}, {.WalkStep = 20, .SortByRules = true}, {"FLECHA_ABAJO", "FLECHA_DERECHA"});
}
