/*
 * Runs the witch's room in two modes, told apart by ENTRO_PUERTA, which is set while she looks in
 * through the flap and puts things out of her reach. From the flap, LANZA_AVION sets DEJO_AVION.
 * INTRO, the way through the front door, then picks a sure loss, the trap, or the quiet room after
 * the win. In the trap, BRUJA1 leaves time to hang the vine and BRUJALIANA time to pull it; if
 * either runs out, LoseTrap puts the room back for another try. Pulling in time sets
 * DERROTO_BRUJA, which lets the key open the cage.
 */
#include "rooms/Room.h"

// The witch's room. The gingerbread man in her cage calls to whoever comes in, and that wakes her. Once a paper plane has warned
// him, he helps: he hooks a vine to the iron door of her oven, and when it is pulled open in time, it throws her spell back at
// her. Then she is wood, and he can be let out.

constexpr ClipName frontDoor = "Main.Root.mcCuartoInteriorBruja.mcPuerta";

// Where they speak while they are seen in the gingerbread man's clip.
static const Panel his{.MovieName = "mcGuiaJenjibre"}, hers{.MovieName = "mcGuiaTamsil", .PanelKind = "A"};
static const Panel hisBelow{.DeltaX = -105, .DeltaY = 105, .MovieName = "mcGuiaJenjibre"}; // out of his cage, beside him

// She has lost with the gingerbread man's help. What he holds comes back to her.
static Steps LoseTrap(std::string_view picture)
{
    // Ends both lost countdowns; only the picture differs. The last Decide returns the vine only
    // if it was hung. When BRUJA1 runs out, DEJO_LIANA is not set and she still has the vine, so
    // nothing is given back. When BRUJALIANA runs out, the flag is set: AUX_LIANA goes, the vine
    // returns with its hook, and the flag is cleared. USAR_LIANA is cleared in either case, else
    // the vine could be pulled too early next time.
    return {
        LoseGame(picture,
                 {
                     Pose("GENGIBLE", "Normal2"),
                     ClearFlag("USAR_LIANA"),
                     Pose("BRUJA", "Normal"),
                     Show(Her),
                     GoTo("CUARTO_FACHADA", "mcGuiaStart", Front),
                     ClearFlag("ENTRO_BRUJA"),
                     FreeInput(),
                     {"GSTOP_PUERTA_NORMAL", PoseClip(frontDoor, "Normal")},
                     Pose("PUERTA_FACHDA_BRUJA", "Normal"),
                     Show("AUX_PUERTA_CASA"),
                     {"DECIDE_DEJO_LIANA_2", Decide({If(Has("DEJO_LIANA"), "DUMMY_4")})},
                 }),

        {"DUMMY_4", Hide("AUX_LIANA")},
        And(GainBack("LIANA")),
        And({"LIANA_GANCHO", ChangeLook("LIANA", "Gancho")}),
        And(ClearFlag("DEJO_LIANA")),
    };
}

