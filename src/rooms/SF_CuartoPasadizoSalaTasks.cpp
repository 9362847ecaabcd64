#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoPasadizoSalaTasks::BuildTasks()
{
    StandIn(
        "CUARTO_PASADIZO_SALA", {Tamsel}, {}, {.WalkStep = 20, .SortByRules = true},
        {"LUCES_PASADIZO_SALA", "FLECHA_IZQUIERDA", "FLECHA_DERECHA", "FLECHA_ARRIBA", "MUEBLE_PASADIZO_SALA", "PUERTA_SALA"});
}
