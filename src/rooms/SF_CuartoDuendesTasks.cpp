#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoDuendesTasks::BuildTasks()
{
    StandIn("CUARTO_DUENDES", {Tamsel, Goblin1, Goblin2, Goblin3},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_IZQUIERDA", "DUENDES", "CAJON_ESC", "GUANTE_ESC", "TORRE_AJEDREZ_AUX"});
}
