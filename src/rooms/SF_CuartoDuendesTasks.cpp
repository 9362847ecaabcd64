/*
 * Runs the goblins' trap on flags that must be raised in order: glove, box, photo, lid shut with
 * CONTROL, shot with ARCO. Coming into the watched zone starts their talk; the photo breaks it off
 * and, if the box stands there, starts the countdown CAYERON, which shutting the lid trades for
 * ENCERRADOS. Each way of failing sets one of GO_DUENDES1 to GO_DUENDES4 and ends in PIERDE1 or
 * DELAY_ATRAPA_CAYERON, which share ShowWhy and undo the attempt. PUSO_GUANTE and PUSO_CAJON
 * outlive a loss. MATO_DUENDES marks the win.
 */
#include "rooms/Room.h"

// Three vain goblins live between hub and cat. Whoever comes near them is caught while they still talk, unless a camera is about:
// they step back for the picture, into the box that stands there by then. The glove shuts it, the cane from the bow bolts it,
// each in its own short while. Whoever is caught tries again, and finds the trap as it was.

// She is caught, for one of two reasons. The picture that tells it is chosen before the flags are cleared; behind it everything
// is put back, and when it is closed, music and danger return.
static Steps ShowWhy(const std::string &one, const std::string &other)
{
    // The reason is the tail of both names: picture("3") makes the step SCREEN_PERDISTE3, which
    // shows Duendes3. The Decide below builds its jump in the same way.
    auto picture = [](const std::string &reason) {
        return Steps("SCREEN_PERDISTE" + reason, Screen("mcPerdiste", "Duendes" + reason));
    };
    // One of the two flags must be set before this runs, since the Decide has no Else. Only the
    // picture jumped to is shown, hence AfterEither: the music can't wait for both. Callers hang
    // their clean-up on REINICIA_JUEGO, so that name must stay.
    return {
        {"REINICIA_JUEGO", Dummy()},
        Then(Decide({If(Has("GO_DUENDES" + one), "SCREEN_PERDISTE" + one), //
                     If(Has("GO_DUENDES" + other), "SCREEN_PERDISTE" + other)})),
        picture(one),
        picture(other),
        AfterEither("SCREEN_PERDISTE" + one, "SCREEN_PERDISTE" + other, ResumeMusic()),
        Then(StartWatching("CHECKZONE_DUENDE")),
    };
}

// She pushes it across the floor to where they live. From the step in which it leaves the bar it counts as put there.
static Steps PutThere(Name carried, Name thing, Name flag)
{
    // The text only goes into a step name: GUANTE gives MUESTRA_GUANTE. Both callers jump in at
    // CAMINAR_INICIO1, so the first step must keep that name.
    const std::string name = carried.Text();
    return {
        {"CAMINAR_INICIO1", WalkTo("mcGuiaInicio1", Right).Wait(8)},
        Then(Pose(Her, "Empuja1").Wait(10)),
        Then({"MUESTRA_" + name, Show(thing)}),
        And(Lose(carried)),
        And(SetFlag(flag)),
        And(Play(thing, "Saca")),
        And(Pose("DUENDES", "Miran")),
        And(Play(Her, "Empuja1")),
        Then(Play(Her, "Empuja2")),
        And(Play(thing, "Desliza")),
        Then(Face(Right)),
        And(Pose("DUENDES", "Normal")),
        And(SetFlag("HINT_" + flag.Text() + "_DUENDES")),
    };
}

