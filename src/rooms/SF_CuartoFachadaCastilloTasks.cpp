/*
 * Builds the castle front as a chain of item uses, each opening the next by a flag. Pumpkin and
 * hat joined to the tree let it be planted, a tap on it sets ESCONDIO_ESPANTAPAJAROS, and only
 * then does the stone drive off the crow. The pole at the window opens a timed target for the
 * gingerbread man, whose climb ends, by ASUSTO_CUERVO, in an open door or a lost game. The open
 * door then shows the spot for the bench that leads to the window. Hiding and holding up the pole
 * both lock the input, so each way out of them must free it.
 */
#include "rooms/Room.h"

// Before the castle. Its door opens only from inside, and a crow sits in the one window that stands open. The witch who became
// a tree, a pumpkin and a hat make a scarecrow; hidden in it, she frightens the crow away. Then the gingerbread man climbs up
// her pole and lets the bridge down. The pole looks good for a vault across the moat, too: that ends in a crocodile.
static Steps CreepOutOfTheScarecrow()
{
    // The way out runs the way in backwards: from mcGuiaDetras to mcGuiaAsoma in 5, then to
    // mcGuiaEspantapajaros in 3. She has to be put behind it first, because she was left hidden at
    // mcGuiaHabla, above the hat, and would otherwise slide down from there. The callers, the
    // stone thrown at the crow and FLECHA_SALE, do the rest themselves: they clear
    // ESCONDIO_ESPANTAPAJAROS, free the input and show the left arrow.
    return {
        Pose("ESPANTAPAJARO_ESC", "Normal"),
        And(Show(Her)),
        And(PutAt(Her, "mcGuiaDetras")),
        And(Face(Left)),
        And(Pose(Her, "AgachaPerfil")),
        Then(SlideTo(Her, "mcGuiaAsoma", 5)),
        Then(SlideTo(Her, "mcGuiaEspantapajaros", 3)),
        Then({"ORIENTA_LEFT_2", Face(Left).Wait(3)}), // she gets up
        Then(Face(Front)),
    };
}

