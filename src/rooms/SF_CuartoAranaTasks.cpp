#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised. The witch's scepter wakes the cat.
void SF_CuartoAranaTasks::BuildTasks()
{
    StandIn(
        "CUARTO_ARANA", {Tamsel, Zorvo, Murko, Spider},
        {"FANTASMAS", "DELAY_CUARTO_ARANA_INTRO", "HINT_DERROTO_ARANA", "HINT_LANZO_FANTASMAS_ARANA", "HINT_PUSO_GATO_TUFKIN"},
        {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"TUFKIN", "TELARANA_FONDO"},
        [](Room &room) { room.Carried("CETRO", "El cetro de la bruja"); });
}
