#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoEspejoDiaTasks::BuildTasks()
{
    StandIn("CUARTO_ESPEJO_DIA", {Tamsel, Murko, Father, Mother}, {}, {.SortByRules = true},
            {"FLECHA_ABAJO", "FLECHA_DERECHA", "PUERTA_ESPEJO"});
}
