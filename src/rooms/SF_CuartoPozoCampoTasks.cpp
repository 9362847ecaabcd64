#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPozoCampoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO_CAMPO", {Tamsel}, {.SortByRules = true}, {"FLECHA_IZQUIERDA", "TRONCO_POZO"});
}
