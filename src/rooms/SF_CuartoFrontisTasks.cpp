#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoFrontisTasks::BuildTasks()
{
    StandIn("CUARTO_FRONTIS", {Tamsel}, {"CASA_FRONTIS", "FLECHA_ARRIBA_CUARTO_FRONTIS", "HINT_ABRIO_PUERTA_FRONTIS"},
            {.WalkStep = 160, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"VEREDA_FRONTIS", "PARED_FRONTIS", "POSTES_FRONTIS9", "POSTES_FRONTIS7", "POSTES_FRONTIS2", "POSTES_FRONTIS4",
             "POSTES_FRONTIS8", "POSTES_FRONTIS10", "POSTES_FRONTIS6", "POSTES_FRONTIS3", "POSTES_FRONTIS1", "FLECHA_ARRIBA",
             "FLECHA_DERECHA", "POSTES_FRONTIS5", "CASA_FRONTIS"});
}
