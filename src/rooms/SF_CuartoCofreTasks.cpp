#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCofreTasks::BuildTasks()
{
    StandIn("CUARTO_COFRE", {Tamsel},
            {"PUERTA_LLAVE_COFRE", "LLAVE_COFRE", "CODIGO_COFRE", "AUX_LLAVE_COFRE", "SOGA_CUADRO", "SOGA_CLIP",
             "DELAY_CUARTO_COFRE_INTRO", "HINT_ABRIO_COFRE_FUERA", "HINT_AGARRO_LLAVE_COFRE", "HINT_ARMO_PALANCA_COFRE",
             "HINT_JUNTO_GANCHO_HILO", "HINT_LANZO_ANGUILA_AGUA", "HINT_PALANQUEO_COFRE", "HINT_PUSO_OLLA_COFRE",
             "HINT_PUSO_SALVAVIDAS_COFRE", "HINT_SACO_COFRE_AGUA", "HINT_SALTO_AGUA_COFRE", "HINT_VIO_COFRE_CODIGO",
             "HINT_VIO_SCREEN_CODIGO_COFRE"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"COFRE_BORDE", "AGUA_FRENTE", "PULPO_COFRE", "ANGUILA", "PALANCA_COFRE", "COFRE", "PUERTA_LLAVE_COFRE",
             "LLAVE_COFRE", "CODIGO_COFRE", "COFRE_FUERA"});
}
