#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoDuendesTasks::BuildTasks()
{
    StandIn("CUARTO_DUENDES", {"mcTamsel", "mcDuende1", "mcDuende2", "mcDuende3"});
}
