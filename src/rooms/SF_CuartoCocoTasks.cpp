#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoCocoTasks::BuildTasks()
{
    StandIn("CUARTO_COCO", {Tamsel},
            {"PALMERA", "SEMILLA2", "SEMILLA1", "FLECHA_DERECHA_CUARTO_COCO", "HINT_AMARRO_SOGA_TUBO", "HINT_COLOCO_BOTON_ARBOL",
             "HINT_ECHO_MIEL_SOGA", "HINT_ESTIRO_SOGA_COCO", "HINT_LANZO_SEMILLAS_COCO", "HINT_PUSO_SOGA_PALMERA",
             "HINT_PUSO_TUBO_ARBOLES", "HINT_REGO_SEMILLAS"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"FLECHA_DERECHA", "FLECHA_IZQUIERDA", "ARBOL_COCO2", "PALMERA", "ARBOL_COCO1"});
}
