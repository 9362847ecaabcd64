/*
 * Runs the dive for the chest as a set of states kept in flags, so that a tap on the chest means
 * one thing ashore, another at the edge and others under water. The eel sets DERROTO_PULPO_COFRE,
 * without which the dive loses the game. The countdown COFRE stands still during a job and starts
 * anew if she stays down; when it runs out, DELAY_ATRAPA_COFRE brings her to the edge. Life
 * jacket, pot and ladle make the lever work, which sets TIRO_COFRE, and the next tap brings the
 * chest ashore as COFRE_FUERA. Its key is laid open by DELAY_ABRE in CUARTO_COFRE_CODIGO.
 */
#include "rooms/Room.h"

// The cellar under water. An octopus guards the chest with the ghosts' eyes, until it tastes an electric eel. Then she can dive.
// A breath is short, but each job begins a new one, and at the edge she may rest for as long as she likes. The key lies behind a
// small door in the wall, and the chest itself tells its code, in signs that only a glass makes large enough.

void SF_CuartoCofreTasks::BuildTasks()
{
    // Two flags say where she is, and they are never set together: EN_AGUA under water, EN_BORDE
    // at the edge, neither on the shore. The dive blocks walking and hides FLECHA_IZQUIERDA, and a
    // rest at the edge leaves both so. They are undone in three places: the arrow at the edge, the
    // retry after the lost life jacket, and the chest's arrival ashore. A new way out of the water
    // must do the same.
    Room room("CUARTO_COFRE", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    room.WhenGameBegins() = {
        Dummy(),
        Then(Gain({"ANGUILA_INV", "CUCHARON", "OLLA", "LUPA", "SALVAVIDAS"})),
        And(ShowHintButton()),
        And(PassHints("HINT_LANZO_ANGUILA_AGUA")),
        And(Afterwards("INTRO")),
    };
    // The first time, CONFIGURO_COFRE is not set and the four variables become 0. When this runs
    // again the choice falls on Nothing, and a wheel left at 2 stays at 2. CUARTO_COFRE_CODIGO
    // builds its pose names from these variables, so they need a value before the panel is used.
    room.Sequence("INTRO") = {
        GoTo("CUARTO_COFRE", "mcFlechaIzquierda.mcTarget", Right),
        Then(Decide({If(Has("CONFIGURO_COFRE"), Nothing), Else("DUMMY")})),

        {"DUMMY", SetVar("SIMBOLO_1", "0")}, // later the wheels stay as she left them
        And(SetVar("SIMBOLO_2", "0")),
        And(SetVar("SIMBOLO_3", "0")),
        And(SetVar("SIMBOLO_4", "0")),
        And(SetFlag("CONFIGURO_COFRE")),
    };

    // Handlers that send her up early stop this first and then run the same sequence; otherwise it
    // could run out during her clip and start the sequence a second time. At the edge she makes
    // one remark at most: the three flags are asked in order, and the branch taken clears its own,
    // so that it is not said again at the next rest.
    room.Countdown("COFRE", 3, "DELAY_ATRAPA_COFRE");
    // Out of breath, she rests at the edge.
    room.Sequence("DELAY_ATRAPA_COFRE") = {
        Dummy(),
        Then(SlideTo(Her, "mcGuiaVeylaAgua", 6)),
        Then(Play(Her, "Nada_Regreso")),
        And(ZoomBackSlowly("mcZoom", 32)),
        After("CHAR_GPLAY_NADA_REGRESO", PutAt(Her, "mcGuiaRespira")),
        And(Play(Her, "Respira_Agua")),
        And(Expression("Normal")),
        And(ClearFlag("EN_AGUA")),
        And(SetFlag("EN_BORDE")),
        After("CHAR_GPLAY_RESPIRA_AGUA", Show("FLECHA_IZQUIERDA2_D_COFRE")),
        And(Decide({
            If(Has("DA_PISTA"), "DUMMY_2"),
            If(Has("FALTA_APOYO"), "SIN_APOYO"),
            If(Has("PALANCA_DELGADA"), "MUY_DELGADA"),
        })),

        {"DUMMY_2", SetFlag("PISTA_COFRE")},
        And(ClearFlag("DA_PISTA")),
        And(Say("Levantar el cofre es buena idea, pero se volvería a hundir. Antes hay que hacer algo.")),

        {"SIN_APOYO", ClearFlag("FALTA_APOYO")},
        And(Say("Buena palanca, pero sin un apoyo no levanta nada.")),

        {"MUY_DELGADA", ClearFlag("PALANCA_DELGADA")},
        And(Say("Como palanca, este palo es muy delgado. Hace falta algo de metal.")),
    };
    // She dived too early.
    room.Sequence("DELAY_ATRAPA_PULPO_COFRE") = {
        Dummy(),
        Then(Play(Her, "Salta_Agua")),
        Then(ZoomSlowly("mcZoom", 84)),
        And(Play(Her, "Salta_Agua_2")),
        Then(Play(Her, "Salta_Agua_3")),
        And(Play("PULPO_COFRE", "Se_Lanza")),
        Then(Play("PULPO_COFRE", "Atrapa_Veyla").Wait(25)),
        And(Hide(Her)), // it holds her in its clip
        After("PULPO_COFRE_GPLAY_ATRAPA_VEYLA", LoseGame("PulpoCofre",
                                                         {
                                                             Show(Her),
                                                             Face(Front),
                                                             Pose("PULPO_COFRE", "Normal"),
                                                             ZoomBack(),
                                                         })),
    };

    room.Characters({Tamsel});
    room.Scenery("PULPO_COFRE");
    room.Scenery("ANGUILA");
    // DELAY_ABRE in CUARTO_COFRE_CODIGO opens this door. It shows AUX_LLAVE_COFRE, the place to
    // tap, only after the door stands open, so the key cannot be taken before.
    room.Scenery("PUERTA_LLAVE_COFRE");
    room.Scenery("LLAVE_COFRE", "Una llave plateada");

    // Chosen wherever EN_AGUA is missing, so it is heard at the edge as well as on the shore. The
    // lists that use it give it the label PANEL, which their Decide names.
    const Steps fromAbove = Say("Buena idea, pero desde aquí no llegamos. Primero hay que bucear.", {.ExtraWidth = 90});
    const Steps otherKey = Say("Esta llave no es la del cofre.");

    // --- the chest on the ground
    Thing chest = room.Add("COFRE");
    // The narrow cases must stand above the wide ones. After the lever, TIRO_COFRE and
    // PUSO_SALVAVIDAS are both set, and the first case gives SACA; with the first two swapped she
    // would get PIERDE and lose the game over a chest that already floats. With EN_AGUA alone it
    // is EMPUJA, which costs her the breath. The retry after PIERDE gives the life jacket back and
    // clears its flag, but leaves PUSO_OLLA and ARMO_PALANCA alone, so the lever need not be built
    // again.
    chest.WhenTapped() = {
        Decide({
            If(Has("EN_AGUA") && Has("TIRO_COFRE"), "SACA"),
            If(Has("EN_AGUA") && Has("PUSO_SALVAVIDAS"), "PIERDE"),
            If(Has("EN_AGUA"), "EMPUJA"),
            If(Has("EN_BORDE"), "VUELVE"),
            Else("CAMINAR_VEYLA_COFRE"),
        }),

        WalkTo("mcGuiaVeylaCofre", Right),
        Then(Decide({If(Has("DERROTO_PULPO_COFRE"), "SALTA"), Else("DELAY_ATRAPA_PULPO_COFRE")})),

        Afterwards("DELAY_ATRAPA_PULPO_COFRE"),

        {"SALTA", Hide("FLECHA_IZQUIERDA")},
        And(Expression("Preocupado")), // she holds her breath
        And(ZoomSlowly("mcZoom", 50)),
        And(Play(Her, "Salta_Agua_Rapido")),
        And(SetFlag("HINT_SALTO_AGUA_COFRE")),
        After("CHAR_GPLAY_SALTA_AGUA_RAPIDO", PutAt(Her, "mcGuiaVeylaAgua")),
        And(Play(Her, "Nada_Cofre")),
        Then(Pose(Her, "En_Agua")),
        And(SetFlag("EN_AGUA")),
        And(LockInput({.WalkBlocked = true})),
        And(StartCountdown("COFRE")),

        // in again from the edge
        {"VUELVE", PutAt(Her, "mcGuiaVeylaAgua2")},
        And(ZoomSlowly("mcZoom", 50)),
        And(Hide("FLECHA_IZQUIERDA2_D_COFRE")),
        And(ClearFlag("EN_BORDE")),
        And(Expression("Preocupado")),
        And(Play(Her, "Vuelve_Agua")),
        Then(StartCountdown("COFRE")),
        And(PutAt(Her, "mcGuiaVeylaAgua")),
        And(Pose(Her, "En_Agua")),
        And(SetFlag("EN_AGUA")),

        // it is too heavy to be pushed
        {"EMPUJA", StopCountdown("COFRE")},
        Then(SlideTo(Her, "mcGuiaVeylaAgua", 6)),
        Then(Play(Her, "Empuja_Cofre")),
        Then(Afterwards("DELAY_ATRAPA_COFRE")),

        // pushed with the life jacket on, it stays, and the life jacket comes off
        {"PIERDE", StopCountdown("COFRE")},
        Then(SlideTo(Her, "mcGuiaVeylaAgua2", 6)),
        Then(Pose("COFRE", "Normal")),
        And(Play(Her, "Pierde_Salvavidas").Wait(20)),
        Then(LoseGame("Salvavidas",
                      {
                          Show("FLECHA_IZQUIERDA"),
                          GainBack("SALVAVIDAS"),
                          ClearFlag("PUSO_SALVAVIDAS"),
                          ClearFlag("EN_AGUA"),
                          Expression("Normal"),
                          Face(Front),
                          PutAt(Her, "mcGuiaVeylaCofre"),
                          ZoomBack(),
                          FreeInput(),
                      })),

        // levered up, it floats
        {"SACA", StopCountdown("COFRE")},
        Then(SlideTo(Her, "mcGuiaVeylaAgua4", 8)),
        Then(PutAt(Her, "mcGuiaVeylaAgua3")),
        And(Hide("COFRE")), // until it lies at the edge, it is seen in her clip
        And(Play(Her, "Saca_Cofre")),
        And(SetFlag("HINT_SACO_COFRE_AGUA")),
        After("CHAR_GPLAY_SACA_COFRE", ZoomBackSlowly("mcZoom", 64)),
        And(Play(Her, "Saca_Cofre_2")),
        Then(PutAt(Her, "mcGuiaSaleAgua")),
        And(Play(Her, "Sale_Con_Cofre")),
        Then(PutAt(Her, "mcGuiaSalioAgua")),
        And(Face(Left)),
        And(Show("COFRE_BORDE")),
        And(ShowClip("mcCharcoVeyla")),
        And(WalkTo("mcGuiaSacaCofre", Right)),
        Then(Hide("COFRE_BORDE")),
        And(Play(Her, "Recoge_Cofre")),
        Then(PutAt(Her, "mcGuiaAbreCofre")),
        And(Face(Back)),
        And(Show("COFRE_FUERA")),
        And(ClearFlag("EN_AGUA")),
        And(FreeInput()),
        And(Show("FLECHA_IZQUIERDA")),
    };
    // PUSO_SALVAVIDAS is set only when her clip has ended, and the countdown begins again with it,
    // so the work costs no breath. From then on a tap on the chest means PIERDE, until the lever
    // has been pulled.
    chest.WhenUsed("SALVAVIDAS") = {
        Decide({If(Has("EN_AGUA"), "ADD_DESACTIVA_TIMER_COFRE"), Else("PANEL")}),

        {"PANEL", fromAbove},

        StopCountdown("COFRE"),
        Then(SlideTo(Her, "mcGuiaVeylaAgua2", 6)),
        Then(Play(Her, "Pone_Salvavidas")),
        And(Lose("SALVAVIDAS")),
        And(SetFlag("HINT_PUSO_SALVAVIDAS_COFRE")),
        After("CHAR_GPLAY_PONE_SALVAVIDAS", SetFlag("PUSO_SALVAVIDAS")),
        And(ClearFlag("DA_PISTA")), // she needs no telling any more
        And(PutAt(Her, "mcGuiaVeylaAgua3")),
        And(StartCountdown("COFRE")),
        And(Pose(Her, "En_Agua_3")),
        And(Pose("COFRE", "Con_Salvavidas")),
    };
    // The pot may come before or after the life jacket, but has to come before the ladle. Showing
    // PALANCA_COFRE also makes the lever a thing that can be tapped.
    chest.WhenUsed("OLLA") = {
        Decide({If(Has("EN_AGUA"), "ADD_DESACTIVA_TIMER_COFRE"), Else("PANEL")}),

        {"PANEL", fromAbove},

        StopCountdown("COFRE"),
        Then(Show("PALANCA_COFRE")),
        And(PutDown("OLLA", "PALANCA_COFRE")),
        And(StartCountdown("COFRE")),
        And(SetFlag("PUSO_OLLA")),
        And(SetFlag("HINT_PUSO_OLLA_COFRE")),
    };
    // Shared by the handlers on the chest and on the lever. StopCountdown must stay the first
    // step, because both of them jump to it by its name, ADD_DESACTIVA_TIMER_COFRE. Only the
    // chest's handler asks for PUSO_OLLA: the lever is not shown before the pot is down, so there
    // EN_AGUA is enough.
    const Steps layLadle = {
        StopCountdown("COFRE"),
        Then(Pose("PALANCA_COFRE", "Con_Cuchara")),
        And(PutDown("CUCHARON", "PALANCA_COFRE", "mcGraph.mcCucharon")),
        And(SetFlag("ARMO_PALANCA")),
        And(SetFlag("HINT_ARMO_PALANCA_COFRE")),
        And(StartCountdown("COFRE")),
    };
    // The pot stands so near that a finger may mean either.
    chest.WhenUsed("CUCHARON") = {
        Decide({
            If(Has("EN_AGUA") && Has("PUSO_OLLA"), "ADD_DESACTIVA_TIMER_COFRE"),
            If(Has("EN_AGUA"), "SIN_APOYO"),
            Else("PANEL"),
        }),

        {"PANEL", fromAbove},

        layLadle,

        {"SIN_APOYO", SetFlag("FALTA_APOYO")}, // she says it when she can breathe
        And(StopCountdown("COFRE")),
        Then(Afterwards("DELAY_ATRAPA_COFRE")),
    };
    // Out of the water she only talks about it. Under water without ARMO_PALANCA she tries it and
    // has to come up, and the remark waits for the edge. With ARMO_PALANCA set no case fits, and
    // the countdown simply runs on.
    chest.WhenUsed("GARROCHA") = {
        Decide({If(HasNot("EN_AGUA"), "PANEL"), If(HasNot("ARMO_PALANCA"), "MUY_DELGADA")}),

        Say("Buena idea, pero el cofre partiría este palo.", {.ExtraWidth = 90}),

        {"MUY_DELGADA", SetFlag("PALANCA_DELGADA")},
        And(StopCountdown("COFRE")),
        Then(Afterwards("DELAY_ATRAPA_COFRE")),
    };
    // Both are right for the chest, only too early: COFRE_FUERA takes them once it is ashore.
    // Under water no case fits, as she cannot speak there.
    for (Name thing : {Name("LUPA"), Name("LLAVE_COFRE")})
        chest.WhenUsed(thing) = {
            Decide({If(HasNot("EN_AGUA"), "PANEL")}),

            Say("Buena idea, pero primero hay que sacar el cofre del agua.", {.ExtraWidth = 90}),
        };

    // --- on the shore
    room.Add("CODIGO_COFRE").WhenTapped() = {
        Decide({If(HasNot("EN_BORDE") && HasNot("EN_AGUA"), "CAMINAR_CODIGO")}),

        WalkTo("mcGuiaCodigo", Left), // she stays there meanwhile
        Then(GoTo("CUARTO_COFRE_CODIGO", Back)),
        And(HideBar()),
        And(SetFlag("HINT_VIO_SCREEN_CODIGO_COFRE")),
    };

    Thing ashore = room.Add("COFRE_FUERA");
    ashore.WhenTapped() = {
        WalkTo("mcGuiaAbreCofre", Right),
        Then(Say("Está cerrado. Lleva un código, pero escrito para hormigas.", {.DeltaX = 150, .Feels = "Curioso"})),
    };
    ashore.WhenUsed("LUPA") = {
        WalkTo("mcGuiaAbreCofre", Back),
        Then(Pose(Her, "Cofre_Lupa").Wait(20)),
        Then(Screen("mcScreen", "Cofre")), // what she sees through it
        And(Face(Back)),
        And(SetFlag("HINT_VIO_COFRE_CODIGO")),
    };
    // The key goes before the clips and FANTASMAS comes after them, together with TakeNoMoreTaps,
    // so the chest gives its contents once. Whether she has looked through the glass is not asked:
    // the code is for the small door that keeps this key.
    ashore.WhenUsed("LLAVE_COFRE") = {
        WalkTo("mcGuiaAbreCofre", Back),
        Then(Lose("LLAVE_COFRE")),
        And(Play(Her, "Abre_Cofre")),
        Then(Pose("COFRE_FUERA", "Abierto")),
        And(Play(Her, "Abre_Cofre_2")),
        And(SetFlag("HINT_ABRIO_COFRE_FUERA")),
        After("CHAR_GPLAY_ABRE_COFRE_2", Face(Back)),
        And(TakeNoMoreTaps("COFRE_FUERA")),
        And(Gain("FANTASMAS")),
        And(Say("¡Los ojos de los fantasmas! ¡Cuánto tiempo sin vernos!", {.DeltaX = 150, .Position = Front, .Feels = "Alegre"})),
    };

    // On COFRE the question is needed, since she may be holding her breath. COFRE_FUERA appears
    // only when she is out of the water, so it can answer straight away.
    for (Name key : {Name("LLAVE_ABUELA"), Name("LLAVE_ESPEJO"), Name("LLAVE_GENGIBRE")}) {
        chest.WhenUsed(key) = {Decide({If(HasNot("EN_AGUA"), "PANEL")}), {"PANEL", otherKey}};
        ashore.WhenUsed(key) = {otherKey};
    }

    // --- the lever: a ladle over a pot
    Thing lever = room.Add("PALANCA_COFRE");
    // Without the life jacket a pull only leads to a hint. At the first tap PISTA_COFRE is not
    // set, so DA_PISTA is set and the countdown runs on; at the edge the remark is made,
    // PISTA_COFRE is set and DA_PISTA cleared. Later taps fall on Nothing, so she is told once at
    // most. The case with the life jacket must stay first, because the second one would fit as
    // well. With the pot alone, under water, no case fits.
    lever.WhenTapped() = {
        Decide({
            If(Has("EN_AGUA") && Has("ARMO_PALANCA") && Has("PUSO_SALVAVIDAS"), "ADD_DESACTIVA_TIMER_COFRE"),
            If(Has("EN_AGUA") && Has("ARMO_PALANCA"), "DECIDE_PISTA_COFRE"),
            If(HasNot("EN_AGUA"), "PANEL"),
        }),

        {"PANEL", fromAbove},

        Decide({If(Has("PISTA_COFRE"), Nothing), Else("ADD_DA_PISTA")}),

        SetFlag("DA_PISTA"), // she says it when she can breathe

        StopCountdown("COFRE"),
        Then(SlideTo(Her, "mcGuiaVeylaAgua3", 6)),
        Then(Hide("PALANCA_COFRE")), // she moves both in her clip
        And(Play(Her, "Tira_Cofre")),
        Then(Hide("COFRE")),
        And(Play(Her, "Tira_Cofre_2")),
        Then(Show("COFRE")),
        And(Pose("COFRE", "Tirado")),
        And(SetFlag("TIRO_COFRE")),
        And(SetFlag("HINT_PALANQUEO_COFRE")),
        And(Show("PALANCA_COFRE")),
        And(Pose("PALANCA_COFRE", "Movido")),
        And(TakeNoMoreTaps("PALANCA_COFRE")),
        And(Pose(Her, "En_Agua_3")),
        And(StartCountdown("COFRE")),
    };
    lever.WhenUsed("CUCHARON") = {
        Decide({If(Has("EN_AGUA"), "ADD_DESACTIVA_TIMER_COFRE"), Else("PANEL")}),

        {"PANEL", fromAbove},

        layLadle,
    };

    // --- the water
    room.Scenery("AGUA_FRENTE").WhenUsed("ANGUILA_INV") = {
        WalkTo("mcGuiaVeylaCofre", Right),
        Then(Lose("ANGUILA_INV")),
        And(Play(Her, "Lanza_Anguila")),
        Then(SetFlag("HINT_LANZO_ANGUILA_AGUA")),
        And(Show("ANGUILA")),
        And(Play("ANGUILA", "Cae_Agua")),
        And(Play(Her, "Lanza_Anguila_2")),
        And(HideHintButton()), // she passes there
        And(HideOptionsButton()),
        And(ZoomSlowly("mcZoom", 22)),
        After("ZOOM_TWEEN", ShowOptionsButton()),
        After("CHAR_GPLAY_LANZA_ANGUILA_2", Face(Right)),
        After("ANGUILA_GPLAY_CAE_AGUA", Play("ANGUILA", "Atrapado")),
        And(Play("PULPO_COFRE", "Se_Lanza")),
        After("ANGUILA_GPLAY_ATRAPADO", Hide("ANGUILA")),
        After("PULPO_COFRE_GPLAY_SE_LANZA", Play("PULPO_COFRE", "Atrapa_Anguila")),
        Then(Play("PULPO_COFRE", "Cae")),
        And({"MUESTRA_ANGUILA_2", Show("ANGUILA")}),
        And(Play("ANGUILA", "Va_Cueva")),
        And(ZoomSlowly("mcZoom2", 24)),
        After("ANGUILA_GPLAY_VA_CUEVA", Pose("ANGUILA", "En_Cueva").Wait(30)),
        Then(ZoomBack()),
        And(ShowHintButton()),
        After("PULPO_COFRE_GPLAY_CAE", Fade("PULPO_COFRE", 100, 0, 10)),
        Then(Hide("PULPO_COFRE")),
        And(SetFlag("DERROTO_PULPO_COFRE")),
    };
    room.DrawnBy("FLECHA_IZQUIERDA2_D_COFRE", "mcFlechaIzquierda2D");
    // Clearing EN_BORDE makes the next tap on the chest begin from the shore, with the walk and
    // the whole jump, and not with VUELVE. FLECHA_IZQUIERDA comes back last, so that she cannot
    // leave the room while she is still climbing out.
    room.Add("FLECHA_IZQUIERDA2_D_COFRE").WhenTapped() = {
        Hide("FLECHA_IZQUIERDA2_D_COFRE"),
        And(PutAt(Her, "mcGuiaSaleAgua")),
        And(ClearFlag("EN_BORDE")),
        And(Play(Her, "Sale_Agua")),
        Then(PutAt(Her, "mcGuiaSalioAgua")),
        And(Face(Left)),
        And(ShowClip("mcCharcoVeyla")), // she drips
        And(FreeInput()),
        Then(Show("FLECHA_IZQUIERDA")),
    };
    room.Scenery("COFRE_BORDE");

    // --- what lies behind the small door, and about
    room.Add("AUX_LLAVE_COFRE").WhenTapped() = {
        Decide({If(HasNot("EN_BORDE") && HasNot("EN_AGUA"), "CAMINAR_LLAVE")}), // the countdown would end it halfway

        WalkTo("mcGuiaLlave", Left),
        Then(Hide("AUX_LLAVE_COFRE")),
        And(Play(Her, "Agarra_Llave")),
        Then(Gain("LLAVE_COFRE")),
        And(Caption("LLAVE_COFRE", "Una llave")),
        And(Play(Her, "Agarra_Llave_2")),
        Then(Face(Left)),
        And(SetFlag("HINT_AGARRO_LLAVE_COFRE")),
    };

    Thing line = room.Add("SOGA_CUADRO");
    // Both flags must be missing: at the edge walking is still blocked, so she could not reach the
    // line from there either.
    line.WhenTapped() = {
        Decide({If(HasNot("EN_BORDE") && HasNot("EN_AGUA"), "CAMINAR"), Else("PANEL")}),

        PickUp("SOGA_CUADRO", Left, "AgachaPerfil", "Un hilo de pescar"),

        Say("Primero hay que salir del agua."),
    };
    // With a clip that is not yet bent she keeps both things and only speaks. With DOBLO_CLIP set,
    // CLIP is lost and SOGA_CUADRO gets a new look and caption but keeps its name, so SOGA_CLIP is
    // what tells a line with a hook from a bare one.
    line.WhenJoined("CLIP") = {
        Decide({If(Has("DOBLO_CLIP"), "LUNCHER"), Else("PANEL")}),

        Say("Buena idea, pero antes hay que hacer algo."),

        AtOnce(),
        Then(Lose("CLIP")),
        And(ChangeLook("SOGA_CUADRO", "Con_Clip")),
        And(Caption("SOGA_CUADRO", "Un hilo de pescar con gancho")),
        And(SetFlag("SOGA_CLIP")),
        And(SetFlag("HINT_JUNTO_GANCHO_HILO")),
    };
    room.Exit("FLECHA_IZQUIERDA", Left, "CUARTO_DUMMY", "mcFlechaAbajo.mcTarget", Back);

    // PALANCA_COFRE has to be in this list, because its handler for the ladle relies on the pot
    // having been set down first. COFRE_FUERA has to be here as well: it takes the key without
    // asking whether the chest was ever raised.
    room.HideAtFirst({"ANGUILA", "COFRE_FUERA", "LLAVE_COFRE", "mcCharcoVeyla", "PALANCA_COFRE", "mcZoom", "mcZoom2",
                      "FLECHA_IZQUIERDA2_D_COFRE", "COFRE_BORDE", "AUX_LLAVE_COFRE"});
    room.SortRule("COFRE", {"FLECHA_IZQUIERDA2_D_COFRE", "COFRE_BORDE", "AGUA_FRENTE", "PULPO_COFRE", "ANGUILA", "PALANCA_COFRE",
                            "COFRE", "PUERTA_LLAVE_COFRE", "LLAVE_COFRE", "CODIGO_COFRE", "COFRE_FUERA"});
}
