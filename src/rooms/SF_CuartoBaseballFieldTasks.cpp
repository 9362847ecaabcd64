#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoBaseballFieldTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_FIELD", {Tamsel, Pitcher, Fielder},
            {"GARROCHA", "SOMBRERO", "OLLA", "BANCO", "SALVAVIDAS", "ARMO_CAÑA", "DERROTO_BASEBALL", "HINT_AGARRO_BAT_PISO",
             "HINT_ARMO_CANA_PESCAR", "HINT_ARMO_CANA_PESCAR_DOS", "HINT_ARMO_HILO_CANA", "HINT_ENTRO_CAMPO_BASEBALL",
             "HINT_GANO_BASEBALL", "HINT_USO_BAT_BOLA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"AUX_BASE2", "AUX_BASE1", "AUX_BASE3", "BALL_BASEBALL", "AUX_BASE4", "STAND_RIGHT", "STAND_LEFT"});
}
