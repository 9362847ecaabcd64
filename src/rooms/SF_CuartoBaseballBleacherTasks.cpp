#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoBaseballBleacherTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_BLEACHER", {Tamsel},
            {"BENCH_BEHIND", "PAPEL", "ESCRIBIO_NOTA", "PUT_GLUE", "REALIZO_AVION", "FLECHA_ARRIBA_CUARTO_BASEBALL_BLEACHER",
             "HINT_DOBLO_AVION_NOTA", "HINT_ESCRIBIO_NOTA_GALLETA", "HINT_HIZO_HUECO_VIDRIO", "HINT_PUSO_GOMA_GUANTE"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"FLECHA_ABAJO", "PEELS_GLASS", "BENCH_BEHIND"});
}