// Flags tell the handlers where things stand. ENTRO_BRUJA means that she came through the front
// door, and keeps that door from starting INTRO twice. DEJO_LIANA means that the vine hangs,
// USAR_LIANA that the witch is up and it may be pulled. The lost games clear these, but not
// DEJO_AVION, so one warning is enough for all later tries.
void SF_CuartoInteriorBrujaTasks::BuildTasks()
{
    Room room("CUARTO_INTERIOR_BRUJA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {Dummy(), Then(SetFlag("ENTRO_PUERTA"))};

    // --- through the front door
    room.Sequence("INTRO") = {
        {"DUMMY", AtOnce()},
        Then(SetFlag("ENTRO_BRUJA")),
        And({"GSTOP_PUERTA_CERRADO", PoseClip(frontDoor, "Abierto")}),
        And(LockInput({.WalkBlocked = true, .MenuSceneBlocked = true})),
        And({"DECIDE_DEJO_AVION", Decide({
                                      If(Has("DERROTO_BRUJA"), "A_CUARTO_INTERIOR_BRUJA_3"),
                                      If(Has("DEJO_AVION"), "DUMMY_3"),
                                      Else("DUMMY_2"),
                                  })}),

        // the witch is wood
        {"A_CUARTO_INTERIOR_BRUJA_3", GoTo("CUARTO_INTERIOR_BRUJA", "mcFlechaDerecha.mcTarget", Left)},
        Then({"MOUSE_ENABLED_2", FreeInput()}),

        // nobody has warned him
        {"DUMMY_2", SetFlag("PERDIO_BRUJA")},
        And(GoTo("CUARTO_INTERIOR_BRUJA", "mcGuiaStart", Right)),
        And(Pose(Her, "MiraPulpo")),
        And(Expression("Asustado")),
        And(Pose("GENGIBLE", "MiraVeyla").Wait(5)),
        Then(Play("GENGIBLE", "Alegra")),
        And(Say("GENGIBLE", "¡Aquí, aquí! ¡Sácame de la jaula!", his)),
        After("GENGIBLE_GPLAY_ALEGRA", Hide(Her)), // from here on she is seen in the witch's clip
        And(Play("BRUJA", "Levanta").Wait(5)),
        Then(Pose("GENGIBLE", "Triste")),
        And(Play("BRUJA", "Ataca").Wait(5)),
        Then(Play("BRUJA", "Ataque1").Wait(30)),
        Then(LoseGame("Bruja",
                      {
                          Pose("BRUJA", "Normal"),
                          Show(Her),
                          GoTo("CUARTO_FACHADA", "mcGuiaStart", Front),
                          {"GSTOP_PUERTA_NORMAL", PoseClip(frontDoor, "Normal")},
                          Pose("GENGIBLE", "Normal"),
                          Pose("PUERTA_FACHDA_BRUJA", "Normal"),
                          ClearFlag("ENTRO_BRUJA"),
                          FreeInput(),
                      })),

        // he waits for the vine
        {"DUMMY_3", Decide({If(Has("DEJO_LIANA"), "GENGIBLE_GSTOP_DEJO_SOGA"), Else("GENGIBLE_GSTOP_NORMAL2")})},
        And(Hide("AUX_PUERTA_CASA")),
        And({"A_CUARTO_INTERIOR_BRUJA_2", GoTo("CUARTO_INTERIOR_BRUJA", "mcGuiaStart", Left)}),
        And({"SE_ASUSTA", Expression("Asustado")}),
        Then(StartCountdown("BRUJA1")),

        {"GENGIBLE_GSTOP_DEJO_SOGA", Pose("GENGIBLE", "DejoSoga")},
        {"GENGIBLE_GSTOP_NORMAL2", Pose("GENGIBLE", "Normal2")},
    };

    // --- through the pet door: only her eyes are in the room
    room.Sequence("DELAY_CUARTO_INTERIOR_PUERTA_MASCOTA") = {
        GoTo("CUARTO_INTERIOR_BRUJA", Front),
        And(Hide(Her)),
        And(LockInput({.WalkBlocked = true, .MenuSceneBlocked = true, .EnabledMenuItems = "FLECHA_DERECHA2"})),
        And(SetFlag("ENTRO_PUERTA")),
        After("A_CUARTO_INTERIOR_BRUJA",
              Decide({If(Has("DEJO_AVION"), "GENGIBLE_GPLAY_ENTRA_PUERTA2"), Else("GENGIBLE_GPLAY_ENTRA_PUERTA")})),

        {"GENGIBLE_GPLAY_ENTRA_PUERTA2", Play("GENGIBLE", "EntraPuerta2")},
        Then(Show("FLECHA_DERECHA2")),

        {"GENGIBLE_GPLAY_ENTRA_PUERTA", Play("GENGIBLE", "EntraPuerta")},
        Then(Show("FLECHA_DERECHA2")),
    };
    // Ends the look through the flap as FLECHA_DERECHA2 does: ENTRO_PUERTA is cleared, the arrow
    // hidden and the input freed. The paper is used up for good. DEJO_AVION makes the next INTRO
    // start the trap and not the sure loss.
    room.Sequence("LANZA_AVION") = {
        Lose("PAPEL"),
        And(SetFlag("HINT_ENVIO_AVION_GALLETA")),
        And(ClearFlag("ENTRO_PUERTA")),
        And(Hide("FLECHA_DERECHA2")),
        And(Play("GENGIBLE", "LanzaAvion").Wait(8)),
        Then(Screen("mcScreen", "Jenjibre")),
        Then(Dummy().Wait(5)),
        Then(Play("GENGIBLE", "DejaCaerPapel").Wait(5)),
        Then(Pose("AUX_GENGIBRE", "Avion")),
        And(SetFlag("DEJO_AVION")),
        And(GoTo("CUARTO_FACHADA", Left)),
        And(Show(Her)),
        And(FreeInput()),
    };

    // --- the trap: a moment to give him the vine, and one to have it pulled
    room.Countdown("BRUJA1", 3, "DELAY_ATRAPA_BRUJA1");
    // Reached in two ways: when BRUJA1 runs out, or at once when the vine has been hung.
    // DEJO_LIANA tells them apart. With it, the witch gets up, the second countdown starts, and
    // the lock leaves nothing but AUX_LIANA to tap. Without it, she attacks straight away and the
    // game is lost.
    room.Sequence("DELAY_ATRAPA_BRUJA1") = {
        Pose("BRUJA", "Normal2"),
        And(Pose(Her, "MiraPulpo")),
        And(Face(Left)),
        After("CHAR_GSTOP_MIRA_PULPO", Say("BRUJA_AUX", "¿Quién anda ahí?", {.Feels = "Asustado"})),
        Then(Decide({If(Has("DEJO_LIANA"), "DUMMY_3"), Else("DUMMY_2")})),

        {"DUMMY_3", SetFlag("USAR_LIANA")},
        And(Hide("FLECHA_DERECHA")),
        And({"OCULTA_CURRENT_CHARACTER_2", Hide(Her)}),
        And({"BRUJA_GPLAY_LEVANTA_2", Play("BRUJA", "Levanta")}),
        Then(StartCountdown("BRUJALIANA")),
        And({"MOUSE_DISABLED_2", LockInput({.WalkBlocked = true,
                                            .MenuSceneBlocked = true,
                                            .InventoryBlocked = true,
                                            .SceneDragBlocked = true,
                                            .InventoryDragBlocked = true,
                                            .EnabledMenuItems = "AUX_LIANA"})}),

        {"DUMMY_2", Hide(Her)},
        And(Play("BRUJA", "Levanta").Wait(5)),
        Then({"GENGIBLE_GSTOP_TRISTE", Pose("GENGIBLE", "Triste3")}),
        And(Play("BRUJA", "Ataca").Wait(5)),
        Then(Play("BRUJA", "Ataque1").Wait(30)),
        Then(LoseTrap("Bruja2")),
    };
    // Starts when the witch has got up. A tap on AUX_LIANA stops it.
    room.Countdown("BRUJALIANA", 2, "DELAY_ATRAPA_BRUJALIANA");
    // The witch is already on her feet here, so Levanta is left out and the attack begins with
    // Ataca.
    room.Sequence("DELAY_ATRAPA_BRUJALIANA") = {
        {"DUMMY_2", Hide(Her)},
        And({"GENGIBLE_GSTOP_TRISTE", Pose("GENGIBLE", "Triste2")}),
        And(Play("BRUJA", "Ataca").Wait(5)),
        Then(Play("BRUJA", "Ataque1").Wait(30)),
        Then(LoseTrap("Bruja3")),
    };

    room.Characters({Tamsel});
    // BRUJA_AUX only speaks the witch's question, while BRUJA plays her moves. The win hides
    // BRUJA_AUX.
    room.Scenery("BRUJA_AUX");
    room.Scenery("BRUJA");

    // Shared by the handlers that are out of reach from the flap. She is hidden there, so the
    // words stand at mcGuiaMenuPuerta and not beside her.
    const Steps tooFar = Say("Buena idea, pero por la puertecita no llega.", {.MovieName = "mcGuiaMenuPuerta", .PanelKind = "A"});
    Thing cookie = room.Scenery("GENGIBLE");
    // The folded plane is asked for first, since the note may be written as well, and then the
    // plane has to win. With neither flag the paper gets no answer.
    cookie.WhenUsed("PAPEL") = {
        Decide({If(Has("REALIZO_AVION"), "DELAY_LANZA_AVION"), If(Has("ESCRIBIO_NOTA"), "PANEL")}),

        {"PANEL", Say("Buena idea, pero así no llega. A esta nota le faltan alas.")},

        {"DELAY_LANZA_AVION", Afterwards("LANZA_AVION")},
    };
    // BRUJA1 is stopped before anything moves, or it could run out during the throw and start the
    // same sequence a second time. DEJO_LIANA must be set before DELAY_ATRAPA_BRUJA1 is called,
    // because that sequence reads it: set too late, it would lead to the lost game even though the
    // vine hangs.
    cookie.WhenUsed("LIANA") = {
        Decide({If(Has("ENTRO_PUERTA"), "DESDE_FUERA"), If(Has("LIANA_GANCHO"), "DUMMY"), Else("PANEL")}),

        {"DESDE_FUERA", tooFar},

        {"PANEL", Say("Buena idea, pero así no se engancha.")}, // the countdown goes on

        {"DUMMY", StopCountdown("BRUJA1")},
        And(Lose("LIANA")),
        And(Pose(Her, "MiraPulpo")),
        And(Hide(Her)), // she throws it in his clip
        And(Play("GENGIBLE", "ColocaSoga")),
        Then(Pose("GENGIBLE", "DejoSoga")),
        And(Show(Her)),
        And(Face(Left)), // that pose would look the other way
        And(Show("AUX_LIANA")),
        And(SetFlag("DEJO_LIANA")),
        And(SetFlag("HINT_DEJO_LIANA_BRUJA")),
        And(Afterwards("DELAY_ATRAPA_BRUJA1")),
    };
    cookie.WhenUsed("GANCHO_MADERA") = {Decide({If(Has("ENTRO_PUERTA"), "PANEL")}), {"PANEL", tooFar}};

    room.Carried("LLAVE_GENGIBRE", "Una llave naranja");
    Thing key = room.Add("LLAVE_INTERIOR");
    // Through the flap a tap does nothing. Inside, the clip stays and shows its empty pose, so
    // TakeNoMoreTaps is needed to keep the key from being taken twice. It is the same
    // LLAVE_GENGIBRE that lies in the tree outside.
    key.WhenTapped() = {
        Decide({If(Has("ENTRO_PUERTA"), Nothing), Else("CAMINAR")}),

        {"CAMINAR", Walk(Left)},
        Then({"ESTIRA_PERFIL", Pose(Her, "EmpinaPerfil").Wait(10)}),
        Then(Face(Left)),
        And(Pose("LLAVE_INTERIOR", "Vacio")),
        And(TakeNoMoreTaps("LLAVE_INTERIOR")),
        And(Gain("LLAVE_GENGIBRE")),
    };
    for (Name hook : {Name("LIANA"), Name("GANCHO_MADERA")})
        key.WhenUsed(hook) = {Decide({If(Has("ENTRO_PUERTA"), "PANEL")}), {"PANEL", tooFar}};

    // The same sentence stands here twice because its place differs: from the flap at
    // mcGuiaMenuPuerta, inside beside her and with a worried face.
    room.Add("AUX_GENGIBRE", "Un hombrecito de jengibre").WhenTapped() = {
        Decide({If(Has("ENTRO_PUERTA"), "PANEL2"), Else("PANEL")}),

        {"PANEL2", Say("Hay que sacar de ahí al hombrecito de jengibre, antes de que sea la merienda.",
                       {.MovieName = "mcGuiaMenuPuerta", .PanelKind = "A"})},

        {"PANEL", Say("Hay que sacar de ahí al hombrecito de jengibre, antes de que sea la merienda.", {.Feels = "Preocupado"})},
    };
    // The order of the tests matters: from the flap she hears that it is too far, before the witch
    // is beaten nothing happens, and an opened lock stays as it is. His words use hisBelow, since
    // he is out of the cage by then. He is gained only after his clip has turned empty, so he is
    // not seen in two places at once.
    room.Scenery("AUX_CANDADO").WhenUsed("LLAVE_GENGIBRE") = {
        {"DECIDE_ENTRO_PUERTA",
         Decide({If(Has("ENTRO_PUERTA"), "DESDE_FUERA"), If(HasNot("DERROTO_BRUJA"), Nothing),
                 If(Has("HINT_ABRIO_CANDADO_GALLETA"), Nothing), Else("DUMMY")})},

        {"DESDE_FUERA", tooFar},

        {"DUMMY", Hide("AUX_GENGIBRE")},
        And(Lose("LLAVE_GENGIBRE")),
        And({"CAMINAR_RESCATE", WalkTo("mcGuiaRescata", Left)}),
        Then(Hide(Her)), // she opens it in his clip
        And(Play("GENGIBLE", "AbreCandado").Wait(5)),
        And(SetFlag("HINT_ABRIO_CANDADO_GALLETA")),
        After("GENGIBLE_GPLAY_ABRE_CANDADO", Say("GENGIBLE", "¡Gracias, Tamsel! ¡Ya me veía mojado en leche!", hisBelow)),
        Then(Say("No fue nada. Solo una bruja.", hers)),
        Then(Say("GENGIBLE", "¿Cómo te lo agradezco? Pide lo que quieras. ¡Menos un mordisco!", hisBelow)),
        Then(Say("Vine a este mundo a rescatar a mi amigo Zorvo. Voy a necesitar refuerzos.", hers)),
        Then(Say("¿Vienes con nosotros?", hers)),
        Then(Say("GENGIBLE", "¡Voy! ¡Y si me caigo, migas!", hisBelow)),
        Then(Play("GENGIBLE", "SaltaMano")),
        Then(Pose("GENGIBLE", "Vacio")),
        And(Show("AUX_LIANA_SUELO")),
        And(Show(Her)),
        And({"GANA_JENJIBRE", Gain("JENGIBRE")}),
    };

    // Before USAR_LIANA is set, a tap costs nothing. Afterwards it stops BRUJALIANA first, so that
    // the lost game can't start during the win. The steps then open the room: input and arrows
    // come back, the front door stands open and takes no more taps, and the wooden witch can be
    // tapped. ENTRO_PUERTA is cleared because the key and the cage's lock refuse while it is set.
    room.Add("AUX_LIANA").WhenTapped() = {
        Decide({If(Has("USAR_LIANA"), "DUMMY"), Else("PANEL")}),

        {"PANEL", Say("Buena idea, pero todavía no es el momento.")},

        {"DUMMY", AtOnce()}, // the countdown stops at the tap itself
        Then(StopCountdown("BRUJALIANA")),
        And(Hide("AUX_LIANA")),
        And(Hide("BRUJA_AUX")),
        And(SetFlag("HINT_DERROTO_BRUJA")),
        And(Play("GENGIBLE", "JalaHorno")),
        Then(Play("BRUJA", "Ataca2")),
        Then(Play("BRUJA", "Ataque2")),
        Then(Pose("BRUJA", "Perdio")),
        And(Pose("GENGIBLE", "Vencio")),
        And(Show(Her)),
        And(FreeExpression()),
        And({"PANEL_2", Say("Tranquilo. Enseguida te sacamos de ahí.", {.Feels = "Alegre"})}),
        After("PANEL_2", Pose("AUX_GENGIBRE", "Alegre")),
        And(FreeInput()),
        And(Show("FLECHA_DERECHA")),
        And(Show("FLECHA_IZQUIERDA_CUARTO_FACHADA")),
        And(Hide("AUX_PUERTA_CASA")),
        And(Pose("PUERTA_FACHDA_BRUJA", "Abierto")),
        And(SetFlag("DERROTO_BRUJA")),
        And(ClearFlag("ENTRO_PUERTA")),
        And(Show("ARBOL_BRUJA_ESC")),
        And(TakeNoMoreTaps("PUERTA_FACHDA_BRUJA")),
        And(AdvertBreak()),
    };

    // The vine on the floor, once the cage is open. It looks like something to climb.
    room.Add("AUX_LIANA_SUELO").AlwaysBackward().WhenTapped() = {
        Say("Con tanto tirón quedó deshilachada. No aguantaría ni a un hombrecito de jengibre."),
    };

    Thing tree = room.Add("ARBOL_BRUJA_ESC");
    // The wooden witch leaves her clip here and is carried on as ESPANTAPAJAROS, the one that gets
    // pumpkin and hat before the castle. Her tap target goes first, so she can't be taken twice.
    tree.WhenTapped() = {
        Walk(Left),
        Then({"ESTIRA_PERFIL", Pose(Her, "EstiraManoPerfil").Wait(2)}),
        Then(Hide("ARBOL_BRUJA_ESC")),
        And(Play("BRUJA", "SeGuarda")),
        Then(Gain("ESPANTAPAJAROS")),
        And(Pose("BRUJA", "Vacio")),
        And({"CHAR_LEFT", Face(Left)}),
    };
    for (Name worn : {Name("CALABAZA"), Name("SOMBRERO")}) // she is dressed in the bar
        tree.WhenUsed(worn) = {Say("Buena idea, pero primero nos la llevamos.")};
    room.PickUp("ANGUILA_INV", Left, "AgachaPerfil", "Una anguila eléctrica");
    room.Carried("JENGIBRE", "Un hombrecito de jengibre");
    room.PickUp("PALO", Back, "EstiraManoEspalda", "Un bastón de madera");

    // Not a plain Exit, because it also shows the arrow that leads back in from the street, which
    // is hidden there at first.
    room.Add("FLECHA_DERECHA").WhenTapped() = {
        Walk(Right),
        Then(Show("FLECHA_IZQUIERDA_CUARTO_FACHADA")),
        And(GoTo("CUARTO_FACHADA", "mcFlechaIzquierda.mcTarget", Right)),
    };
    // The only tap that the flap's lock allows, so it has to lift that lock itself. DEJO_AVION
    // picks the closing move that fits the opening one: EntraPuerta with CierraPuerta,
    // EntraPuerta2 with CierraPuerta2. Each branch needs its own GoTo, as nothing follows the two
    // in common.
    room.Add("FLECHA_DERECHA2").WhenTapped() = {
        Dummy(),
        Then(ClearFlag("ENTRO_PUERTA")),
        And(FreeInput()),
        And(Hide("FLECHA_DERECHA2")),
        And(Decide({If(Has("DEJO_AVION"), "GENGIBLE_GPLAY_CIERRA_PUERTA2"), Else("GENGIBLE_GPLAY_CIERRA_PUERTA")})),

        {"GENGIBLE_GPLAY_CIERRA_PUERTA", Play("GENGIBLE", "CierraPuerta")},
        Then(GoTo("CUARTO_FACHADA", Left)),

        {"GENGIBLE_GPLAY_CIERRA_PUERTA2", Play("GENGIBLE", "CierraPuerta2")},
        Then(GoTo("CUARTO_FACHADA", Left)),
    };

    // The guides in this list are hidden but still serve as places: mcGuiaStart for her entrance,
    // mcGuiaMenuPuerta for words spoken through the flap.
    room.HideAtFirst({"mcDangerZone", "mcGuiaStart", "mcGuiaMenuPuerta", "FLECHA_DERECHA", "FLECHA_DERECHA2", "AUX_LIANA",
                      "AUX_LIANA_SUELO", "ARBOL_BRUJA_ESC"});
    room.SortRule("FLECHA_DERECHA", {"FLECHA_DERECHA", "BRUJA_AUX", "BRUJA", "LLAVE_INTERIOR", "FLECHA_DERECHA2", "AUX_LIANA",
                                     "GENGIBLE", "AUX_GENGIBRE"});
}
