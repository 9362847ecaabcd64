/*
 * Links the street to the witch's room and to the box in the tree. The front door starts that
 * room's INTRO, the flap its DELAY_CUARTO_INTERIOR_PUERTA_MASCOTA, so the same room plays
 * differently by the way she enters. ENTRO_BRUJA and DERROTO_BRUJA, both set in there, decide
 * whether the door still answers. The box leads to CUARTO_CAJA_FUERTE, and REGRESO brings her back
 * with the key in sight.
 */
#include "rooms/Room.h"

// Before the witch's house. One can go in, or look through the flap in her door. A tree has a box with an orange key; a banana
// peel and a coat button lie about.
void SF_CuartoFachadaTasks::BuildTasks()
{
    Room room("CUARTO_FACHADA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        Gain({"PAPEL", "PLUMON_NEGRO", "LIANA", "GANCHO_MADERA", "LLAVE_GENGIBRE", "HOJA_JARDIN", "CONTROL"}),
        And(ShowHintButton()),
        And(PassHints("HINT_VIO_ABAJO_PUERTA_BRUJA")),
    };
    room.Sequence("INTRO") = {Dummy()};
    // The box in the tree is solved.
    room.Sequence("REGRESO") = {
        Dummy(),
        Then(GoTo("CUARTO_FACHADA", Back).Wait(5)),
        Then(Hide("AUX_ARBOL")),
        And(Play("VENTANA_ARBOL", "Abre")),
        And(Show("AUX_LLAVE")),
        And(SetFlag("HINT_ABRIO_CAJA_ARBOL")),
    };
    room.Characters({Tamsel});

    room.Scenery("PALETAS_FACHADA");
    room.Scenery("PALETAS_FACHADA2");

    // --- the tree
    room.Scenery("VENTANA_ARBOL");
    // REGRESO hides this once the box is solved, so the puzzle can't be opened a second time;
    // AUX_LLAVE takes its place.
    room.Add("AUX_ARBOL").WhenTapped() = {WalkTo("mcGuiaArbol", Back), Then(GoTo("CUARTO_CAJA_FUERTE"))};
    // The tap target goes before she reaches up, so a second tap can't take the key twice.
    room.Add("AUX_LLAVE").WhenTapped() = {
        WalkTo("mcGuiaArbol", Back),
        Then(Hide("AUX_LLAVE")),
        And(Pose(Her, "EmpinaEspalda").Wait(12)),
        Then(Gain("LLAVE_GENGIBRE")),
        And(Pose("VENTANA_ARBOL", "SinLlave")),
        And(Face(Back)),
        And(SetFlag("HINT_AGARRO_LLAVE_ARBOL")),
    };

    // --- the house
    Thing flap = room.Add("AUX_PUERTA_CASA");
    // She stops at the arrow beside the door and turns right to bend down. The change of room
    // hangs on the name of her pose, CHAR_GSTOP_MIRA_PUERTA; renaming the pose would break it.
    flap.WhenTapped() = {
        WalkToThing("FLECHA_IZQUIERDA", Left),
        Then(Face(Right)),
        And(Pose(Her, "MiraPuerta").Wait(8)),
        And(SetFlag("HINT_VIO_ABAJO_PUERTA_BRUJA")),
        After("CHAR_GSTOP_MIRA_PUERTA", Afterwards("CUARTO_INTERIOR_BRUJA", "DELAY_CUARTO_INTERIOR_PUERTA_MASCOTA")),
    };
    // ENTRO_BRUJA keeps a second tap from starting the room again while she is inside; a lost game
    // clears it and shuts the door. After DERROTO_BRUJA the left arrow is the way in.
    room.Add("PUERTA_FACHDA_BRUJA").WhenTapped() = {
        Decide({If(Has("DERROTO_BRUJA"), Nothing), If(Has("ENTRO_BRUJA"), Nothing), Else("CAMINAR_PUERTA")}),

        {"CAMINAR_PUERTA", WalkToThing("PUERTA_FACHDA_BRUJA", Left)},
        Then(Pose(Her, "EstiraManoPerfil").Wait(10)),
        Then(Face(Left)),
        And(Pose("PUERTA_FACHDA_BRUJA", "Abierto")),
        And(SetFlag("HINT_ENTRO_CASA_BRUJA")),
        And(Afterwards("CUARTO_INTERIOR_BRUJA", "INTRO")),
    };

    room.PickUp("PLATANO_CASCARA", Right, "AgachaPerfil", "Una cáscara de plátano");
    // Named ENGRANAJE, yet caption and hint speak of a button.
    room.PickUp("ENGRANAJE", Back, "AgachaEspalda", "Un botón enorme", SetFlag("HINT_AGARRO_BOTON"));

    room.ExitToIntro("FLECHA_IZQUIERDA", Left, "CUARTO_INTERIOR_BRUJA");
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_ARBOL_PUERTA", "mcFlechaIzquierda.mcTarget");
    room.Exit("FLECHA_ABAJO", Front, "CUARTO_CANGURO", "mcFlechaIzquierda.mcTarget", Right);

    // she sleeps behind her window
    Thing window = room.Scenery("VENTANA_BRUJA");
    // The sleeper in the window goes by the flag alone, so winning inside is enough to empty it.
    window.AlwaysBackward().PartWhile("mcGraph.mcDuerme", HasNot("DERROTO_BRUJA"));

    // the note flies from the open flap, where one sees the cage
    for (const Thing &way : {flap, window})
        way.WhenUsed("PAPEL") = {
            Decide({If(Has("ESCRIBIO_NOTA"), "PANEL")}),

            Say("Buena idea, pero primero asomémonos por la puertecita, para ver adónde tirarla."),
        };

    room.HideAtFirst({"FLECHA_IZQUIERDA", "AUX_LLAVE", "mcGuiaArbol", "mcGuiaStart"});
    room.SortRule("PALETAS_FACHADA", {"FLECHA_DERECHA", "PALETAS_FACHADA", "FLECHA_IZQUIERDA", "VENTANA_ARBOL", "AUX_PUERTA_CASA",
                                      "PUERTA_FACHDA_BRUJA", "PALETAS_FACHADA2"});
}
