#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoSalaTasks::BuildTasks()
{
    StandIn("CUARTO_SALA", {Tamsel}, {"HINT_ENTRO_PUERTA_PEQUENA"}, {.WalkStep = 70, .SortByRules = true},
            {"FLECHA_IZQUIERDA", "CHIMENEA_SALA", "ESTUFA_SALA", "FLECHA_ARRIBA", "CUADRO_SALA", "PUERTA_SECRETA_SALA"});
}
