#include "rooms/Room.h"

// Rooms whose stories are still to be told: one can stand in them. Each line goes when the room's own file comes.
#define STAND_IN(script, room, ...)                                                                                              \
    void script::BuildTasks()                                                                                                    \
    {                                                                                                                            \
        StandInRooms.push_back(room);                                                                                            \
        Room(room).Characters({__VA_ARGS__});                                                                                    \
    }

STAND_IN(SF_CuartoLeyendaTasks, "CUARTO_LEYENDA")

STAND_IN(SF_CuartoSalaPadresTasks, "CUARTO_SALA_PADRES", "mcTamsel", "mcMama", "mcPapa")

STAND_IN(SF_CuartoAbuelaTasks, "CUARTO_ABUELA", "mcTamsel", "mcZorvo", "mcGato", "mcMama", "mcPapa", "mcAbuela")

STAND_IN(SF_CuartoSalaTasks, "CUARTO_SALA", "mcTamsel")

STAND_IN(SF_CuartoPasadizoSalaTasks, "CUARTO_PASADIZO_SALA", "mcTamsel")

STAND_IN(SF_CuartoEscaleraTasks, "CUARTO_ESCALERA", "mcTamsel")

STAND_IN(SF_CuartoComedorTasks, "CUARTO_COMEDOR", "mcTamsel")

STAND_IN(SF_CuartoEspejoDiaTasks, "CUARTO_ESPEJO_DIA", "mcTamsel", "mcGato", "mcPapa", "mcMama")

STAND_IN(SF_CuartoCocinaTasks, "CUARTO_COCINA", "mcTamsel")

STAND_IN(SF_CuartoSalidaPosteriorTasks, "CUARTO_SALIDA_POSTERIOR", "mcTamsel")

STAND_IN(SF_CuartoPasadizoCuartosNTasks, "CUARTO_PASADIZO_CUARTOS_N", "mcTamsel")

STAND_IN(SF_CuartoTermaTasks, "CUARTO_TERMA", "mcTamsel")

STAND_IN(SF_CuartoJardinTasks, "CUARTO_JARDIN", "mcTamsel")

STAND_IN(SF_CuartoFrontisTasks, "CUARTO_FRONTIS", "mcTamsel")

STAND_IN(SF_CuartoPozoCampoTasks, "CUARTO_POZO_CAMPO", "mcTamsel")

STAND_IN(SF_CuartoFachadaPelnikovTasks, "CUARTO_FACHADA_PELNIKOV", "mcTamsel")

STAND_IN(SF_CuartoInteriorPozoTasks, "CUARTO_INTERIOR_POZO", "mcTamsel")

STAND_IN(SF_CuartoMadrigueraTasks, "CUARTO_MADRIGUERA")

STAND_IN(SF_CuartoGanadoraTasks, "CUARTO_GANADORA", "mcTamsel", "mcGanadora")

STAND_IN(SF_CuartoArbolPuertaTasks, "CUARTO_ARBOL_PUERTA", "mcTamsel")

STAND_IN(SF_CuartoFachadaTasks, "CUARTO_FACHADA", "mcTamsel")

STAND_IN(SF_CuartoCajaFuerteTasks, "CUARTO_CAJA_FUERTE", "mcTamsel", "mcZorvo")

STAND_IN(SF_CuartoInteriorBrujaTasks, "CUARTO_INTERIOR_BRUJA", "mcTamsel")

STAND_IN(SF_CuartoBaseballEntranceTasks, "CUARTO_BASEBALL_ENTRANCE", "mcTamsel")

STAND_IN(SF_CuartoBaseballBleacherTasks, "CUARTO_BASEBALL_BLEACHER", "mcTamsel")

STAND_IN(SF_CuartoBaseballFieldTasks, "CUARTO_BASEBALL_FIELD", "mcTamsel", "mcGrandoteBaseball", "mcChatoBaseball")

STAND_IN(SF_CuartoGatoTasks, "CUARTO_GATO", "mcTamsel", "mcGato")

STAND_IN(SF_CuartoCanguroTasks, "CUARTO_CANGURO", "mcTamsel")

STAND_IN(SF_CuartoJardinAnimalesTasks, "CUARTO_JARDIN_ANIMALES", "mcTamsel", "mcJardinero")

STAND_IN(SF_CuartoPapeleroTasks, "CUARTO_PAPELERO", "mcTamsel", "mcArchivero")

STAND_IN(SF_CuartoCocoTasks, "CUARTO_COCO", "mcTamsel")

STAND_IN(SF_CuartoPulpoTasks, "CUARTO_PULPO", "mcTamsel", "mcPulpo")

STAND_IN(SF_CuartoDuendesTasks, "CUARTO_DUENDES", "mcTamsel", "mcDuende1", "mcDuende2", "mcDuende3")

STAND_IN(SF_CuartoFachadaCastilloTasks, "CUARTO_FACHADA_CASTILLO", "mcTamsel")

STAND_IN(SF_CuartoCastilloTasks, "CUARTO_CASTILLO", "mcTamsel", "mcJengibreChar")

STAND_IN(SF_CuartoDummyTasks, "CUARTO_DUMMY", "mcTamsel")

STAND_IN(SF_CuartoEspejoTasks, "CUARTO_ESPEJO", "mcTamsel")

STAND_IN(SF_CuartoEspejoDentroTasks, "CUARTO_ESPEJO_DENTRO", "mcTamsel")

STAND_IN(SF_CuartoPozoTasks, "CUARTO_POZO", "mcTamsel", "mcArmadura")

STAND_IN(SF_CuartoArmaduraTasks, "CUARTO_ARMADURA", "mcTamsel", "mcArmadura")

STAND_IN(SF_CuartoCofreTasks, "CUARTO_COFRE", "mcTamsel")

STAND_IN(SF_CuartoCofreCodigoTasks, "CUARTO_COFRE_CODIGO")

STAND_IN(SF_CuartoPrevioAranaTasks, "CUARTO_PREVIO_ARANA", "mcTamsel")

STAND_IN(SF_CuartoAranaTasks, "CUARTO_ARANA", "mcTamsel", "mcZorvo", "mcGato", "mcArana")
