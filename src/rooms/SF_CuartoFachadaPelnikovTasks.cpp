#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoFachadaPelnikovTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_PELNIKOV", {Tamsel}, {"FLECHA_IZQUIERDA_CUARTO_FACHADA_PELNIKOV"}, {.SortByRules = true},
            {"BARANDA", "FLECHA_IZQUIERDA"});
}
