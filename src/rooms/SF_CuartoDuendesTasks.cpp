#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoDuendesTasks::BuildTasks()
{
    StandIn("CUARTO_DUENDES", {Tamsel, Goblin1, Goblin2, Goblin3},
            {"DELAY_CUARTO_DUENDES_INTRO", "HINT_CAMINO_AREA_DUENDES", "HINT_ENCERRARON_DUENDES_CAJA",
             "HINT_ENCERRO_DUENDES_CAJON", "HINT_PUSO_CAJON_DUENDES", "HINT_PUSO_GUANTE_DUENDES", "HINT_TOMO_FOTO_DUENDES"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_IZQUIERDA", "DUENDES", "CAJON_ESC", "GUANTE_ESC", "TORRE_AJEDREZ_AUX"});
}
