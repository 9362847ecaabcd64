#include "rooms/Room.h"

// Its story is still to be told: one can stand in it.
void SF_CuartoPapeleroTasks::BuildTasks()
{
    StandIn("CUARTO_PAPELERO", {Tamsel, Archivist});
}