// In these lists a later step written without Then, And or After begins a branch, reached by its
// name from a Decide, as COMENTA_NO and DUMMY are. An unnamed Say answers to the name PANEL. Where
// a Decide has no Else and its test fails, the use passes in silence. Renaming a step therefore
// means looking for its name in the Decide and After steps of the same list.
void SF_CuartoFachadaCastilloTasks::BuildTasks()
{
    Room room("CUARTO_FACHADA_CASTILLO", {.WalkStep = 60, .ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    // Hands over what the handlers below take: scarecrow, hat, pumpkin, pole, bench, gingerbread
    // man and stone. TALLO_CALABAZA is not set along with them, so the pumpkin is still refused
    // until that flag is there.
    room.WhenGameBegins() = {
        Gain({"DESTORNILLADOR", "ESPANTAPAJAROS", "SOMBRERO", "CALABAZA", "GARROCHA", "BANCO", "JENGIBRE"}),
        And(SetFlag("GANO_GARROCHA")),
        And(Gain("PIEDRA_FACHADA")),
        And(Show("FLECHA_ARRIBA_DERECHA")),
    };

    // She can hold the pole up for a moment only. Too late costs nothing.
    room.Sequence("GARROCHA_VENTANA") = {
        Decide({If(Has("ESCONDIO_ESPANTAPAJAROS"), Nothing), Else("CAMINAR_VENTANA")}),

        {"CAMINAR_VENTANA", WalkTo("mcGuiaVentana", Right)},
        Then({"CHAR_GSTOP_GARROCHA_SIN_JENGIBRE", Pose(Her, "GarrochaSinJengibre2")}),
        And(Show("AUX_JENGIBRE")),
        And(Hide("AUX_VENTANA")), // there he would only hear that he needs a pole
        And(SetFlag("HINT_PUSO_GARROCHA_VENTANA")),
        And(LockInput({.WalkBlocked = true,
                       .MenuSceneBlocked = true,
                       .DisabledInventoryItems = "GARROCHA",
                       .DisabledSceneDragItems = "AUX_ESPANTAPAJAROS"})), // she would walk off to plant it
        And(StartCountdown("JENGIBRE")),
    };
    // Started anew each time the pole is held up. It runs out into the sequence below unless
    // JENGIBRE reaches AUX_JENGIBRE first, whose steps stop it.
    room.Countdown("JENGIBRE", 5, "DELAY_ATRAPA_JENGIBRE");
    // Takes back what GARROCHA_VENTANA set up: his target goes, the window's own target returns,
    // the pose with the pole ends and the lock is lifted. The pole was never taken from her, so
    // she can try again at once.
    room.Sequence("DELAY_ATRAPA_JENGIBRE") = {Hide("AUX_JENGIBRE"), And(Face(Right)), And(FreeInput()), And(Show("AUX_VENTANA"))};
    room.Sequence("INTRO") = {Dummy()};

    room.Characters({Tamsel});

    // --- the scarecrow, first in the bar, then before the castle
    Thing tree = room.Carried("ESPANTAPAJAROS", "La bruja convertida en árbol");
    // Hat and pumpkin are parts of the tree's clip that follow the flags. Joining only has to set
    // the flag, and no step needs to change the picture.
    tree.PartWhile("mcGraph.mcSombrero", Has("PUSO_SOMBRERO"));
    tree.PartWhile("mcGraph.mcCalabazaEspantapajaros", Has("PUSO_CALABAZA"));
    // Pumpkin before hat: this one needs TALLO_CALABAZA and sets PUSO_CALABAZA, which the hat asks
    // for in turn. A refusal costs nothing, since Lose stands in the DUMMY branch only.
    tree.WhenJoined("CALABAZA") = {
        Decide({If(Has("TALLO_CALABAZA"), "DUMMY"), Else("COMENTA_NO")}),

        {"COMENTA_NO", Say("Buena idea, pero antes la calabaza necesita unos buenos agujeros.")},

        {"DUMMY", Lose("CALABAZA")},
        And(SetFlag("PUSO_CALABAZA")),
        And(SetFlag("HINT_PUSO_CALABAZA_BRUJA")),
    };
    // The caption changes here and not at the pumpkin, because the hat is the last part: by now
    // both are on.
    tree.WhenJoined("SOMBRERO") = {
        Decide({If(Has("PUSO_CALABAZA"), "DUMMY"), Else("COMENTA_NO")}),

        {"COMENTA_NO", Say("Buena idea, pero a este espantapájaros todavía le falta la cabeza.")},

        {"DUMMY", Lose("SOMBRERO")},
        And(SetFlag("PUSO_SOMBRERO")),
        And(SetFlag("HINT_PUSO_SOMBRERO_CALABAZA")),
        And(Caption("ESPANTAPAJAROS", "Un espantapájaros")),
    };
    tree.WhenJoined("SALVAVIDAS") = {Say("Un espantapájaros no se ahoga. El chaleco, mejor para nosotros.")};
    Thing scarecrow = room.Add("ESPANTAPAJARO_ESC");
    // While she is inside, walking and taps on the glove and the scarecrow are shut off and the
    // left arrow is gone. The lock names no dragging, which the stone for the crow depends on. It
    // is lifted by FLECHA_SALE or by the scared crow; another way out would have to call
    // FreeInput, too, or she could not walk afterwards.
    scarecrow.WhenTapped() = {
        WalkTo("mcGuiaEspantapajaros", Right),
        Then(Pose(Her, "AgachaPerfil").Wait(2)),
        Then(SlideTo(Her, "mcGuiaAsoma", 3)), // round it, and in from behind
        Then(SlideTo(Her, "mcGuiaDetras", 5)),
        Then(Pose("ESPANTAPAJARO_ESC", "Parada")),
        And(Show("FLECHA_SALE")),
        And(Hide("FLECHA_IZQUIERDA")),
        And(PutAt(Her, "mcGuiaHabla")), // so high that her words stand over the hat
        And(Hide(Her)),
        And(SetFlag("ESCONDIO_ESPANTAPAJAROS")),
        And(SetFlag("HINT_ESCONDIO_ESPANTAPAJAROS")),
        And(LockInput({.WalkBlocked = true, .DisabledMenuItems = "GUANTE;ESPANTAPAJARO_ESC"})), // nobody would see her go
    };
    // She speaks only while she is outside. Once she is hidden, the stone dropped here does
    // nothing and stays with her.
    scarecrow.WhenUsed("PIEDRA_FACHADA") = {
        Decide({If(HasNot("ESCONDIO_ESPANTAPAJAROS"), "PANEL")}),

        Say("Buena idea, pero antes nos escondemos dentro.", {.ExtraWidth = -50}), // beside the pumpkin, not over it
    };

    room.Scenery("COCODRILO_ESC");
    room.Add("PUERTA_CASTILLO").WhenTapped() = {
        Say("El mecanismo está dentro, seguro. Por la ventana cabría alguien muy pequeño, si pudiera trepar.",
            {.Position = Front}),
    };

    Thing crow = room.Add("CUERVO");
    crow.WhenTapped() = {
        {"COMENTA_CUERVO", Say("Un cuervo que duerme con un ojo abierto. No es de fiar.", {.Feels = "Preocupado"})}};
    // From outside she gets advice and keeps the stone. From inside, FLECHA_SALE goes first, so
    // that she can't creep out in the middle of the throw. The later steps undo the hiding: flag,
    // input and left arrow. The scarecrow takes no more taps, as there is no crow left to scare.
    // ASUSTO_CUERVO will send the gingerbread man down the good branch.
    crow.WhenUsed("PIEDRA_FACHADA") = {
        {"DECIDE_PUSO_ESPANTAPAJAROS", Decide({If(Has("ESCONDIO_ESPANTAPAJAROS"), "DUMMY"), Else("COMENTA_NO")})},

        {"COMENTA_NO",
         Say("Buena idea, pero si nos ve, no se asusta. Hay que tirarla desde un buen escondite.", {.ExtraWidth = 60})},

        {"DUMMY", Hide("FLECHA_SALE")},
        And(Play("ESPANTAPAJARO_ESC", "TiraPiedra")),
        Then(Lose("PIEDRA_FACHADA").Wait(15)),
        And(Play("CUERVO", "VuelaPiedra")),
        Then(Pose("ESPANTAPAJARO_ESC", "MueveBrazos").Wait(15)),
        Then(Play("ESPANTAPAJARO_ESC", "MueveBrazos2")),
        Then(Play("CUERVO", "Asusta").Wait(15)),
        Then(Hide("CUERVO")),
        And(SetFlag("ASUSTO_CUERVO")),
        And(SetFlag("HINT_ASUSTO_CUERVO")),
        And(ClearFlag("ESCONDIO_ESPANTAPAJAROS")),
        And(TakeNoMoreTaps("ESPANTAPAJARO_ESC")),
        And(CreepOutOfTheScarecrow()),
        And(FreeInput()),
        And(Show("FLECHA_IZQUIERDA")),
        And(Show("AUX_VENTANA2")),
        Then(AdvertBreak()),

        After("PIERDE_PIEDRA_FACHADA", Pose("ESPANTAPAJARO_ESC", "MueveBrazos")), // at the latest
    };
    // The heavy stone gets the same answer whether or not she is hidden, and she keeps it.
    crow.WhenUsed("PIEDRA2") = {
        Say("Buena idea, pero esta piedra pesa demasiado. Hace falta una más pequeña.", {.ExtraWidth = 60})};

    // Both chains wait hidden until the door falls with them. Their AUX twins further down are
    // shown after the fall.
    room.Scenery("CADENA_DER");
    room.Scenery("CADENA_IZQ");

    // --- where things are put
    room.Scenery("AUX_BANCO").WhenUsed("BANCO") = {
        {"CAMINAR_VENTANA2", WalkTo("mcGuiaPoneBanco", Right)}, // beside where it will stand
        Then({"CHAR_GSTOP_AGACHA_PERFIL", Pose(Her, "AgachaPerfil").Wait(4)}),
        Then({"MUESTRA_BANCO", Show("BANCO_AUX")}),
        And(PutDown("BANCO", "BANCO_AUX").Wait(6)),
        Then(Face(Right)),
        And(Show("BANCO_ESC2")), // as it is seen from inside
        And(Show("FLECHA_SUBE_FACHADA")),
        And(Hide("VENTANA_FACHADA")),
        And(SetFlag("HINT_PUSO_BANCO_CASTILLO")),
    };
    // Works only while the bridge is up and she is outside the scarecrow; otherwise the drop does
    // nothing. The run ends in a lost game, and the list inside LoseGame puts back what it
    // changed: zoom, her place and facing, the crocodile. ShowBar answers HideBar. The pole is
    // kept and no flag is set, so the room goes on as before.
    room.Scenery("AUX_GARROCHA").WhenUsed("GARROCHA") = {
        Decide({If(HasNot("ABRIO_PUERTA_CASTILLO") && HasNot("ESCONDIO_ESPANTAPAJAROS"), "CAMINAR_GARROCHA")}),

        {"CAMINAR_GARROCHA", WalkTo("mcGuiaGarrocha", Right).Wait(10)},
        Then(KeepBehind("ESPANTAPAJARO_ESC")), // she runs past it
        And(Play(Her, "CorreGarrocha")),
        Then(KeepBehind("ESPANTAPAJARO_ESC", false)),
        And(Play(Her, "CorreGarrocha2")),
        And(Show("COCODRILO_ESC")),
        And(Play("COCODRILO_ESC", "Aparece").Wait(15)),
        Then(HideBar()),
        And(ZoomSlowly("mcZoom", 15).Wait(20)),
        Then(LoseGame("FachadaCastillo1", {ZoomBack(), Face(Right), PutAt(Her, "mcGuiaInicio"), Hide("COCODRILO_ESC")})),
        And(ShowBar()),
    };
    // The countdown is stopped first, else it could hide the target and free the input in the
    // middle of the talk. The climb is the same up to the test of ASUSTO_CUERVO. With it he gets
    // in, the door falls, ABRIO_PUERTA_CASTILLO rules out the vault and AUX_BANCO appears. Without
    // it the crow catches him, and the lost game gives him back, hides AUX_JENGIBRE and shows
    // AUX_VENTANA, so that the pole can be held up again.
    room.Scenery("AUX_JENGIBRE").WhenUsed("JENGIBRE") = {
        StopCountdown("JENGIBRE"),
        Then(FreeInput()),
        And(Lose("JENGIBRE")),
        And(Pose(Her, "GarrochaConJengibre").Wait(15)),
        // their words stand beside them, away from the scarecrow, else they would be its own
        Then({"COMENTA_VENTANA", Say("¿Puedes entrar por esa ventana y abrirnos la puerta del castillo?",
                                     {.MovieName = "mcGuiaPalabras", .PanelAlign = "MID;LEFT", .PanelKind = "A"})}),
        Then({"COMENTA_VENTANA_2", Say("JENGIBRE", "¡Eso es pan comido, Tamsel! Bueno… ¡comido, no!",
                                       {.MovieName = "mcGuiaPalabras", .PanelAlign = "MID;LEFT", .PanelKind = "B"})}),
        Then(Play(Her, "JengibreCorre")),
        Then(Decide({If(Has("ASUSTO_CUERVO"), "CHAR_GPLAY_JENGIBRE_CORRE2"), Else("DUMMY")})),

        {"CHAR_GPLAY_JENGIBRE_CORRE2", Play(Her, "JengibreCorre2").Wait(10)},
        Then(Play(Her, "JengibreEntra")),
        Then({"CAMINAR_VENTANA2", WalkTo("mcGuiaVentana2", Right)}),
        And({"DUMMY_2", Dummy().Wait(50)}),
        Then(Show("CADENA_DER")),
        And(Show("CADENA_IZQ")),
        And(Play("CADENA_DER", "Cae")),
        And(Play("CADENA_IZQ", "Cae")),
        And(Play("PUERTA_CASTILLO", "Cae")),
        Then(TakeNoMoreTaps("PUERTA_CASTILLO")),
        And(Show("AUX_BANCO")),
        And(HideClip("mcBlockWalk")),
        And(Show("CADENA_DER_AUX")),
        And(Show("CADENA_IZQ_AUX")),
        And(Show("VENTANA_FACHADA")),
        And(Hide("AUX_VENTANA")),
        And(Hide("AUX_VENTANA2")),
        And(Show("FLECHA_ARRIBA_DERECHA")),
        And({"OCULTA_AUX_JENGIBRE_2", Hide("AUX_JENGIBRE")}),
        And(SetFlag("ABRIO_PUERTA_CASTILLO")),
        And(SetFlag("HINT_PUSO_GALLETA_GARROCHA")), // not before: whom the crow has caught must go up again
        And(Expression("Alegre").Wait(25)),
        Then(Expression("Normal")),

        // the crow is still there, and hungry
        {"DUMMY", Play(Her, "JengibreCorre2")},
        And(Play("CUERVO", "Vuela")),
        Then(Pose(Her, "GarrochaSinJengibre")),
        And(Play("CUERVO", "Atrapa").Wait(25)),
        Then(LoseGame("FachadaCastillo2", {Pose("CUERVO", "Normal"),
                                           {"ORIENTA_RIGHT_2", Face(Right)},
                                           PutAt(Her, "mcGuiaInicio"),
                                           GainBack("JENGIBRE"),
                                           Hide("AUX_JENGIBRE"),
                                           Show("AUX_VENTANA")})),
    };
    room.Scenery("CADENA_DER_AUX");
    room.Scenery("CADENA_IZQ_AUX");
    room.Scenery("BANCO_AUX");

    // --- the window
    room.Add("FLECHA_SUBE_FACHADA").WhenTapped() = {
        Hide("FLECHA_SUBE_FACHADA"),
        And({"CAMINAR_VENTANA2", WalkTo("mcGuiaTrepaFachada", Right)}),
        Then(SetFlag("HINT_SUBIO_VENTANA_CASTILLO")),
        And(Play(Her, "SubeFachada")),
        Then(Afterwards("CUARTO_CASTILLO", "VENTANA")),
    };
    room.Add("FLECHA_BAJA_FACHADA").WhenTapped() = {Play(Her, "BajaFachada")}; // never shown: the way down is in the hall
    // There for a while only: shown when the bridge comes down and hidden once the bench stands
    // below it, when FLECHA_SUBE_FACHADA takes over.
    room.Add("VENTANA_FACHADA").WhenTapped() = {
        {"COMENTA_VENTANA",
         Say("Con algo a lo que subirnos llegaríamos a esa ventana.", {.Position = Front, .Feels = "Curioso"})},
    };

    // Either part missing gives the same answer. Planting turns the carried ESPANTAPAJAROS into
    // ESPANTAPAJARO_ESC, the one she can tap to hide in.
    room.Scenery("AUX_ESPANTAPAJAROS").WhenUsed("ESPANTAPAJAROS") = {
        {"DECIDE_PUSO_POLO", Decide({If(HasNot("PUSO_CALABAZA"), "COMENTA_NO"), If(HasNot("PUSO_SOMBRERO"), "COMENTA_NO"),
                                     Else("CAMINAR_ESPANTAPAJAROS")})},

        {"COMENTA_NO", Say("Buena idea, pero esto todavía no parece un espantapájaros.")},

        {"CAMINAR_ESPANTAPAJAROS", WalkTo("mcGuiaEspantapajaros", Right)},
        Then({"CHAR_GSTOP_AGACHA_PERFIL", Pose(Her, "AgachaPerfil").Wait(10)}),
        Then(Face(Right)),
        And(Show("ESPANTAPAJARO_ESC")),
        And(PutDown("ESPANTAPAJAROS", "ESPANTAPAJARO_ESC")),
        And(SetFlag("PUSO_ESPANTAPAJAROS")),
        And(SetFlag("HINT_PUSO_ESPANTAPAJAROS")),
    };
    // Leaves without scaring the crow. It lifts what the tap on the scarecrow locked, but unlike
    // the throw it leaves the scarecrow open to taps, so she can hide again.
    room.Add("FLECHA_SALE").WhenTapped() = {
        Hide("FLECHA_SALE"),
        And(CreepOutOfTheScarecrow()),
        And(ClearFlag("ESCONDIO_ESPANTAPAJAROS")),
        And(Show("FLECHA_IZQUIERDA")),
        And(FreeInput()),
    };
    Thing tower = room.Scenery("AUX_VENTANA");
    for (const Thing &high : {tower, crow})
        high.WhenUsed("LIANA") = {Say("Buena idea, pero la liana es muy corta. Hasta ahí arriba no llega.")};
    // AUX_VENTANA and AUX_VENTANA2 run the same sequence, so the pole behaves alike at both. The
    // second is shown only when the crow is gone.
    tower.WhenUsed("GARROCHA") = {Afterwards("GARROCHA_VENTANA")};
    // He gets this answer at the bare window. While the pole is up, AUX_JENGIBRE takes him
    // instead.
    tower.WhenUsed("JENGIBRE") = {
        Decide({If(HasNot("ESCONDIO_ESPANTAPAJAROS"), "PANEL")}),

        Say("Buena idea, pero hasta ahí no llega. Necesita algo por donde trepar."),
    };
    room.Scenery("AUX_VENTANA2").WhenUsed("GARROCHA") = {Afterwards("GARROCHA_VENTANA")};

    Thing glove = room.PickUp("GUANTE", Back, "AgachaPerfil", "Un guante de boxeo mecánico", SetFlag("GANO_GUANTE"));
    glove.WhenJoined("CONTROL") = {Say("Aquí mejor no. Un guantazo desde el bolsillo duele.")};
    glove.WhenJoined("CAJON") = {Say("¡Buena idea! Pero en el suelo, junto a los duendes. El guante va primero.")};
    room.ExitToIntro("FLECHA_ARRIBA_DERECHA", Right, "CUARTO_CASTILLO");
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_PULPO", "mcFlechaDerecha.mcTarget");

    // ESPANTAPAJARO_ESC waits here for the planting, AUX_VENTANA2 for the crow's flight and
    // AUX_BANCO for the open door. A new thing that a later step is to show belongs in this list
    // as well.
    room.HideAtFirst({"CADENA_IZQ", "CADENA_DER", "FLECHA_ARRIBA_DERECHA", "AUX_BANCO", "COCODRILO_ESC", "mcZoom",
                      "CADENA_DER_AUX", "CADENA_IZQ_AUX", "VENTANA_FACHADA", "BANCO_AUX", "ESPANTAPAJARO_ESC",
                      "FLECHA_SUBE_FACHADA", "FLECHA_BAJA_FACHADA", "FLECHA_SALE", "AUX_JENGIBRE", "AUX_VENTANA2"});
    room.SortRule("CADENA_DER", {"FLECHA_ARRIBA_DERECHA", "CADENA_DER", "CADENA_IZQ", "PUERTA_CASTILLO"});
}
