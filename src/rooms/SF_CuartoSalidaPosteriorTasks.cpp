#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoSalidaPosteriorTasks::BuildTasks()
{
    StandIn("CUARTO_SALIDA_POSTERIOR", {Tamsel},
            {"HOJA_MUNECO2", "HOJA_MUNECO1", "HINT_AGARRO_DOS_HOJAS", "HINT_JUNTO_DOS_HOJAS"}, {.SortByRules = true},
            {"BARANDA_FRENTE_SALIDA_POSTERIOR", "PARED_SALIDA_POSTERIOR", "FLECHA_ABAJO", "FLECHA_IZQUIERDA", "FLECHA_DERECHA",
             "ARBUSTO1", "ARBUSTO4", "ARBUSTO3", "ARBUSTO2"});
}
