#include "rooms/Room.h"

// Outside the stadium lie a box and a bow. The cane from the witch's house makes an arrow: the goblins are fond of neither.
void SF_CuartoBaseballEntranceTasks::BuildTasks()
{
    Room room("CUARTO_BASEBALL_ENTRANCE", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {AtOnce(), Then(Gain("GLUE")), And(Gain("DRILL"))};
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel});

    room.PickUp("CAJON", Left, "AgachaPerfil", "Una caja grande de madera");
    Thing bow = room.PickUp("ARCO", Back, "AgachaEspalda", "Un arco de madera");
    bow.WhenJoined("PALO") = {
        Dummy(),
        Then({"ARCO_CON_PALO", ChangeLook("ARCO", "ConPalo")}),
        And(SetFlag("PUSO_PALO")),
        And({"CAMBIA_INFO_ARCO", Caption("ARCO", "Un arco cargado")}),
        And(Lose("PALO")),
        And(SetFlag("HINT_JUNTO_BASTON_ARCO")),
    };

    room.Exit("FLECHA_ARRIBA", Back, "CUARTO_BASEBALL_BLEACHER", "mcFlechaAbajo.mcTarget");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_ARBOL_PUERTA", "mcFlechaArribaIzquierda.mcTarget", Front);
}
