#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPasadizoCuartosNTasks::BuildTasks()
{
    StandIn("CUARTO_PASADIZO_CUARTOS_N", {Tamsel}, {}, {.SortByRules = true}, {"BARANDA_PASADIZO_CUARTOS_N", "FLECHA_ABAJO"});
}
