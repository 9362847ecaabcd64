#include "rooms/Room.h"

// Granny's front garden. For some honey, the woodpecker on her wall pecks a bamboo cane into a flute. A long rope lies about.
void SF_CuartoFachadaAbuelaTasks::BuildTasks()
{
    Room room("CUARTO_FACHADA_ABUELA", {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Gain({"MIEL_ABUELA", "FLAUTA"})};
    room.Sequence("INTRO") = {Dummy()};
    room.Characters({Tamsel});

    // --- the woodpecker
    Thing bird = room.Add("PAJARO_CASA");
    bird.WhenTapped() = {Say("Un pájaro carpintero. Toca todo el día y nadie le abre.")};
    bird.WhenUsed("FLAUTA") = {
        Say("Buena idea, pero así no. Pongamos la caña en el césped con algo rico encima, y bajará él solo.")};

    bird.WhenUsed("MIEL_ABUELA") = {Say("¿Miel? Le encantaría. Pero solo baja si hay algo que picar debajo.")};

    // --- the cane, once it lies on the lawn
    Thing cane = room.Add("CANA_SUELO");
    cane.WhenUsed("MIEL_ABUELA") = {
        Decide({If(HasNot("PUSO_MIEL_CANA"), "CAMINAR_FLAUTA"), Else("PANEL")}),

        {"PANEL", Say("Ya no hace falta más miel. El carpintero hizo su trabajo.")},

        {"CAMINAR_FLAUTA", WalkTo("mcGuiaFlauta", Right)},
        Then(Dummy()),
        Then(Hide("CANA_SUELO")), // she pours with the cane in her hand
        And(Play(Her, "MielFlauta")),
        And(SetFlag("HINT_PUSO_MIEL_CANA")),

        After("CHAR_GPLAY_MIEL_FLAUTA", Pose("CANA_SUELO", "Miel")),
        And(Show("CANA_SUELO")),
        And(SetFlag("PUSO_MIEL_CANA")),
        And(Face(Right).Wait(10)),

        Then(WalkTo("mcGuiaPajaro", Left)),
        Then(Play("PAJARO_CASA", "Baja")),
        Then(Hide("CANA_SUELO")), // the bird pecks with the cane before it
        And(Play("PAJARO_CASA", "Pica")),

        Then(Hide("PAJARO_CASA")),
        And(Show("CANA_SUELO")),
        And(Pose("CANA_SUELO", "Huecos")),
        And(SetFlag("FLAUTA_HUECOS")),
        And(AdvertBreak()),
    };
    cane.WhenTapped() = {
        Decide({If(Has("FLAUTA_HUECOS"), "CAMINAR_PAJARO"), Else("PANEL")}),

        {"PANEL", Say("Buena idea, pero antes hay que hacer algo.")},

        {"CAMINAR_PAJARO", WalkTo("mcGuiaFlauta", Right)},
        Then(Pose(Her, "AgachaPerfil").Wait(10)),
        Then(Gain("FLAUTA")),
        And(ChangeLook("FLAUTA", "Huecos")),
        And(Caption("FLAUTA", "Una flauta")),
        And(Face(Right)),
        And(Hide("CANA_SUELO")),
        And(SetFlag("HINT_AGARRO_FLAUTA")),
    };

    // --- the spot on the lawn where the cane can be laid
    room.Scenery("AUX_FLAUTA").WhenUsed("FLAUTA") = {
        Hide("AUX_FLAUTA"),
        Then(WalkTo("mcGuiaFlauta", Right)),
        Then(Pose(Her, "AgachaPerfil").Wait(4)),
        // it is seen while she is still down
        Then(Show("CANA_SUELO")),
        And(SetFlag("HINT_PUSO_FLAUTA_CESPED")),
        And(Lose("FLAUTA").Wait(6)),
        Then(Face(Right)),
    };

    room.PickUp("SOGA02", Left, "AgachaPerfil", "Una soga larga");

    room.Exit("FLECHA_ARRIBA_DERECHA", Back, "CUARTO_ABUELA", "mcFlechaIzquierda.mcTarget", Right);
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_CAMINO_ARBOLES", "mcFlechaAbajo.mcTarget", Back);

    room.HideAtFirst({"CANA_SUELO"});
}
