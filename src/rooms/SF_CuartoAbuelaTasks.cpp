#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    StandIn("CUARTO_ABUELA", {"mcTamsel", "mcZorvo", "mcGato", "mcMama", "mcPapa", "mcAbuela"});
}
