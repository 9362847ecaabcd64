#pragma once
#include "model/Word.h"
#include <string_view>

// Every room and its script.
#define DAY_ROOMS(ROOM)                                                                                                          \
    ROOM(CUARTO_LEYENDA, SF_CuartoLeyendaTasks)                                                                                  \
    ROOM(CUARTO_SALA_PADRES, SF_CuartoSalaPadresTasks)                                                                           \
    ROOM(CUARTO_ABUELA, SF_CuartoAbuelaTasks)                                                                                    \
    ROOM(CUARTO_FACHADA_ABUELA, SF_CuartoFachadaAbuelaTasks)                                                                     \
    ROOM(CUARTO_SALA, SF_CuartoSalaTasks)                                                                                        \
    ROOM(CUARTO_PASADIZO_SALA, SF_CuartoPasadizoSalaTasks)                                                                       \
    ROOM(CUARTO_ESCALERA, SF_CuartoEscaleraTasks)                                                                                \
    ROOM(CUARTO_COMEDOR, SF_CuartoComedorTasks)                                                                                  \
    ROOM(CUARTO_ESPEJO_DIA, SF_CuartoEspejoDiaTasks)                                                                             \
    ROOM(CUARTO_COCINA, SF_CuartoCocinaTasks)                                                                                    \
    ROOM(CUARTO_SALIDA_POSTERIOR, SF_CuartoSalidaPosteriorTasks)                                                                 \
    ROOM(CUARTO_PASADIZO_CUARTOS_N, SF_CuartoPasadizoCuartosNTasks)                                                              \
    ROOM(CUARTO_TERMA, SF_CuartoTermaTasks)                                                                                      \
    ROOM(CUARTO_JARDIN, SF_CuartoJardinTasks)                                                                                    \
    ROOM(CUARTO_FRONTIS, SF_CuartoFrontisTasks)                                                                                  \
    ROOM(CUARTO_MANZANAS, SF_CuartoManzanasTasks)                                                                                \
    ROOM(CUARTO_CAMINO_ARBOLES, SF_CuartoCaminoArbolesTasks)                                                                     \
    ROOM(CUARTO_POZO_CAMPO, SF_CuartoPozoCampoTasks)                                                                             \
    ROOM(CUARTO_ARBOL_GATO, SF_CuartoArbolGatoTasks)                                                                             \
    ROOM(CUARTO_FACHADA_PELNIKOV, SF_CuartoFachadaPelnikovTasks)                                                                 \
    ROOM(CUARTO_INTERIOR_POZO, SF_CuartoInteriorPozoTasks)                                                                       \
    ROOM(CUARTO_MADRIGUERA, SF_CuartoMadrigueraTasks)                                                                            \
    ROOM(CUARTO_HUECO_CONEJO, SF_CuartoHuecoConejoTasks)                                                                         \
    ROOM(CUARTO_GANADORA, SF_CuartoGanadoraTasks)

#define OTHER_WORLD_ROOMS(ROOM)                                                                                                  \
    ROOM(CUARTO_ARBOL_PUERTA, SF_CuartoArbolPuertaTasks)                                                                         \
    ROOM(CUARTO_FACHADA, SF_CuartoFachadaTasks)                                                                                  \
    ROOM(CUARTO_CAJA_FUERTE, SF_CuartoCajaFuerteTasks)                                                                           \
    ROOM(CUARTO_INTERIOR_BRUJA, SF_CuartoInteriorBrujaTasks)                                                                     \
    ROOM(CUARTO_BASEBALL_ENTRANCE, SF_CuartoBaseballEntranceTasks)                                                               \
    ROOM(CUARTO_BASEBALL_BLEACHER, SF_CuartoBaseballBleacherTasks)                                                               \
    ROOM(CUARTO_BASEBALL_FIELD, SF_CuartoBaseballFieldTasks)                                                                     \
    ROOM(CUARTO_GATO, SF_CuartoGatoTasks)                                                                                        \
    ROOM(CUARTO_CANGURO, SF_CuartoCanguroTasks)                                                                                  \
    ROOM(CUARTO_JARDIN_ANIMALES, SF_CuartoJardinAnimalesTasks)                                                                   \
    ROOM(CUARTO_PAPELERO, SF_CuartoPapeleroTasks)                                                                                \
    ROOM(CUARTO_COCO, SF_CuartoCocoTasks)                                                                                        \
    ROOM(CUARTO_PULPO, SF_CuartoPulpoTasks)                                                                                      \
    ROOM(CUARTO_DUENDES, SF_CuartoDuendesTasks)                                                                                  \
    ROOM(CUARTO_FACHADA_CASTILLO, SF_CuartoFachadaCastilloTasks)                                                                 \
    ROOM(CUARTO_CASTILLO, SF_CuartoCastilloTasks)                                                                                \
    ROOM(CUARTO_DUMMY, SF_CuartoDummyTasks)                                                                                      \
    ROOM(CUARTO_ESPEJO, SF_CuartoEspejoTasks)                                                                                    \
    ROOM(CUARTO_ESPEJO_DENTRO, SF_CuartoEspejoDentroTasks)                                                                       \
    ROOM(CUARTO_POZO, SF_CuartoPozoTasks)                                                                                        \
    ROOM(CUARTO_ARMADURA, SF_CuartoArmaduraTasks)                                                                                \
    ROOM(CUARTO_COFRE, SF_CuartoCofreTasks)                                                                                      \
    ROOM(CUARTO_COFRE_CODIGO, SF_CuartoCofreCodigoTasks)                                                                         \
    ROOM(CUARTO_PREVIO_ARANA, SF_CuartoPrevioAranaTasks)                                                                         \
    ROOM(CUARTO_ARANA, SF_CuartoAranaTasks)

#define DECLARE(room, script)                                                                                                    \
    struct script                                                                                                                \
    {                                                                                                                            \
        static void BuildTasks();                                                                                                \
    };
DAY_ROOMS(DECLARE)
OTHER_WORLD_ROOMS(DECLARE)
#undef DECLARE

bool IsRoom(std::string_view name); // known before any is loaded

namespace Main {
void RegisterScenes();  // before their scripts run
void SetUpCharacters(); // after them: how everyone begins a new game (Cast.cpp)
void AddHints();        // the steps of the story (Hints.cpp)
}
