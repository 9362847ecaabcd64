#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoFachadaPelnikovTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_PELNIKOV", {Tamsel}, {.SortByRules = true}, {"BARANDA", "FLECHA_IZQUIERDA"});
}
