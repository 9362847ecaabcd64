#include "rooms/Room.h"

// Most of its story is still to be told. What other rooms count on is promised. Four tools lie here.
void SF_CuartoGatoTasks::BuildTasks()
{
    StandIn("CUARTO_GATO", {Tamsel, Murko}, {"DELAY_CUARTO_GATO_INTRO", "HINT_AGARRO_GATO"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"FLECHA_DERECHA", "FLECHA_IZQUIERDA"},
            [](Room &room) {
                room.Carried("GATO_INV", "El gato de Zorvo");
                room.PickUp("PIEDRA_FACHADA", Right, "AgachaPerfil", "Una piedrita");
                room.PickUp("GLUE", Back, "AgachaPerfil", "Un tubo de pegamento");
                room.PickUp("DRILL", Back, "AgachaEspalda", "Un taladro de mano");
                room.PickUp("DESTORNILLADOR", Right, "AgachaPerfil", "Un destornillador");
            });
}
