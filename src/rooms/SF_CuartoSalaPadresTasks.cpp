#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoSalaPadresTasks::BuildTasks()
{
    StandIn(
        "CUARTO_SALA_PADRES", {Tamsel, Mother, Father},
        {"DELAY_CUARTO_SALA_PADRES_LLAMADA_1", "DELAY_CUARTO_SALA_PADRES_LLAMADA_2"},
        {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
        {"TELEFONO", "MUEBLE_TELEFONO", "SILLON_CHICO", "MESA_SALA_PADRES", "LIBRO_SALA", "SILLON_GRANDE", "PUERTA_SALA_PADRES"});
}
