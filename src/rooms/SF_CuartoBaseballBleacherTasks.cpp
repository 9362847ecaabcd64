#include "rooms/Room.h"

// The stands beside the ball field. The players' bench is behind glass, but with a drill and some glue there is a way to the
// mitt of the small one. A sheet of paper lies about; written on and folded, it flies to the gingerbread man.
void SF_CuartoBaseballBleacherTasks::BuildTasks()
{
    Room room("CUARTO_BASEBALL_BLEACHER", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {AtOnce()};
    room.Sequence("INTRO") = {Dummy()};
    room.Sequence("DELAY_GAME_OVER") = {
        // no story comes here: who loses in the field begins anew there
        AtOnce(),
        Then(LoseGame("<ENTRANCE_GAME_OVER>", {Show("FLECHA_ARRIBA"), Pose("BENCH_BEHIND", "Normal"), Face(Right),
                                               PutAt(Her, "mcGuiaGlueGlove"), LockExpression("Normal")})),
    };
    room.Characters({Tamsel});

    // --- the players' bench
    Thing bench = room.Scenery("BENCH_BEHIND");
    bench.PanelAlign("MID;LEFT")
        .PartWhile("mcGraph.mcGlueBench", Has("PUT_GLUE"))
        .PartWhile("mcGraph.mcLittleGlove.mcLittleGlue", Has("PUT_GLUE"))
        .PartWhile("mcGraph.mcBenchBack.mcNormalGlass", HasNot("HOLE_GLASS"))
        .PartWhile("mcGraph.mcBenchBack.mcGlassHole", Has("HOLE_GLASS"));
    bench.WhenUsed("DRILL") = {
        {"CAMINAR_GLUE_GLOVE", WalkTo("mcGuiaDrillWall", Right)},
        Then(Lose("DRILL")),
        And(Play(Her, "DrillBench")),
        And(SetFlag("HINT_HIZO_HUECO_VIDRIO")),
        And({"DUMMY_SHOW_HOLE", Dummy().Wait(10)}),
        Then(SetFlag("HOLE_GLASS")), // while she still drills
        After("CHAR_GPLAY_DRILL_BENCH", Face(Right)),
    };
    room.Scenery("PEELS_GLASS");
    Thing mitt = room.Scenery("AUX_GLUE");
    mitt.WhenUsed("MIEL_ABUELA") = {Say("Buena idea, pero la miel chorrea. Hace falta algo que pegue de verdad.")};
    mitt.WhenUsed("GLUE") = {
        Decide({If(Has("HOLE_GLASS"), "CAMINAR_GLUE_GLOVE"), Else("PANEL")}),

        WalkTo("mcGuiaGlueGlove", Right),
        Then(Lose("GLUE")),
        And(Hide("AUX_GLUE")),
        And(Play(Her, "PutGlue")),
        After("CHAR_GPLAY_PUT_GLUE", SetFlag("HINT_PUSO_GOMA_GUANTE")),
        And(SetFlag("PUT_GLUE")),
        After("CAMINAR_GLUE_GLOVE", {"DUMMY_ADD_GLUE", Dummy().Wait(10)}),
        Then(Play("BENCH_BEHIND", "AddGlue")),
        After("CHAR_GPLAY_PUT_GLUE", Face(Right)),

        Say("Buena idea, pero antes el vidrio necesita un agujero."),
    };

    // --- the paper. What is done with it is done in the bar, in any room
    Thing paper = room.PickUp("PAPEL", Back, "AgachaEspalda", "Una hoja de papel en blanco");
    paper.WhenTappedInBar() = {
        {"DECIDE_MENU", Decide({If(Has("REALIZO_AVION"), "DELIVER"), If(Has("ESCRIBIO_NOTA"), "MENU1"), Else("DELIVER")})},

        {"MENU1", Choose({{"Mirar", "SCREEN_JENJIBRE2"}, {"Agarrar", DragIt}, {"Doblar", "DUMMY"}})},

        Screen("mcScreen", "Jenjibre2"),

        Dummy(),
        Then(ChangeLook("PAPEL", "Avion")),
        And(Caption("PAPEL", "Un avión con una nota")),
        And(SetFlag("REALIZO_AVION")),
        And(SetFlag("HINT_DOBLO_AVION_NOTA")),

        Drag(),
    };
    paper.WhenJoined("PLUMON_NEGRO") = {
        Decide({If(Has("ESCRIBIO_NOTA"), Nothing), If(Has("PERDIO_BRUJA"), "DUMMY"), Else("PANEL")}),

        Say("¿Y a quién le escribo? Todavía no tengo nada que contar."),

        Dummy(), // the marker is kept
        Then(ChangeLook("PAPEL", "Texto")),
        And(SetFlag("ESCRIBIO_NOTA")),
        And(Caption("PAPEL", "Una nota para el hombrecito")),
        And(Say("Ya le escribí al hombrecito de jengibre. Ahora la nota tiene que llegar hasta él.",
                {.ExtraWidth = 50, .ClickSkips = false, .BlockSkip = true, .Feels = "Alegre"})),
        And(SetFlag("HINT_ESCRIBIO_NOTA_GALLETA")),
    };

    room.Exit("FLECHA_ABAJO", Front, "CUARTO_BASEBALL_ENTRANCE", "mcFlechaArriba.mcTarget");
    // Until they are beaten, they play with whoever comes down to them. The field shows this arrow again.
    room.Add("FLECHA_ARRIBA").WhenTapped() = {
        Walk(Back),
        Then(Hide("FLECHA_ARRIBA")),
        And(Decide({If(Has("DERROTO_BASEBALL"), "A_CUARTO_BASEBALL_FIELD"), Else("DELAY_INTRO")})),
        {"DELAY_INTRO", Afterwards("CUARTO_BASEBALL_FIELD", "DELAY_ENTER_SCENE")},
        {"A_CUARTO_BASEBALL_FIELD", GoTo("CUARTO_BASEBALL_FIELD", "mcFlechaArribaIzquierda.mcTarget", Front)},
    };

    room.HideAtFirst({"PEELS_GLASS"});
    room.SortRule("BENCH_BEHIND", {"FLECHA_ABAJO", "PEELS_GLASS", "BENCH_BEHIND"});
}
