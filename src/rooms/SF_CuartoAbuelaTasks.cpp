#include "rooms/Room.h"

// Its story is still to be told: one can stand in it. What other rooms count on is promised.
void SF_CuartoAbuelaTasks::BuildTasks()
{
    StandIn("CUARTO_ABUELA", {Tamsel, Zorvo, Murko, Mother, Father, Granny},
            {"MIEL_ABUELA", "LLAVE_ABUELA", "FLAUTA", "TAPE", "DELAY_CUARTO_ABUELA_DEJAN_TAMSEL", "DELAY_CUARTO_ABUELA_FINAL",
             "DELAY_CUARTO_ABUELA_LLAMADA1", "DELAY_CUARTO_ABUELA_LLAMADA2", "HINT_AGARRO_LLAVE_ABUELA", "HINT_AGARRO_MIEL",
             "HINT_PREGUNTO_LLAVE_ABUELA", "HINT_TOCO_FLAUTA_ABUELA"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true},
            {"TAPE", "MUEBLE_ABUELA", "FLECHA_IZQUIERDA", "PUERTA_ABUELA", "PLUMONES", "MIEL_ABUELA"});
}
