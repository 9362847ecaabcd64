#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoEscaleraTasks::BuildTasks()
{
    StandIn("CUARTO_ESCALERA", {Tamsel}, {}, {.SortByRules = true},
            {"PARED_ESCALERA", "FLECHA_ABAJO", "FLECHA_DERECHA", "FLECHA_IZQUIERDA", "FLECHA_ARRIBA", "FLECHA_IZQUIERDA2",
             "PUERTA_ESCALERA"});
}
