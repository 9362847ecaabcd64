#include "rooms/Room.h"

// Most of its story is still to be told. The boxing glove lies here, and one can go back to the octopus.
void SF_CuartoFachadaCastilloTasks::BuildTasks()
{
    StandIn("CUARTO_FACHADA_CASTILLO", {Tamsel},
            {"VENTANA_FACHADA", "FLECHA_SUBE_FACHADA", "FLECHA_ARRIBA_DERECHA_CUARTO_FACHADA_CASTILLO", "PUSO_CALABAZA",
             "PUSO_SOMBRERO", "HINT_ASUSTO_CUERVO", "HINT_ESCONDIO_ESPANTAPAJAROS", "HINT_PUSO_BANCO_CASTILLO",
             "HINT_PUSO_CALABAZA_BRUJA", "HINT_PUSO_ESPANTAPAJAROS", "HINT_PUSO_GALLETA_GARROCHA", "HINT_PUSO_GARROCHA_VENTANA",
             "HINT_PUSO_SOMBRERO_CALABAZA", "HINT_SUBIO_VENTANA_CASTILLO"},
            {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {"FLECHA_ARRIBA_DERECHA", "CADENA_DER", "CADENA_IZQ", "PUERTA_CASTILLO"}, [](Room &room) {
                room.Carried("ESPANTAPAJAROS", "La bruja convertida en árbol")
                    .PartWhile("mcGraph.mcSombrero", Has("PUSO_SOMBRERO"))
                    .PartWhile("mcGraph.mcCalabazaEspantapajaros", Has("PUSO_CALABAZA"));
                room.PickUp("GUANTE", Back, "AgachaPerfil", "Un guante de boxeo mecánico", SetFlag("GANO_GUANTE"));
                room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_PULPO", "mcFlechaDerecha.mcTarget");
            });
}
