/*
 * Lets the player lure a kangaroo down with grass and then take its picture. Grass used on
 * AUX_HIERBA brings it down, sets COMIO_HIERBA and shows AUX_FOTO; the camera used there gives the
 * photo. Until then the kangaroo itself answers with hints.
 */
#include "rooms/Room.h"

// Below the witch's garden a kangaroo sits on a ledge. For fresh grass it comes down, and then it holds still for its picture.
void SF_CuartoCanguroTasks::BuildTasks()
{
    Room room("CUARTO_CANGURO",
              {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true, .SortByDefaultRule = false});
    room.WhenGameBegins() = {
        Gain({"HIERBA_INV", "CAMARA_INV"}),
        And(PutAt(Her, "mcGuiaInicioTamsel")),
        And(Afterwards("INTRO")),
    };
    // Once it has eaten, it is left as it is; otherwise it is put back in its first place.
    room.Sequence("INTRO") = {
        Decide({If(Has("COMIO_HIERBA"), Nothing), Else("SE_RASCA")}),
        {"SE_RASCA", Pose("CANGURO", "Normal")},
        And(PutAt("CANGURO", "mcGuiaInicioCanguro")),
    };
    room.Characters({Tamsel});

    Thing kangaroo = room.Scenery("CANGURO");
    kangaroo.WhenUsed("HIERBA_INV") = {Say("Hasta allá arriba no llegamos. Hay que lograr que baje él.")};
    // There is no Else: after the grass this does nothing, and the camera belongs on AUX_FOTO.
    kangaroo.WhenUsed("CAMARA_INV") = {
        Decide({If(HasNot("COMIO_HIERBA"), "PANEL")}),

        Say("Buena idea, pero desde aquí solo saldría su sombra. Tiene que bajar."),
    };
    for (Name treat : {Name("MIEL_ABUELA"), Name("PLATANO_CASCARA")})
        kangaroo.WhenUsed(treat) = {
            Decide({If(HasNot("COMIO_HIERBA"), "PANEL")}),

            Say("Buena idea, pero los canguros comen hierba. Cuanto más fresca, mejor."),
        };
    room.Scenery("ARBUSTO_CANGURO");
    room.Carried("FOTO_CANGURO_INV", "La foto de un canguro");

    // The grass and its spot go before she walks, so it cannot be used twice. COMIO_HIERBA waits
    // until the eating is over, and so does AUX_FOTO, or she could take the picture too early.
    room.Scenery("AUX_HIERBA").WhenUsed("HIERBA_INV") = {
        SetFlag("PUSO_HIERBA"),
        And(SetFlag("HINT_PUSO_HIERBA_CANGURO")),
        And(Lose("HIERBA_INV")),
        And(Hide("AUX_HIERBA")),
        And(WalkTo("mcGuiaPoneHierba", Right)),
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        And(Show("ARBUSTO_CANGURO")),
        After("AGACHA_PERFIL", Face(Right)),
        Then(Play("CANGURO", "Voltea")),
        Then(Play("CANGURO", "ComeArbusto")),
        And(Hide("ARBUSTO_CANGURO")), // from here on it is drawn with the kangaroo, and gets less
        After("CANGURO_GPLAY_COME_ARBUSTO", Pose("CANGURO", "Parado")),
        Then(SetFlag("COMIO_HIERBA")),
        And(Show("AUX_FOTO")),
    };
    // The spot is hidden first, so there is one picture only; the photo comes after the clip.
    room.Scenery("AUX_FOTO").WhenUsed("CAMARA_INV") = {
        SetFlag("TOMO_FOTO_CANGURO"),
        And(SetFlag("HINT_TOMO_FOTO_CANGURO")),
        And(Hide("AUX_FOTO")),
        And(WalkTo("mcGuiaTomaFoto", Right)),
        Then(Play(Her, "TomaFotoCanguro")),
        Then(Gain("FOTO_CANGURO_INV")),
        And(Face(Right)),
    };

    room.PickUp("TUBO", Left, "AgachaPerfil", "Un tubo de metal");

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_FACHADA", "mcFlechaAbajo.mcTarget", Back);

    room.HideAtFirst({"ARBUSTO_CANGURO", "AUX_FOTO"});
    room.SortRule("FLECHA_IZQUIERDA", {"TUBO", "FLECHA_IZQUIERDA", "ARBUSTO_CANGURO", "CANGURO"});
}
