#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoPozoCampoTasks::BuildTasks()
{
    StandIn("CUARTO_POZO_CAMPO", {Tamsel},
            {"SOGA_INV", "DELAY_CUARTO_POZO_CAMPO_REGRESA", "HINT_AMARRO_SOGA_POZO", "HINT_ENTRO_POZO_CAMPO"},
            {.SortByRules = true}, {"FLECHA_IZQUIERDA", "TRONCO_POZO"});
}
