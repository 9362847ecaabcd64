#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoArbolPuertaTasks::BuildTasks()
{
    StandIn("CUARTO_ARBOL_PUERTA", {Tamsel}, {"CONTROL", "HIERBA_INV", "CAMARA_INV", "DELAY_CUARTO_ARBOL_PUERTA_INTRO"});
}
