#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoDuendesTasks::BuildTasks()
{
    StandIn("CUARTO_DUENDES", {"mcTamsel", "mcDuende1", "mcDuende2", "mcDuende3"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_IZQUIERDA", "DUENDES", "CAJON_ESC", "GUANTE_ESC", "TORRE_AJEDREZ_AUX"});
}
