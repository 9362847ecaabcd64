#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    StandIn("CUARTO_ABUELA", {Tamsel, Zorvo, Murko, Mother, Father, Granny},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"TAPE", "MUEBLE_ABUELA", "FLECHA_IZQUIERDA", "PUERTA_ABUELA", "PLUMONES", "MIEL_ABUELA"});
}
