/*
 * Holds two puzzles that don't depend on each other. The feather makes the hand drop the scepter,
 * which then lies there to be picked up, and the right key opens the door and shows the arrow to
 * CUARTO_ARANA. Flags remember what is solved, so that items used later on a solved puzzle get no
 * answer.
 */
#include "rooms/Room.h"

// The last room before the spider. A stone hand in the wall holds her scepter: it gives it to nobody who pulls, but it is
// ticklish. The knight's key opens her door. Whoever has been caught behind it stands here again.
void SF_CuartoPrevioAranaTasks::BuildTasks()
{
    Room room("CUARTO_PREVIO_ARANA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Dummy(), Then(Gain({"LLAVE_ESPEJO", "GATO_INV", "FANTASMAS", "PLUMA", "CETRO"}))};
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel});

    Thing door = room.Add("PUERTA_ARANA");
    door.WhenTapped() = {
        {"CAMINAR_PUERTA_ARANA", WalkToThing("PUERTA_ARANA", Back)},
        Then({"CHAR_GSTOP_ESTIRA_MANO_ESPALDA", Pose(Her, "EstiraManoEspalda").Wait(10)}),
        Then({"COMENTA_NO", Say("Cerrada. La araña quiere una llave tan dorada como ella.", {.Position = Front})}),
    };
    // The key is used up, and the open door stops taking taps, so that from now on the arrow shown
    // here is the thing to tap.
    door.WhenUsed("LLAVE_ESPEJO") = {
        {"CAMINAR_PUERTA_ARANA", WalkToThing("PUERTA_ARANA", Back)},
        Then({"CHAR_GSTOP_ESTIRA_MANO_ESPALDA", Pose(Her, "EstiraManoEspalda").Wait(10)}),
        Then(Lose("LLAVE_ESPEJO")),
        And(Face(Back)),
        And(Pose("PUERTA_ARANA", "Abre")),
        And(TakeNoMoreTaps("PUERTA_ARANA")),
        And(Show("FLECHA_ARRIBA")),
        And(SetFlag("HINT_ABRIO_PUERTA_ARANA")),
    };
    // The wrong key is refused only while the door is closed. The Decide has no Else, so
    // afterwards nothing happens, and the key is kept in both cases.
    door.WhenUsed("LLAVE_ABUELA") = {
        Decide({If(HasNot("HINT_ABRIO_PUERTA_ARANA"), "CAMINAR_PUERTA_ARANA")}),

        {"CAMINAR_PUERTA_ARANA", WalkToThing("PUERTA_ARANA", Back)},
        Then(Pose(Her, "EstiraManoEspalda").Wait(10)),
        Then(Say("Es dorada, pero no tanto como la araña.", {.Position = Front})),
    };

    // Hidden at first; tickling the hand shows it. It is hidden again as she takes it, so it can't
    // be taken twice.
    room.Add("CETRO_ESC").WhenTapped() = {
        Walk(Right),
        Then({"AGACHA_PERFIL", Pose(Her, "AgachaPerfil").Wait(10)}),
        Then(Gain("CETRO")),
        And({"CAMBIA_INFO", Caption("CETRO", "El cetro de la bruja")}),
        And(Hide("CETRO_ESC")),
        And({"CHAR_RIGHT", Face(Right)}),
    };

    // --- she pulls and tickles in the hand's own clip
    Thing hand = room.Add("MANO_PARED");
    // Pulling changes nothing: the hand goes back to Normal and no flag is set, so she can try it
    // as often as she likes.
    hand.WhenTapped() = {
        WalkTo("mcGuiaForcejea", Right),
        Then(Hide(Her)),
        And(Pose("MANO_PARED", "Forcejea1").Wait(10)),
        Then(Play("MANO_PARED", "Forcejea2").Wait(10)),
        Then(Pose("MANO_PARED", "Normal")),
        And(Show(Her)),
        And({"COMENTA_NO", Say("Por la fuerza no lo suelta. Tiene los dedos duros, pero la palma parece sensible.",
                               {.Position = Front, .Feels = "Curioso"})}),
    };
    hand.WhenUsed("GARROCHA") = {
        Decide({If(HasNot("USO_PLUMA"), "PANEL")}),

        Say("Por la fuerza no lo suelta. Tiene los dedos duros, pero la palma parece sensible.", {.Feels = "Curioso"}),
    };
    // USO_PLUMA keeps the scepter from falling a second time. The fallen scepter appears between
    // Cosquillas2 and Cosquillas3, and she is shown again only with Cosquillas4, when the clip no
    // longer plays her. The feather stays with her.
    hand.WhenUsed("PLUMA") = {
        Decide({If(Has("USO_PLUMA"), Nothing), Else("CAMINAR_COSQUILLAS")}),

        {"CAMINAR_COSQUILLAS", WalkTo("mcGuiaCosquillas", Right)},
        Then(Hide(Her)),
        And(Pose("MANO_PARED", "Cosquillas1").Wait(10)),
        Then(Play("MANO_PARED", "Cosquillas2")),
        Then(Show("CETRO_ESC")),
        And(Pose("MANO_PARED", "Cosquillas3").Wait(10)),
        Then(Pose("MANO_PARED", "Cosquillas4")),
        And(Face(Right)),
        And(Show(Her)),
        And(TakeNoMoreTaps("MANO_PARED")),
        And(SetFlag("USO_PLUMA")),
        And(SetFlag("HINT_USO_PLUMA_MANO")),
    };

    room.PickUp("CUCHARON", Right, "AgachaPerfil", "Un cucharón de metal");

    // Not a plain exit: it starts the INTRO of CUARTO_ARANA, and that story takes over from here.
    room.Add("FLECHA_ARRIBA").WhenTapped() = {
        Walk(Back),
        Then(SetFlag("HINT_ENTRO_CUARTO_ARANA")),
        And(Afterwards("CUARTO_ARANA", "INTRO")),
    };
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ARMADURA", "mcFlechaDerecha.mcTarget");

    room.HideAtFirst({"CETRO_ESC", "FLECHA_ARRIBA"});
    room.SortRule("FLECHA_ARRIBA", {"FLECHA_ARRIBA", "PUERTA_ARANA"});
}
