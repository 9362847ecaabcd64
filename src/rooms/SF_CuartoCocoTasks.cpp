/*
 * Turns one room into a chain of step lists hung on things, with flags to remember what is done
 * and AUX_ things that appear as places to tap or to use something on. Seeds, water and tube run
 * in the clips of the two trees, the rope in that of PALMERA. Both strands meet when AUX_SOGA is
 * tapped with DEJO_BARRA set. A tap on AUX_BARRA then starts the countdown COCO and sets
 * USAR_MIEL. Honey on AUX_BARRA_SOGA within that time hands over to CUARTO_PULPO, and a timeout
 * sets the pull up again.
 */
#include "rooms/Room.h"

// The grove before the shore. Two magic seeds become coconut trees, a tube across them and a huge button make a winch, and that
// bends the tall palm down. Honey on the rope lets it go: its coconuts fly as far as the octopus. Rope and trees can come in any
// order; from the knot on, the palm's clip shows them all.

void SF_CuartoCocoTasks::BuildTasks()
{
    Room room("CUARTO_COCO", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {
        Gain({"SEMILLA1", "SEMILLA2", "REGADERA_INV", "ENGRANAJE", "TUBO", "SOGA02", "PELOTA", "MIEL_ABUELA"}),
    };
    room.Sequence("INTRO") = {Dummy()};
    // Both seeds are alike: the first one that she plants is SEMILLA1, whichever was chosen.
    room.Sequence("SEMILLA") = {
        Dummy(),
        Then(Decide({If(Has("DEJO_SEMILLA1"), "CAMINAR_SEMILLA2"), Else("CAMINAR_SEMILLA1")})),

        {"CAMINAR_SEMILLA1", WalkTo("mcGuiaSemilla1", Right)},
        Then(Lose("SEMILLA1")),
        And(SetFlag("DEJO_SEMILLA1")),
        And(Hide(Her)), // she plants and waters in the trees' clips
        And(Show("ARBOL_COCO2")),
        And(Play("ARBOL_COCO2", "LanzaSemilla")),
        Then(Pose("ARBOL_COCO2", "Semilla")),
        And(Show(Her)),
        And(Show("AUX_SEMILLA1")),
        And(Face(Left)), // that pose looks the other way: at the seed
        And(Pose(Her, "MiraPulpo")),

        {"CAMINAR_SEMILLA2", WalkTo("mcGuiaSemilla2", Right)},
        Then(Lose("SEMILLA2")),
        And(Hide("AUX_SUELO")),
        And(Show("ARBOL_COCO1")),
        And(Hide(Her)),
        And(Play("ARBOL_COCO1", "TiraSemilla")),
        Then(Pose("ARBOL_COCO1", "Semilla")),
        And(Show(Her)),
        And(Face(Left)),
        And(Pose(Her, "MiraPulpo")),
        And(Show("AUX_SEMILLA2")),
        And(SetFlag("HINT_LANZO_SEMILLAS_COCO")),
    };

    // Started by the pull on AUX_BARRA and stopped by honey on the rope. If it runs out, the
    // sequence below undoes the pull, and clearing USAR_MIEL belongs to that: were the flag left
    // set, honey would be taken on a slack rope.
    room.Countdown("COCO", 5, "DELAY_ATRAPA_COCO");
    // She could not hold the palm any longer. It springs back, and she can try again.
    room.Sequence("DELAY_ATRAPA_COCO") = {
        Show(Her),
        And(Play("PALMERA", "RegresaPalmera")),
        Then(Show("AUX_BARRA")),
        And(Face(Front)),
        And(FreeInput()),
        And(Show("FLECHA_DERECHA")),
        And(ClearFlag("USAR_MIEL")),
    };

    room.Characters({Tamsel});

    // --- the two trees
    room.Scenery("ARBOL_COCO2").WhenUsed("TUBO") = {
        Decide({If(Has("CRECE_ARBOL1") && Has("CRECE_ARBOL2"), "CAMINAR_BARRA"), Else("PANEL")}),

        Say("Buena idea, pero antes tienen que crecer los dos árboles."),

        {"CAMINAR_BARRA", WalkTo("mcGuiaBarra", Back)},
        Then({"CHAR_GSTOP_EMPINA_ESPALDA", Pose(Her, "AlzaBarra").Wait(10)}),
        Then(Lose("TUBO")),
        And(Pose("ARBOL_COCO2", "Barra")),
        And(Face(Back)),
        And(SetFlag("DEJO_BARRA")),
        And(Show("AUX_BARRA2")),
        And(Show("AUX_BARRA_SOGA")),
        And(SetFlag("HINT_PUSO_TUBO_ARBOLES")),
    };
    room.Scenery("ARBOL_COCO1");

    Thing palm = room.Scenery("PALMERA");
    // The two raven parts exclude each other: without ASUSTO_CUERVO neither shows, and with it
    // HINT_AGARRO_GATO picks one of them. So that hint flag also steers the picture, and must not
    // be set for the hints' sake alone.
    palm.PartWhile("mcGraph.mcEngranaje", Has("COLOCO_ENGRANAJE"))
        .PartWhile("mcGraph.mcCuervo", Has("ASUSTO_CUERVO") && HasNot("HINT_AGARRO_GATO")) // that is where it has flown
        .PartWhile("mcGraph.mcCuervoDespierto", Has("ASUSTO_CUERVO") && Has("HINT_AGARRO_GATO"));
    palm.WhenUsed("ARCO") = {
        Decide({If(HasNot("DEJO_CUERDA"), "PANEL")}),

        Say("Buena idea, pero así caería un coco. Nos hacen falta todos."),
    };
    // in few words: the countdown may be running
    palm.WhenUsed("PIEDRA2") = {
        Decide({If(HasNot("HINT_ECHO_MIEL_SOGA"), "PANEL")}),

        Say("Ya está cargada: de cocos."),
    };
    // The floor at PALMERA is freed only for her walk out to mcGuiaSale and blocked again once she
    // is there. The last step hangs on the climb, by the name PALMERA_GPLAY_SUBE, and not on the
    // step above it, so its flag does not wait for that walk.
    palm.WhenUsed("SOGA02") = {
        WalkTo("mcGuiaPalmera", Right),
        Then({"PIERDE_SOGA", Lose("SOGA02")}),
        And(Hide(Her)), // from here on she is seen in the palm's clip
        And(Play("PALMERA", "Sube")),
        Then(Pose("PALMERA", "Cuerda")),
        And(Show(Her)),
        And(Pose(Her, "MiraPulpo")),
        And(SetFlag("DEJO_CUERDA")),
        And(Dummy().Wait(10)),
        Then(FreeFloor("PALMERA")),
        And({"CAMINAR_SALE", WalkTo("mcGuiaSale", Front)}),
        Then(BlockFloor("PALMERA")),
        And(Show("AUX_SOGA")),
        After("PALMERA_GPLAY_SUBE", SetFlag("HINT_PUSO_SOGA_PALMERA")),
    };

    Thing ground = room.Scenery("AUX_SUELO");
    // If she uses SEMILLA2 first, DEJO_SEMILLA1 is not yet set, so SEMILLA1 is the one taken from
    // her and SEMILLA2 stays in her hands. Used again, it goes by the second branch, which hides
    // AUX_SUELO, as nothing is left to plant.
    ground.WhenUsed("SEMILLA1") = {Afterwards("SEMILLA")};
    ground.WhenUsed("SEMILLA2") = {Afterwards("SEMILLA")};
    room.Scenery("AUX_SEMILLA1").WhenUsed("REGADERA_INV") = {
        WalkTo("mcGuiaSemilla1", Right),
        Then(Hide(Her)),
        And(Play("ARBOL_COCO2", "Riega")),
        Then(Show(Her)),
        And(Face(Left)),
        And(Pose(Her, "MiraPulpo")),
        And(Play("ARBOL_COCO2", "CreceArbol")),
        Then(Hide("AUX_SEMILLA1")),
        And(SetFlag("CRECE_ARBOL1")),
        And(Decide({If(Has("CRECE_ARBOL2"), "DUMMY")})),

        {"DUMMY", Hide("ARBOL_COCO1")},
        And(Pose("ARBOL_COCO2", "SoloArboles")),
        And(SetFlag("HINT_REGO_SEMILLAS")),
    };
    // Twin of the list above, with crossed names: AUX_SEMILLA1 goes with ARBOL_COCO2, AUX_SEMILLA2
    // with ARBOL_COCO1. Each list sets its own CRECE flag before it asks for the other's, so the
    // second watering, in either order, reaches DUMMY. There ARBOL_COCO1 is hidden and ARBOL_COCO2
    // shows the pair, which is why that one alone takes the tube.
    room.Scenery("AUX_SEMILLA2").WhenUsed("REGADERA_INV") = {
        WalkTo("mcGuiaSemilla2", Right),
        Then(Hide(Her)),
        And(Play("ARBOL_COCO1", "TiraAgua")),
        Then(Show(Her)),
        And(Face(Left)),
        And(Pose(Her, "MiraPulpo")),
        And(Play("ARBOL_COCO1", "CreceArbol")),
        Then(SetFlag("CRECE_ARBOL2")),
        And(Hide("AUX_SEMILLA2")),
        And(Decide({If(Has("CRECE_ARBOL1"), "DUMMY")})),

        {"DUMMY", Hide("ARBOL_COCO1")},
        And(Pose("ARBOL_COCO2", "SoloArboles")),
        And(SetFlag("HINT_REGO_SEMILLAS")),
    };
    // The remark ends with the first pull on the rope, even if that pull fails:
    // HINT_ESTIRO_SOGA_COCO is not cleared by the timeout, as USAR_MIEL is.
    room.Add("AUX_COCOS").AlwaysBackward().WhenTapped() = {
        Decide({If(HasNot("HINT_ESTIRO_SOGA_COCO"), "PANEL")}),

        Say("Dos cocos no asustan a nadie. ¿Y si volaran todos a la vez?"),
    };
    room.Carried("SEMILLA2", "Una semilla mágica");
    room.Carried("SEMILLA1", "Una semilla mágica");

    // --- the winch
    room.Add("AUX_SOGA").WhenTapped() = {
        Decide({If(Has("DEJO_BARRA"), "DUMMY"), Else("PANEL")}),

        {"DUMMY", Hide("AUX_SOGA")},
        And(Pose("PALMERA", "IrAtar")),
        And(Hide("ARBOL_COCO2")),
        And(Hide("ARBOL_COCO1")),
        And(Dummy().Wait(10)),
        Then(WalkTo("mcGuiaAtar", Left)),
        Then(Hide(Her)),
        And(Play("PALMERA", "AtaCuerda")),
        Then(Pose("PALMERA", "Atado")),
        And(KeepInFront(Her)),
        And(Show(Her)),
        And({"CAMINAR_SALE", WalkTo("mcGuiaSaleAtartCuerda", Front)}),
        Then(SetFlag("ATO_SOGA")),
        And(KeepInFront(Her, false)),
        And(SetFlag("HINT_AMARRO_SOGA_TUBO")),
        And(Decide({If(HasNot("COLOCO_ENGRANAJE"), "MUESTRA_AUX_ATADO")})),

        Show("AUX_ATADO"),

        Say("Buena idea, pero antes hace falta un travesaño al que atarla."),
    };
    // the rope on the pipe, until the button is there
    room.Add("AUX_ATADO").WhenTapped() = {Say("Bien atada. Ahora falta con qué girar el tubo.")};
    // AUX_BARRA is hidden for the pull, so that it cannot be begun twice, and only
    // DELAY_ATRAPA_COCO brings it back. The countdown starts after the clip TemplarSoga, so the
    // pulling itself takes nothing from her time.
    room.Add("AUX_BARRA").WhenTapped() = {
        Decide({If(Has("ATO_SOGA"), "CAMINAR_BARRA"), Else("PANEL")}),

        Say("Buena idea, pero antes hay que atar la soga al tubo."),

        {"CAMINAR_BARRA", WalkTo("mcGuiaEngranaje", Back)},
        Then(Hide("AUX_BARRA")),
        And(Pose(Her, "EspaldaArbol")),
        Then(Hide(Her)),
        And(Play("PALMERA", "TemplarSoga")),
        Then(Hide("AUX_BARRA2")),
        Then(LockInput({.WalkBlocked = true, .DisabledMenuItems = "FLECHA_IZQUIERDA"})), // she cannot let go and leave
        And(Hide("FLECHA_DERECHA")),
        And(StartCountdown("COCO")),
        And(Show("AUX_BARRA_SOGA")),
        And(SetFlag("USAR_MIEL")),
        And(SetFlag("HINT_ESTIRO_SOGA_COCO")),
    };
    // There is no question about the tube, because AUX_BARRA2 is not shown before it lies there.
    // ATO_SOGA decides whose clip shows the button: ARBOL_COCO2 while the rope is loose, PALMERA
    // once it is tied. If the knot comes later, COLOCO_ENGRANAJE makes the palm's clip show the
    // button too.
    room.Scenery("AUX_BARRA2").WhenUsed("ENGRANAJE") = {
        {"CAMINAR_BARRA", WalkTo("mcGuiaEngranaje", Back)},
        Then(Pose(Her, "EspaldaArbol")),
        And(Lose("ENGRANAJE")),
        After("CHAR_GSTOP_ESPALDA_ARBOL", Hide(Her)),
        And(Face(Front)), // when she is seen again, she has let go
        And(SetFlag("COLOCO_ENGRANAJE")),
        And(SetFlag("HINT_COLOCO_BOTON_ARBOL")),
        And(Hide("AUX_BARRA2")),
        And(Hide("AUX_ATADO")),
        And(Show("AUX_BARRA")),
        And(Decide({If(Has("ATO_SOGA"), "DUMMY"), Else("DUMMY_2")})),

        {"DUMMY_2", Dummy()},
        Then({"PALMERA_GSTOP_COLOCA_ENGRANAJE2", Pose("ARBOL_COCO2", "ColocaEngranaje2").Wait(20)}),
        Then(Pose("ARBOL_COCO2", "Engranaje2")),
        And({"MUESTRA_CURRENT_CHARACTER_2", Show(Her)}),

        {"DUMMY", Hide("ARBOL_COCO1")},
        And(Hide("ARBOL_COCO2")),
        And(Pose("PALMERA", "ColocaEngranaje").Wait(20)),
        Then(Pose("PALMERA", "Engranaje")),
        And(Show(Her)),
    };
    // This place is there from the laying of the tube on, so honey that comes too early gets the
    // remark and is kept. USAR_MIEL is set only from the pull to the timeout. When it is set, the
    // place is hidden, and the honey cannot be poured twice.
    room.Scenery("AUX_BARRA_SOGA").WhenUsed("MIEL_ABUELA") = {
        {"DUMMY", AtOnce()}, // the countdown stops at the tap itself
        Then({"DECIDE_ACTIVA_TIMER_COCO", Decide({If(Has("USAR_MIEL"), "ADD_DESACTIVA_TIMER_COCO"), Else("PANEL")})}),

        Say("Buena idea, pero antes la soga tiene que estar bien tirante."),

        StopCountdown("COCO"),
        Then(Hide("AUX_BARRA_SOGA")),
        And({"PIERDE_MIEL", Lose("MIEL_ABUELA")}),
        And(Hide(Her)),
        And(Play("PALMERA", "TiraMiel")),
        Then(Show(Her)),
        And(Pose(Her, "EspaldaArbol")),
        And(Pose("PALMERA", "RompioSoga").Wait(8)),
        And(SetFlag("HINT_ECHO_MIEL_SOGA")),
        After("PALMERA_GSTOP_ROMPIO_SOGA", Afterwards("CUARTO_PULPO", "PIERDE_PULPO")),
    };

    room.ExitToIntro("FLECHA_DERECHA", Right, "CUARTO_PULPO");
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ARBOL_PUERTA", "mcFlechaDerecha.mcTarget");

    // The AUX_ things must start hidden, because being shown is often the only check on the order
    // of work. If AUX_BARRA2 were there from the start, the button could be fixed without a tube.
    room.HideAtFirst({"ARBOL_COCO1", "ARBOL_COCO2", "AUX_SEMILLA1", "AUX_SEMILLA2", "mcGuiaEngranaje", "mcGuiaPalmera",
                      "mcGuiaSale", "mcGuiaBarra", "AUX_SOGA", "mcGuiaAtar", "AUX_ATADO", "AUX_BARRA", "AUX_BARRA2",
                      "AUX_BARRA_SOGA", "mcGuiaSaleAtartCuerda"});
    room.SortRule("ARBOL_COCO2", {"FLECHA_DERECHA", "FLECHA_IZQUIERDA", "ARBOL_COCO2", "PALMERA", "ARBOL_COCO1"});
}
