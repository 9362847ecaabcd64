#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoDuendesTasks::BuildTasks()
{
    StandIn("CUARTO_DUENDES", {Tamsel, Goblin1, Goblin2, Goblin3});
}
