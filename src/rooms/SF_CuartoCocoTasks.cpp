#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoCocoTasks::BuildTasks()
{
    StandIn("CUARTO_COCO", {Tamsel});
}
