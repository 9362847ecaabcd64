#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPasadizoCuartosNTasks::BuildTasks()
{
    StandIn("CUARTO_PASADIZO_CUARTOS_N", {Tamsel});
}
