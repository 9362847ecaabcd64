/*
 * Follows one rope, SOGA02, between her inventory, the trunk and the well. Tying it shows two
 * spots to tap: the rope at the well takes her down into CUARTO_INTERIOR_POZO, the rope at the
 * trunk unties it. REGRESA brings her up again and ends by untying it.
 */
#include "rooms/Room.h"

// The well in the field. Of its winch nothing is left, so she ties the long rope to a trunk, climbs down, and takes the rope
// along when she is back.
void SF_CuartoPozoCampoTasks::BuildTasks()
{
    Room room("CUARTO_POZO_CAMPO", {.SortByRules = true});
    room.WhenGameBegins() = {Gain("SOGA02")};

    // Shared by REGRESA and by a tap on the tied rope, so both leave the trunk bare and the rope
    // in her inventory.
    const Steps untieRope = {
        WalkTo("mcGuiaAmarraPozo", Right),
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Pose("TRONCO_POZO", "Normal")),
        And(Gain("SOGA02")),
        And(Face(Right)),
        And(Hide("AUX_SOGA_TRONCO")),
    };

    room.Sequence("INTRO") = {Dummy()};
    room.Sequence("REGRESA") = {
        GoTo("CUARTO_POZO_CAMPO"), // first, so that it is she up here who climbs out
        And({"CHAR_GPLAY_SALE_POZO_CAMPO", Play(Her, "SalePozo")}),
        Then(MoveToMark(Her)),
        And(Face(Right)),
        And({"TRONCO_POZO_CAMPO_GSTOP_SOGA2", Pose("TRONCO_POZO", "Soga2")}),
        Then(untieRope),
    };
    room.Characters({Tamsel});

    Thing trunk = room.Scenery("TRONCO_POZO");
    // Once she has AGARRO_MUNECO, the rope does nothing here and stays with her.
    trunk.WhenUsed("SOGA02") = {
        {"DECIDE_LEYO_NOTA", Decide({If(Has("AGARRO_MUNECO"), Nothing), Else("CAMINAR_AMARRA_POZO")})},

        {"CAMINAR_AMARRA_POZO", WalkTo("mcGuiaAmarraPozo", Right)},
        Then(Play(Her, "AmarraSoga")),
        And({"PIERDE_SOGA_INV", Lose("SOGA02")}),

        After("CHAR_GPLAY_AMARRA_SOGA", Pose(Her, "AmarraSoga2")),
        And(Pose("TRONCO_POZO", "Soga")),

        After("CHAR_GSTOP_AMARRA_SOGA2", Face(Right)),
        And(Show("AUX_SOGA_POZO")),
        And(Show("AUX_SOGA_TRONCO")),
        And(SetFlag("HINT_AMARRO_SOGA_POZO")),
    };
    // The short rope gets its answer only until the long one has been tied; after that it does
    // nothing.
    trunk.WhenUsed("SOGA_INV") = {
        Decide({If(Has("HINT_AMARRO_SOGA_POZO"), Nothing), Else("PANEL")}),

        Say("Buena idea, pero esta soga no llega al fondo. Hace falta una más larga."),
    };

    room.Add("AUX_POZO").AlwaysBackward().WhenTapped() = {
        Decide({If(HasNot("HINT_AMARRO_SOGA_POZO"), "PANEL")}),

        Say("Allá abajo tiramos la llave de la puerta pequeña. ¿Y cómo bajamos?"),
    };

    room.PickUp("SOGA_INV", Right, "AgachaPerfil", "Una soga muy corta");

    // The rope at the well is hidden as she climbs in. The story of the next room starts last,
    // after her climb has played.
    room.Add("AUX_SOGA_POZO").WhenTapped() = {
        WalkTo("mcGuiaEntraPozo", Right),
        Then(Pose("TRONCO_POZO", "Normal")), // the rope is part of her scene now
        And(Pose(Her, "EntraPozo").Wait(20)),
        And(Hide("AUX_SOGA_POZO")),
        And(SetFlag("HINT_ENTRO_POZO_CAMPO")),
        After("CHAR_GSTOP_ENTRA_POZO", Play(Her, "EntraPozo").Wait(20)),
        Then(Afterwards("CUARTO_INTERIOR_POZO", "INTRO")),
    };

    // Until LEYO_NOTA is set she refuses, which keeps her from taking away the rope she needs to
    // get down.
    room.Add("AUX_SOGA_TRONCO").WhenTapped() = {
        Decide({If(Has("LEYO_NOTA"), "CAMINAR_AMARRA_POZO"), Else("PANEL")}),

        {"PANEL", Say("Todavía no. Atada nos lleva al fondo, donde tiramos la llave de la puerta pequeña.")},

        {"CAMINAR_AMARRA_POZO", untieRope},
    };

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_CAMINO_ARBOLES", "mcFlechaDerecha.mcTarget");

    room.HideAtFirst({"AUX_SOGA_POZO", "AUX_SOGA_TRONCO"});
    room.SortRule("MIRA_FOTO", {"FLECHA_IZQUIERDA", "TRONCO_POZO"});
}
