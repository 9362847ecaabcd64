#include "rooms/Room.h"

// Most of its story is still to be told. What other rooms count on is promised. A sheet of paper lies here, for a note that flies.
void SF_CuartoBaseballBleacherTasks::BuildTasks()
{
    StandIn("CUARTO_BASEBALL_BLEACHER", {Tamsel},
            {"BENCH_BEHIND", "PUT_GLUE", "FLECHA_ARRIBA_CUARTO_BASEBALL_BLEACHER", "HINT_HIZO_HUECO_VIDRIO",
             "HINT_PUSO_GOMA_GUANTE"},
            {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false}, {"FLECHA_ABAJO", "PEELS_GLASS", "BENCH_BEHIND"},
            [](Room &room) {
                Thing paper = room.Add("PAPEL");
                paper.WhenTapped() = {PickUp("PAPEL", Back, "AgachaEspalda", "Una hoja de papel en blanco")};
                paper.WhenTappedInBar() = {
                    {"DECIDE_MENU",
                     Decide({If(Has("REALIZO_AVION"), "DELIVER"), If(Has("ESCRIBIO_NOTA"), "MENU1"), Else("DELIVER")})},

                    {"MENU1", Choose({{"Mirar", "SCREEN_JENJIBRE2"}, {"Agarrar", DragIt}, {"Doblar", "DUMMY"}})},

                    Screen("mcScreen", "Jenjibre2"),

                    Dummy(),
                    Then(ChangeLook("PAPEL", "Avion")),
                    And(Caption("PAPEL", "Un avión con una nota")),
                    And(SetFlag("REALIZO_AVION")),
                    And(SetFlag("HINT_DOBLO_AVION_NOTA")),

                    Drag(),
                };
                // the marker is kept
                paper.WhenJoined("PLUMON_NEGRO") = {
                    Decide({If(Has("ESCRIBIO_NOTA"), Nothing), If(Has("PERDIO_BRUJA"), "DUMMY"), Else("PANEL")}),

                    Say("¿Y a quién le escribo? Todavía no tengo nada que contar."),

                    Dummy(),
                    Then(ChangeLook("PAPEL", "Texto")),
                    And(SetFlag("ESCRIBIO_NOTA")),
                    And(Caption("PAPEL", "Una nota para el hombrecito")),
                    And(Say("Ya le escribí al hombrecito de jengibre. Ahora la nota tiene que llegar hasta él.",
                            {.ExtraWidth = 50, .ClickSkips = false, .BlockSkip = true})),
                    And(SetFlag("HINT_ESCRIBIO_NOTA_GALLETA")),
                };
            });
}
