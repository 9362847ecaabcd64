#include "rooms/Room.h"

// The rabbit hole beside the orchard. What she does at the hole is seen from inside the burrow. When the doll has lured the
// rabbit out, two moments remain to catch it; else it slips back, and she can try again.
void SF_CuartoHuecoConejoTasks::BuildTasks()
{
    Room room("CUARTO_HUECO_CONEJO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        Gain({"MUNECO_ZORVE", "PLUMON_NEGRO", "PLUMON_BLANCO", "HOJA_MUNECO1", "HOJA_MUNECO2", "TAPE", "CONEJO_INV"}),
    };

    room.Sequence("INTRO") = {Dummy()};
    room.Sequence("DELAY_ATRAPA_CONEJO") = {
        Play("CONEJO_GANADORA", "se mete"), // too late
        And(Pose("CONEJO_HUECO", "Normal")),
        And(Show("AUX_HUECO_CONEJO")),
        And(FreeInput()),
        And(Face(Left)),
        After("CONEJO_GANADORA_GPLAY_SE METE", Hide("CONEJO_GANADORA")),
    };
    room.Countdown("CONEJO", 2, "DELAY_ATRAPA_CONEJO");
    room.Sequence("SALE") = {
        Hide("AUX_HUECO_CONEJO"),
        And(Show("CONEJO_GANADORA")),
        And(PutAt(Tamsel, "mcGuiaHueco2")),
        And(Pose(Tamsel, "AtraeConejo")), // with the doll that it follows
        And(GoTo("CUARTO_HUECO_CONEJO").Wait(20)),
        Then(Play("CONEJO_GANADORA", "sale")),
        Then(LockInput(
            {.WalkBlocked = true, .MenuSceneBlocked = true, .SceneDragBlocked = true, .EnabledMenuItems = "CONEJO_GANADORA"})),
        Then(StartCountdown("CONEJO")),
    };
    room.Characters({Tamsel});

    room.Add("CONEJO_GANADORA").WhenTapped() = {
        AtOnce(), // the countdown stops at the tap itself
        Then(StopCountdown("CONEJO")),
        And(Pose(Her, "AgachaPerfil").Wait(6)),
        Then(Hide("CONEJO_GANADORA")),
        And(Pose(Her, "TieneConejo").Wait(22)), // a moment in her arms
        Then(Gain("CONEJO_INV")),
        And(Face(Left)),
        And(FreeInput()),
        And(SetFlag("HINT_AGARRO_CONEJO")),
    };

    Thing hole = room.Add("AUX_HUECO_CONEJO");
    const Steps bendDown = Pose(Her, "MiraAbajo").Wait(8); // and from inside she is seen to come nearer
    hole.WhenTapped() = {
        Menu({.Eye = "CAMINAR_HUECO", .Mouth = "CAMINAR_HUECO_2", .Hand = "CAMINAR_HUECO_3"}),

        {"CAMINAR_HUECO", WalkTo("mcGuiaHueco", Left)},
        Then(bendDown),
        Then({"ADD_HINT_MIRO_HUECO_CONEJO", SetFlag("HINT_MIRO_HUECO_CONEJO")}),
        And(Afterwards("CUARTO_MADRIGUERA", "MIRA")),

        {"CAMINAR_HUECO_2", WalkTo("mcGuiaHueco", Left)},
        Then(bendDown),
        Then({"ADD_HINT_MIRO_HUECO_CONEJO", SetFlag("HINT_MIRO_HUECO_CONEJO")}),
        And(Afterwards("CUARTO_MADRIGUERA", "HABLA")),

        {"CAMINAR_HUECO_3", WalkTo("mcGuiaHueco", Left)},
        Then(bendDown),
        Then({"ADD_HINT_MIRO_HUECO_CONEJO", SetFlag("HINT_MIRO_HUECO_CONEJO")}),
        And(Afterwards("CUARTO_MADRIGUERA", "MANO")),
    };
    hole.WhenUsed("MUNECO_ZORVE") = {
        WalkTo("mcGuiaHueco", Left),
        Then(bendDown),
        Then(SetFlag("HINT_MOSTRO_MUNECO_CONEJO")),
        And(SetFlag("HINT_MIRO_HUECO_CONEJO")), // she looks in, too
        And(Afterwards("CUARTO_MADRIGUERA", "MUNECO")),
    };

    hole.WhenUsed("PIEDRA2") = {
        Decide({If(HasNot("HINT_AGARRO_CONEJO"), "PANEL")}),

        Say("Si tapamos el hueco, el conejo no sale nunca. Mejor que quiera salir él."),
    };

    room.Carried("CONEJO_INV", "Un conejito");

    room.Exit("FLECHA_DERECHA", Right, "CUARTO_MANZANAS", "mcFlechaIzquierda.mcTarget");

    room.HideAtFirst({"CONEJO_GANADORA"});
}