// Steps without a name of their own are called after what they do: Play("DUENDES", "Atacan2") is
// the DUENDES_GPLAY_ATACAN2 that an After waits for. Whoever renames a clip or pose must follow it
// into each Decide and After.
void SF_CuartoDuendesTasks::BuildTasks()
{
    Room room("CUARTO_DUENDES", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false, .SortByRules = true});
    room.WhenGameBegins() = {
        Dummy(),
        Then(Gain({"GUANTE", "PALO", "CAJON", "ARCO", "CAMARA_INV", "CONTROL"})),
        And(Afterwards("INTRO")),
    };

    // --- the box was shut, and they push it open
    room.Sequence("DELAY_ATRAPA_ENCERRADOS") = {
        Dummy(),
        Then(Expression("Asustado")),
        And(Pose(Her, "ParadaDuendes")),
        And(Play("DUENDES", "Abre").Wait(10)),
        And(SetFlag("GO_DUENDES4")),
        After("DUENDES_GPLAY_ABRE", Afterwards("DELAY_ATRAPA_CAYERON")),
    };
    // Started as the glove shuts the box, stopped by the shot with ARCO. If it runs out,
    // GO_DUENDES4 is set; GO_DUENDES3 was cleared when the lid shut, so ShowWhy("3", "4") comes to
    // picture 4.
    room.Countdown("ENCERRADOS", 3, "DELAY_ATRAPA_ENCERRADOS");

    // --- they jump out of it and run to her
    room.Sequence("DELAY_ATRAPA_CAYERON") = {
        Dummy(),
        Then(Expression("Asustado")),
        And(Play("DUENDES", "Saltan")),
        Then(Show(Goblin1).Wait(15)),
        And(Show(Goblin2)),
        And(Show(Goblin3)),
        And(Show("CAJON_ESC")),
        And(Hide("DUENDES")),
        And(Pose("CAJON_ESC", "Normal3")),
        After("MUESTRA_DUENDE1_CUARTO_DUENDES", WalkTo(Goblin1, "mcGuiaAtaca1", Left)),
        And(WalkTo(Goblin2, "mcGuiaAtaca2", Left)),
        And(WalkTo(Goblin3, "mcGuiaAtaca3", Left).Wait(10)),
        Then(Hide(Goblin3)), // from here on they are seen in the leap, one after the other
        And(Show("DUENDES_ATACAN")),
        And(Pose("DUENDES_ATACAN", "Salta1").Wait(2)),
        Then(Pose("DUENDES_ATACAN", "Salta2").Wait(2)),
        And({"OCULTA_DUENDE2", Hide(Goblin2)}),
        And(Hide(Her)),
        After("DUENDES_ATACAN_GSTOP_SALTA2", Play("DUENDES_ATACAN", "Salta3")),
        Then(Play("DUENDES_ATACAN", "Salta4").Wait(15)),
        And({"OCULTA_DUENDE3_CUARTO_DUENDES_2", Hide(Goblin1)}), // saved games know some steps by old names
        After("DUENDES_ATACAN_GPLAY_SALTA4", ShowWhy("3", "4")),
        After("REINICIA_JUEGO", Show("AUX_INICIAL")),
        And(Expression("Normal")),
        And(ClearFlag("GO_DUENDES3")),
        And(ClearFlag("GO_DUENDES4")),
        And(ClearFlag("DUENDES_CAYERON")),
        And(ClearFlag("DUENDES_CERRARON")),
        And(ClearFlag("DUENDES_AVANZARON")),
        And(Show(Her)),
        And({"MUEVE_CURRENT_CHARACTER_INICIO2", PutAt(Her, "mcGuiaStart")}),
        And(Face(Front)),
        And(Pose("DUENDES_ATACAN", "Normal")),
        And(Hide("DUENDES_ATACAN")),
        And(Pose("DUENDES", "Normal")),
        And(Show("DUENDES")),
        And({"CAJON_ESC_GSTOP_NORMAL", Pose("CAJON_ESC", "Normal2")}),
        And(Hide("AUX_CAJON")),
        And(FreeInput()),
        And(Show("FLECHA_IZQUIERDA")),
        And(PutAt(Goblin1, "mcGuiaCae1")),
        And(PutAt(Goblin2, "mcGuiaCae2")),
        And(PutAt(Goblin3, "mcGuiaCae3")),
        And(Pose("GUANTE_ESC", "Normal2")),
    };
    // Started by the photo when they fall, stopped by CONTROL on the glove. Its sequence has two
    // ways in, from here with GO_DUENDES3 or from DELAY_ATRAPA_ENCERRADOS with GO_DUENDES4, and
    // therefore clears both. It poses box and glove for the next try.
    room.Countdown("CAYERON", 3, "DELAY_ATRAPA_CAYERON");

    // Once MATO_DUENDES is set, she enters without the watch on the zone. Otherwise coming near
    // would start the talk with goblins who are gone.
    room.Sequence("INTRO") = {
        Decide({If(Has("MATO_DUENDES"), "A_CUARTO_DUENDES_2"), Else("DUMMY")}),

        {"DUMMY", StartWatching("CHECKZONE_DUENDE")},
        And(GoTo("CUARTO_DUENDES", "mcFlechaIzquierda.mcTarget", Right)),

        {"A_CUARTO_DUENDES_2", GoTo("CUARTO_DUENDES", "mcFlechaIzquierda.mcTarget", Right)},
    };

    // --- she came too near. While they talk, only the bar helps
    room.Sequence("PANEL1") = {
        Dummy(),
        Then(SetFlag("DUENDES_AVANZARON")),
        And(SetFlag("HINT_CAMINO_AREA_DUENDES")),
        And(Say("DUENDES", "¡Te esperábamos! — ¡Desde ayer! — ¡Y bien peinados!", {.ClickSkips = false, .Feels = "Preocupado"})),
        And(LockInput({.WalkBlocked = true, .MenuSceneBlocked = true})),
        After("PANEL", SetFlag("GO_DUENDES1")),
        And(Afterwards("PIERDE1")),
    };
    // With GO_DUENDES1 their line ran out without a photo, and they first show their faces and
    // shout. With GO_DUENDES2 the photo was taken, but no box stood behind them; they have said
    // their last words already, so the Decide skips to the attack. Both ways meet in
    // DUENDES_GPLAY_ATACAN1.
    room.Sequence("PIERDE1") = {
        {"DECIDE_GO_DUENDES1_2",
         Decide({If(Has("GO_DUENDES1"), "DUENDES_GPLAY_MUESTRA_CARA"), If(Has("GO_DUENDES2"), "DUENDES_GPLAY_ATACAN1")})},

        {"DUENDES_GPLAY_MUESTRA_CARA", Play("DUENDES", "MuestraCara")},
        Then({"PANEL_2", Say("DUENDES", "¡A ella! — ¡Rápido! — ¡Y sin despeinarse!", {.Feels = "Asustado"})}),
        And(Expression("Asustado")),
        After("PANEL_2", Play("DUENDES", "Atacan1")),
        Then(Play("DUENDES", "Atacan2").Wait(15)), // she is seen in it
        And(Hide(Her)),
        After("DUENDES_GPLAY_ATACAN2", ShowWhy("1", "2")),
        After("REINICIA_JUEGO", Show("AUX_INICIAL")),
        And(Expression("Normal")),
        And(Show(Her)),
        And(PutAt(Her, "mcGuiaStart")),
        And(Face(Front)),
        And(ClearFlag("GO_DUENDES1")),
        And(ClearFlag("GO_DUENDES2")),
        And(FreeInput()),
        And(Pose("DUENDES", "Normal")),
        And(ClearFlag("DUENDES_AVANZARON")),
        And(Show("FLECHA_IZQUIERDA")),
    };
    // The way back and AUX_INICIAL are gone during the attempt; both losing sequences show
    // AUX_INICIAL and the arrow again. PANEL1 runs beside this sequence, so that the photo can end
    // it with EndBeside before its line is over and GO_DUENDES1 is set.
    room.Sequence("DELAY_ATRAPA_DUENDE") = {
        Dummy(),
        Then(Hide("FLECHA_IZQUIERDA")),
        And(Hide("AUX_INICIAL")),
        And(WalkTo("mcGuiaInicio2", Right)),
        Then(Pose(Tamsel, "ParadaDuendes")),
        And(Expression("Preocupado")),
        And(Play("DUENDES", "Camina")),
        Then(Pose("DUENDES", "Parado")),
        And(Pose(Her, "ParadaDuendes2")),
        After("DUENDES_GSTOP_PARADO", Beside("PANEL1")),
    };
    room.Watch("CHECKZONE_DUENDE", "mcDangerZone", "DELAY_ATRAPA_DUENDE");

    room.Characters({Tamsel, Goblin1, Goblin2, Goblin3});
    room.Scenery("TORRE_AJEDREZ_AUX");
    // Two clips draw the box in turn. CAJON_ESC shows it standing there; when the goblins fall, it
    // is hidden and DUENDES draws them with the box. When they leap out or vanish, the two change
    // places again. Both at once would show two boxes.
    room.Scenery("CAJON_ESC");

    // CAYERON is stopped before her gesture begins, so the time her clips take can't lose the
    // game. The glove strikes on a track of its own while she still works the control.
    room.Scenery("GUANTE_ESC").WhenUsed("CONTROL") = {
        {"DECIDE_MENU", Decide({If(HasNot("DUENDES_CAYERON"), "COMENTA_MOMENTO"), Else("ADD_DESACTIVA_TIMER_CAYERON")})},

        {"COMENTA_MOMENTO", Say("Buena idea, pero ahora no es el momento.")},

        StopCountdown("CAYERON"),
        Then(Play(Her, "ControlGuante1")),
        Then(Play(Her, "ControlGuante2")),
        Then({"CHAR_GSTOP_PARADA_DUENDES2", Pose(Her, "ParadaDuendes")}),
        After("CHAR_GPLAY_CONTROL_GUANTE1", Pose("GUANTE_ESC", "Golpea1").Wait(2)),
        Then(Pose("GUANTE_ESC", "Golpea2").Wait(2)),
        Then(Play("DUENDES", "Cierra").Wait(10)),
        And(Play("GUANTE_ESC", "Golpea3")),
        And(ClearFlag("GO_DUENDES3")),
        And(ClearFlag("DUENDES_CAYERON")),
        And(SetFlag("DUENDES_CERRARON")),
        And(SetFlag("HINT_ENCERRARON_DUENDES_CAJA")),
        And(Show("AUX_CAJON")),
        And(StartCountdown("ENCERRADOS")), // the box is still closing
    };

    Thing home = room.Scenery("AUX_DUENDES");
    // Once they have come near, glove and box are refused without a word. If the box is missing by
    // then, the photo finds PUSO_CAJON unset and leads to GO_DUENDES2.
    home.WhenUsed("GUANTE") = {
        Decide({If(Has("DUENDES_AVANZARON"), Nothing), Else("CAMINAR_INICIO1")}),

        PutThere("GUANTE", "GUANTE_ESC", "PUSO_GUANTE"),
    };
    // The cases are tried from the top: with GANO_GUANTE but not PUSO_GUANTE, she says that the
    // glove goes first; with neither, she only hints at what is needed. As the box is taken only
    // after the glove, PUSO_CAJON elsewhere stands for both.
    home.WhenUsed("CAJON") = {
        Decide({If(Has("DUENDES_AVANZARON"), Nothing), If(Has("PUSO_GUANTE"), "CAMINAR_INICIO1"),
                If(Has("GANO_GUANTE"), "COMENTA_GUANTE"), Else("COMENTA_NO2")}),

        {"COMENTA_GUANTE", Say("Buena idea, pero antes va el guante. Él le dará el portazo a la tapa.")},

        {"COMENTA_NO2", Say("Buena idea, pero antes hace falta algo que cierre la tapa de golpe.")},

        PutThere("CAJON", "CAJON_ESC", "PUSO_CAJON"),
    };
    room.Scenery("DUENDES_ATACAN");

    // --- the photo. When their line is over, it comes too late
    room.Scenery("DUENDES").WhenUsed("CAMARA_INV") = {
        Decide({If(HasNot("DUENDES_AVANZARON") && HasNot("DUENDES_CAYERON") && HasNot("DUENDES_CERRARON"), "COMENTA_MOMENTO"),
                If(HasNot("DUENDES_AVANZARON"), Nothing), // they are in the box, and time is short
                If(Has("GO_DUENDES1"), Nothing), Else("FREE_FLOW_END_PANEL1")}),

        {"COMENTA_MOMENTO", Say("Buena idea, pero de lejos no posan. Hay que acercarse.")},

        EndBeside("PANEL1"),
        Then({"COMENTA_FOTO_1", Say("¡Qué sombreros! ¿Me dejan tomarles una foto?", {.Feels = "Alegre"})}),
        And(SetFlag("HINT_TOMO_FOTO_DUENDES")),
        After("COMENTA_FOTO_1", Play("DUENDES", "MuestraCara")),
        Then({"COMENTA_FOTO_2", Say("DUENDES", "¡Claro! — ¡Pero rápido! — ¡De este lado salgo mejor!")}),
        Then(Pose(Her, "FotoDuende1").Wait(15)),
        Then({"COMENTA_FOTO_3", Say("Están muy cerca, no caben los sombreros. ¿Un pasito atrás, por favor?")}),
        Then({"DECIDE_DUENDES_AVANZARON", Decide({If(Has("PUSO_CAJON"), "DUMMY_CAE"), Else("DUENDES_GPLAY_RETROCEDE")})}),

        Play("DUENDES", "Retrocede"),
        Then(Pose(Her, "FotoDuende2").Wait(15)),
        Then({"CHAR_GSTOP_FOTO_DUENDE1_2", Pose(Her, "FotoDuende1").Wait(20)}),
        Then({"COMENTA_FOTO_4", Say("DUENDES", "¿Salimos guapos? — ¡Guapísimos! — ¡Entonces, a ella!", {.Feels = "Asustado"})}),
        And(Pose(Her, "ParadaDuendes3")),
        After("COMENTA_FOTO_4", Play("DUENDES", "Avanza").Wait(8)),
        Then(SetFlag("GO_DUENDES2")),
        And(Afterwards("PIERDE1")),

        {"DUMMY_CAE", Dummy()},
        Then(Play("DUENDES", "RetrocedeCae")), // with the box
        And(Hide("CAJON_ESC")),
        After("DUENDES_GPLAY_RETROCEDE_CAE", Face(Right)),
        And(SetFlag("GO_DUENDES3")),
        And(SetFlag("DUENDES_CAYERON")),
        And({"DROP_DUENDES_AVANZARON_2", ClearFlag("DUENDES_AVANZARON")}),
        And(Expression("Asustado")),
        And(StartCountdown("CAYERON")),
    };

    // Whoever errs loses time: the countdown goes on.
    Thing lid = room.Scenery("AUX_CAJON");
    for (Name thrown : {Name("PIEDRA2"), Name("PALO")})
        lid.WhenUsed(thrown) = {
            Decide({If(HasNot("MATO_DUENDES"), "PANEL")}),

            Say("Buena idea, pero no vuela tan lejos."),
        };
    // ENCERRADOS is stopped first, or the goblins could push the lid open in the middle of the
    // shot; without PUSO_PALO it runs on. The cane starts when the pose ArcoPalo is over, while
    // she still plays ArcoPalo2. After LanzaPalo2, box, glove and tower go on separate tracks, and
    // her closing words wait for the tower's. FreeInput at the end lifts the lock that PANEL1 set,
    // which has held since their talk.
    lid.WhenUsed("ARCO") = {
        Decide({If(Has("PUSO_PALO"), "ADD_DESACTIVA_TIMER_ENCERRADOS"), Else("COMENTA_NO")}),

        {"COMENTA_NO", Say("Buena idea, pero al arco le falta la flecha.")},

        StopCountdown("ENCERRADOS"),
        Then(Pose(Her, "ArcoPalo").Wait(15)),
        Then(Play(Her, "ArcoPalo2").Wait(10)),
        Then({"CHAR_GSTOP_PARADA_DUENDES2", Pose(Her, "ParadaDuendes")}),
        And(SetFlag("HINT_ENCERRO_DUENDES_CAJON")),
        After("CHAR_GSTOP_ARCO_PALO", Play("DUENDES", "LanzaPalo").Wait(20)),
        Then(Play("DUENDES", "LanzaPalo2").Wait(30)),
        Then(Play("DUENDES", "Desvanece").Wait(10)), // unseen
        And(Hide("DUENDES")),
        And(Show("CAJON_ESC")),
        And(Pose("CAJON_ESC", "Normal4")),
        And(SetFlag("MATO_DUENDES")),
        And({"OCULTA_BLOCK_WALK_2", HideClip("mcBlockWalk")}), // the way on is open
        And({"APAGA_CAJON", Pose("CAJON_ESC", "SeHunde").Wait(20)}),
        Then({"OCULTA_CAJON", Hide("CAJON_ESC")}),
        After("DUENDES_GPLAY_LANZA_PALO2", PlaySound("laser_transforma")),
        And({"APAGA_GUANTE_ESC", Pose("GUANTE_ESC", "SeVa").Wait(20)}),
        Then(Hide("GUANTE_ESC")),
        After("DUENDES_GPLAY_LANZA_PALO2", {"APAGA_TORRE_AJEDREZ_AUX", Pose("TORRE_AJEDREZ_AUX", "SeHunde").Wait(20)}),
        Then(Hide("TORRE_AJEDREZ_AUX")),
        Then({"COMENTA_GANO", Say("Adiós, duendes. Al menos la foto salió preciosa.", {.Feels = "Alegre"})}),
        Then(Show("FLECHA_DERECHA")),
        And(TakeNoMoreTaps("DUENDES")),
        And(Lose("ARCO")),
        And(Lose("CONTROL")),
        And(Show("FLECHA_IZQUIERDA")),
        And(FreeInput()),
    };

    // Asking for PUSO_CAJON is enough here, because the box can't be put there before the glove.
    room.Add("AUX_INICIAL").WhenTapped() = {
        Decide({If(Has("PUSO_CAJON"), "PANEL"), Else("COMENTA_NO")}),

        {"PANEL", Say("¡La trampa está puesta! Si lo demás está listo, podemos acercarnos.")},

        {"COMENTA_NO",
         Say("Duendes con sombreros de ajedrez. Qué raro… Mejor no nos acercamos sin un plan.", {.Feels = "Preocupado"})},
    };

    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_ARBOL_PUERTA", "mcFlechaArribaDerecha.mcTarget", Front);
    room.ExitToIntro("FLECHA_DERECHA", Right, "CUARTO_GATO");

    // PutThere brings out glove and box, the win FLECHA_DERECHA. AUX_CAJON has to wait for the
    // shut lid: ARCO on it asks only for PUSO_PALO, not whether the goblins are inside.
    room.HideAtFirst(
        {"CAJON_ESC", "GUANTE_ESC", "DUENDES_ATACAN", "mcDuende1", "mcDuende2", "mcDuende3", "AUX_CAJON", "FLECHA_DERECHA"});
    room.SortRule("TORRE_AJEDREZ_AUX", {"FLECHA_IZQUIERDA", "DUENDES", "CAJON_ESC", "GUANTE_ESC", "TORRE_AJEDREZ_AUX"})
        .LookAheadOverlaps = true;
}
