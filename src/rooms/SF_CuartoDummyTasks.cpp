#include "rooms/Room.h"

// Most of its story is still to be told. What other rooms count on is promised. A paper clip lies here, and can be bent.
void SF_CuartoDummyTasks::BuildTasks()
{
    StandIn("CUARTO_DUMMY", {Tamsel}, {"MESA_POZO", "ELASTICO"}, {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false},
            {}, [](Room &room) {
                Thing clip = room.Add("CLIP");
                clip.WhenTapped() = {PickUp("CLIP", Back, "AgachaEspalda", "Un clip de metal")};
                clip.WhenTappedInBar() = {
                    {"DECIDE_MENU", Decide({If(HasNot("DOBLO_CLIP"), "MENU1"), Else("DELIVER")})},

                    {"MENU1", Choose({{"Doblar", "LUNCHER"}, {"Agarrar", DragIt}})},

                    AtOnce(),
                    Then(SetFlag("DOBLO_CLIP")),
                    And(ChangeLook("CLIP", "Doblado")),
                    And(Caption("CLIP", "Un clip doblado")),
                    And(SetFlag("HINT_DOBLO_CLIP")),

                    Drag(),
                };
            });
}
