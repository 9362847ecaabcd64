#include "rooms/Room.h"

// Most of its story is still to be told. Box and bow lie here; the witch's cane makes an arrow.
void SF_CuartoBaseballEntranceTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_ENTRANCE", {Tamsel}, {}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {},
            [](Room &room) {
                room.PickUp("CAJON", Left, "AgachaPerfil", "Una caja grande de madera");
                Thing bow = room.Add("ARCO");
                bow.WhenTapped() = {PickUp("ARCO", Back, "AgachaEspalda", "Un arco de madera")};
                bow.WhenJoined("PALO") = {
                    Dummy(),
                    Then({"ARCO_CON_PALO", ChangeLook("ARCO", "ConPalo")}),
                    And(SetFlag("PUSO_PALO")),
                    And({"CAMBIA_INFO_ARCO", Caption("ARCO", "Un arco cargado")}),
                    And(Lose("PALO")),
                    And(SetFlag("HINT_JUNTO_BASTON_ARCO")),
                };
            });
}
