#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoSalidaPosteriorTasks::BuildTasks()
{
    StandIn("CUARTO_SALIDA_POSTERIOR", {Tamsel},
            {"HOJA_MUNECO2", "HOJA_MUNECO1", "HINT_AGARRO_DOS_HOJAS", "HINT_JUNTO_DOS_HOJAS"});
}
