#include "rooms/Room.h"

// Its story is still to be told: one can walk in it.
void SF_CuartoCofreTasks::BuildTasks()
{
    StandIn("CUARTO_COFRE", {Tamsel}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"COFRE_BORDE", "AGUA_FRENTE", "PULPO_COFRE", "ANGUILA", "PALANCA_COFRE", "COFRE",
             "PUERTA_LLAVE_COFRE", "LLAVE_COFRE", "CODIGO_COFRE", "COFRE_FUERA"});
}
