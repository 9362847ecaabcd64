/*
 * A race in four moves, told in labelled steps. INTRO brings her in and sets PANEL talking beside
 * it, and from then on each thing thrown leaves a flag (PUSO_GATO, PUSO_GATO_TUFKIN,
 * PUSO_FANTASMAS) and starts the next countdown. The scepter's handler reads those flags to choose
 * between three losses and the one victory. A countdown that runs out, or PANEL talked to its end,
 * leads to Catch. All losses pass through LoseBecause into GAME_OVER, which gives back what was
 * thrown and clears the flags for another try; the victory goes on to FINAL in CUARTO_ABUELA.
 */
#include "rooms/Room.h"

// The spider's lair, where the story is decided. Zorvo hangs in her web as bait, and she talks: that is the time for the first
// move. Murko cuts him free, and both hold her; the ghosts tie up the legs that she has left; only then does her own scepter turn
// her to stone. There are five seconds from move to move. Whatever else happens ends in her arms, and before her door again.

// The picture that tells why is chosen here; all the rest is the same for everybody who loses.
static Steps LoseBecause(const std::string &why)
{
    // The variable has to be set before GAME_OVER is queued, for LoseGame there takes its picture
    // from "<ARANA_LABEL>". LoseBecause("4"), for one, sets ARANA_LABEL to "Arana4". The reason is
    // also part of both labels, because the scepter's handler holds this piece three times, for 2,
    // 3 and 5, and its steps must stay apart.
    return {
        {"SET_ARANA_LABEL_" + why, SetVar("ARANA_LABEL", "Arana" + why)},
        Then({"DELAY_GAME_OVER_" + why, Afterwards("GAME_OVER")}),
    };
}

// The end shared by reasons 1, 4, 6 and 7. The game is lost only when both the clip and the words
// are done, whichever takes longer. PIERDE and DELAY_ATRAPA_1 hang a step of their own on
// CAMINAR_ARANA_ATRAPA, the label of the walk in here, so another guide point would have to be
// followed there.
static Steps Catch(const std::string &why)
{
    // Kept in a variable because the speech is labelled with it and AfterBoth waits for it: the
    // two must be the same string.
    const std::string words = "PANEL_X_" + why;
    return {
        WalkTo(Spider, "mcGuiaAtrapa", Left),
        Then(Pose(Spider, "Atrapa1").Wait(10)),
        Then(Hide(Her)), // she is seen in the spider's clip
        And(Play(Spider, "Atrapa2")),
        And({words, Say(Spider, "Esta vez te quedas conmigo, hija. Para siempre.", {.ExtraWidth = 150}).Wait(20)}),
        AfterBoth("ARANA_CUARTO_ARANA_GPLAY_ATRAPA2", words, LoseBecause(why)),
    };
}

// Too early: the scepter flies back to whom it belongs to.
static Steps Aim(Name begins)
{
    // The name given is the label that the branch starts from. "DUMMY" is where the scepter's
    // Decide jumps when nobody holds the spider, so that branch needs a step that bears it; the
    // pose follows.
    return {{begins, Dummy()}, Then(Pose(Her, "LanzaCetro5").Wait(15))};
}
// Used for reasons 2, 3 and 5, and Catch for the others, so the PANEL_X_ labels of the two never
// meet. The branches for 2 and 3 wait for this label and a clip together; the one for 5 goes on
// when the words alone are over.
static Steps Scold(const std::string &why)
{
    return {"PANEL_X_" + why,
            Say(Spider, "¿Convertir en piedra a tu propia madre? Inaceptable. Ahora serás otra estatua de mi colección.",
                {.ExtraWidth = 150, .DeltaX = 150, .DeltaY = 200})
                .Wait(20)};
}

// When all is over nobody is cut short by a tap, and the words leave those free who are thanked.
static Panel Gladly(Word face, double x, double y, std::optional<Facing> turned = {})
{
    // Without the last argument Position stays empty, as in his first thanks. He gives Right when
    // he thanks the ghosts, and Left for Murko.
    return {.DeltaX = x, .DeltaY = y, .ClickSkips = false, .AdjustPanelPosition = true, .Position = turned, .Expresion = face};
}

// Steps find each other by label. Some labels are written out, the rest follow from who, what and
// which clip: Play(Her, "LanzaGato3") is CHAR_GPLAY_LANZA_GATO3, and the spider's have the room's
// name in them as well. Whoever renames a clip, or swaps Play for Pose, must change each After,
// AfterBoth and Decide that names the old label.
void SF_CuartoAranaTasks::BuildTasks()
{
    Room room("CUARTO_ARANA", {.ReleaseNearBases = false, .FreeTargetPointIfBlocked = false});
    // Whoever begins here gets the three things that the spider's handlers answer to, and INTRO
    // follows.
    room.WhenGameBegins() = {Dummy(), Then(Gain({"GATO_INV", "CETRO", "FANTASMAS"})), And(Afterwards("INTRO"))};

    // --- time is up: she shakes off whoever holds her, and comes
    room.Sequence("DELAY_ATRAPA_1") = {
        Dummy(),
        Then(Pose(Her, "ParadaBruja2")),
        And(Play(Spider, "LiberaGato")),
        Then(Show("GATO_PISO")),
        And(Pose(Spider, "LiberaGato2").Wait(25)),
        Then(Catch("4")),
        After("CAMINAR_ARANA_ATRAPA", Pose("TUFKIN", "MiraVeyla")),
    };
    // Runs while the cat alone holds her. Only the scepter stops it: the ghosts' handler stops the
    // second countdown, not this one, so time goes on during her remark.
    room.Countdown("1", 5, "DELAY_ATRAPA_1");
    // The clip is cut in three so that each body can appear on the floor at the moment it leaves
    // the spider's drawing: Zorvo after the first part, the cat after the second. TUFKIN has no
    // look to give here, unlike in DELAY_ATRAPA_1, for he was hidden when this countdown started.
    room.Sequence("DELAY_ATRAPA_2") = {
        Dummy(),
        Then(Pose(Her, "ParadaBruja2")),
        And(Play(Spider, "LiberaGatoYZorvo1")),
        Then(Show("ZORVO_PISO")),
        And(Play(Spider, "LiberaGatoYZorvo2")),
        Then(Show("GATO_PISO")),
        And(Pose(Spider, "LiberaGatoYZorvo3").Wait(20)),
        Then(Catch("6")),
    };
    // Started when Zorvo has hold of her too. The ghosts stop it, and so does the scepter in the
    // branch that ends with reason 5.
    room.Countdown("2", 5, "DELAY_ATRAPA_2");
    // They fly off in the reverse order of their coming: the three ghosts, then Zorvo, the cat
    // last. Each is shown on the floor between two parts of the clip, as before.
    room.Sequence("DELAY_ATRAPA_3") = {
        Dummy(),
        Then(Pose(Her, "ParadaBruja2")),
        And(Play(Spider, "LiberaGatoYZorvoYFantasmas1")),
        Then(Show("FANTASMA_PISO1")),
        And(Show("FANTASMA_PISO2")),
        And(Show("FANTASMA_PISO3")),
        And(Play(Spider, "LiberaGatoYZorvoYFantasmas2")),
        Then(Show("ZORVO_PISO")),
        And(Play(Spider, "LiberaGatoYZorvoYFantasmas3")),
        Then(Show("GATO_PISO")),
        And(Pose(Spider, "LiberaGatoYZorvoYFantasmas4").Wait(15)),
        Then(Catch("7")),
    };
    // The last countdown, started when the ghosts' clip has ended. The scepter stops it on the way
    // to victory.
    room.Countdown("3", 5, "DELAY_ATRAPA_3");

    // The list must undo whatever any of the losses may have left behind, since they all end here.
    // The two GainBack at the bottom are reached only through the Decide steps: after a loss on
    // the third countdown PUSO_GATO_TUFKIN and PUSO_FANTASMAS are both set, so cat and ghosts come
    // back; if nothing was thrown, neither does. The scepter needs no such step, because the
    // losing branches never take it from her.
    room.Sequence("GAME_OVER") = {
        LoseGame("<ARANA_LABEL>",
                 {
                     Face(Right),
                     FreeExpression(),
                     Unseen(GoTo("CUARTO_PREVIO_ARANA", "mcGuiaInicio", Front)),
                     {"CHANGE_MUSIC_LOOP_SUSPENSO_4", ChangeMusic("loop_suspenso_3_low", "CUARTO_ARANA")},
                     PutAt(Spider, "mcGuiaInicioArana"),
                     Face(Spider, Left),
                     Hide("MORDAZA_ESC"),
                     Pose("TUFKIN", "Normal"),
                     FreeInput(),
                     Hide("GATO_PISO"),
                     Show("TUFKIN"),
                     Pose("TELARANA_FONDO", "Normal"),
                     Hide("ZORVO_PISO"),
                     Hide("FANTASMA_PISO1"),
                     Hide("FANTASMA_PISO2"),
                     Hide("FANTASMA_PISO3"),
                     Decide({If(Has("PUSO_FANTASMAS"), "GANA_FANTASMAS")}), // before the flags are cleared
                     Decide({If(Has("PUSO_GATO"), "GANA_GATO_INV"), If(Has("PUSO_GATO_TUFKIN"), "GANA_GATO_INV")}),
                     ClearFlag("ENTRO_ARANA"),
                     ClearFlag("PUSO_GATO"),
                     ClearFlag("PUSO_GATO_TUFKIN"),
                     ClearFlag("PUSO_FANTASMAS"),
                 }),
        GainBack("FANTASMAS"),
        GainBack("GATO_INV"),
    };

    // --- she gloats, and one can act
    room.Sequence("PANEL") = {
        Say(Spider, "Sabía que vendrías a rescatar a tu amiguito. Los humanos son tan previsibles… Casi me da ternura, hija.",
            {.ExtraWidth = 250, .ClickSkips = false, .Feels = "Asustado"}),
        Then(Afterwards("PIERDE")),
    };
    // Follows when PANEL has been heard to the end. Throwing the cat ends PANEL, but this may be
    // queued by then; the flag set by either throw turns it into Nothing, or she would be caught
    // while the cat is in the air. Otherwise Catch("1") follows.
    room.Sequence("PIERDE") = {
        // The cat may have been thrown at her very last letter.
        Decide({If(Has("PUSO_GATO"), Nothing), If(Has("PUSO_GATO_TUFKIN"), Nothing), Else("DUMMY")}),

        {"DUMMY", Dummy()},
        Then(Pose(Her, "ParadaBruja2")),
        And(Catch("1")),
        After("CAMINAR_ARANA_ATRAPA", Pose("TUFKIN", "MiraVeyla")),
    };

    // ENTRO_ARANA is set when she has reached Zorvo, and until then the cat thrown at him does
    // nothing. PANEL is started beside this sequence and not as a step in it, so that the handlers
    // can end the gloating with EndBeside while it is being spoken.
    room.Sequence("INTRO") = {
        Dummy(),
        Then(GoTo("CUARTO_ARANA", "mcInicioVeyla", Right)),
        And(LockInput({.WalkBlocked = true})),
        After("A_CUARTO_ARANA", Pose(Her, "MiraTufkin")),
        And({"PANEL_2", Say("¡Zorvo!", {.Feels = "Asustado"})}),
        Then(Pose("TUFKIN", "CicloCabeza").Wait(20)),
        Then(Pose("TUFKIN", "Normal")),
        And(LockExpression("Asustado")),
        Then(WalkTo("mcGuiaDesata", Left)),

        Then(SetFlag("ENTRO_ARANA")),
        And(Hide(Her)), // she takes off his gag in his clip
        And(Play("TUFKIN", "Libera")),
        Then(Show(Her)),
        And(Face(Left)),
        And(Play("TUFKIN", "Libera2")),
        Then(Show("MORDAZA_ESC")),
        And(Pose("TUFKIN", "Libera3").Wait(10)),
        Then({"PANEL_3", Say("Tranquilo, Zorvo. Vinimos a rescatarte.", {.ExtraWidth = 50, .DeltaX = 72})}),
        Then(ChangeMusic("loop_suspenso_8")),
        And({"PANEL_4", Say("TUFKIN", "¡No, no, huye! ¡Es una trampa de la bruja! ¡Y el queso soy yo!", {.DeltaX = -130})}),

        Then(WalkTo("mcGuiaInicioVeyla", Right)),
        And(WalkTo(Spider, "mcGuiaInicioArana2", Left)),
        Then(Beside("PANEL")), // her fear stays until the spider is beaten, or she is
    };

    // Zorvo and Murko act as characters only in the victory. Before that he is the scenery TUFKIN,
    // and the cat a thing she carries.
    room.Characters({Tamsel, Zorvo, Murko, Spider});

    Thing spider = room.Character(Spider);
    // Only PUSO_GATO_TUFKIN opens the throw; in any other case she makes her remark and keeps the
    // ghosts. The second countdown stops first, or it could run out during the throw.
    // PUSO_FANTASMAS is set when the spider's clip has ended, so a scepter used earlier still
    // finds one leg free and loses with reason 5.
    spider.WhenUsed("FANTASMAS") = {
        StopCountdown("2"), // at the tap itself
        Then(Decide({If(Has("PUSO_GATO_TUFKIN"), "CHAR_GSTOP_LANZA_FANTASMAS"), Else("COMENTA_NO")})),

        {"COMENTA_NO", Say("Buena idea, pero tres no sujetan ocho patas.")}, // and she goes on

        Pose(Her, "LanzaFantasmas").Wait(10),
        Then(Pose(Her, "LanzaFantasmas2").Wait(2)),
        Then(Play(Her, "LanzaFantasmas3")),
        Then(Lose("FANTASMAS")),
        And(Play(Spider, "ForcejeaFantasmas")),
        And(Pose(Her, "ParadaBruja1")),
        After("ARANA_CUARTO_ARANA_GPLAY_FORCEJEA_FANTASMAS", SetFlag("PUSO_FANTASMAS")),
        And(SetFlag("HINT_LANZO_FANTASMAS_ARANA")),
        And(StartCountdown("3")),
    };
    // The flags add up, so the fullest case is asked first: with the ghosts on her
    // PUSO_GATO_TUFKIN is set too, and asked first it would turn a victory into loss 5. Each
    // ADD_DESACTIVA_TIMER label is the StopCountdown that opens its branch, so that no catch
    // breaks into the scene. In the victory the thanks wait for both Murko's walk and the embrace,
    // and WalkAs(Zorvo, "") ends his running before he walks again.
    spider.WhenUsed("CETRO") = {
        AtOnce(),
        Then(EndBeside("PANEL")),
        And(Decide({
            If(Has("PUSO_FANTASMAS"), "ADD_DESACTIVA_TIMER_3"),
            If(Has("PUSO_GATO_TUFKIN"), "ADD_DESACTIVA_TIMER_2"),
            If(Has("PUSO_GATO"), "ADD_DESACTIVA_TIMER_1"),
            Else("DUMMY"),
        })),

        // nobody holds her
        Aim("DUMMY"),
        Then(Pose(Her, "LanzaCetro6").Wait(15)),
        And(Play(Spider, "ArrebataVarita1").Wait(15)),
        Then(Play(Spider, "DisparaVeyla1")),
        Then(Hide(Her)), // from here on she is seen in the spider's clip
        And(Play(Spider, "DisparaVeyla2")),
        And(Scold("2")),
        AfterBoth("ARANA_CUARTO_ARANA_GPLAY_DISPARA_VEYLA2", "PANEL_X_2", LoseBecause("2")),

        // only the cat does
        StopCountdown("1"),
        Then(Aim("DUMMY_2")),
        Then(Pose(Her, "LanzaCetro6")),
        And(Play(Spider, "ArrebataVarita2").Wait(15)),
        Then(Play(Spider, "DisparaGatoCara1")),
        Then(Hide(Her)),
        And(Play(Spider, "DisparaVeyla3").Wait(25)),
        And(Scold("3")),
        AfterBoth("ARANA_CUARTO_ARANA_GPLAY_DISPARA_VEYLA3", "PANEL_X_3", LoseBecause("3")),

        // Murko and Zorvo do, but one leg is free
        StopCountdown("2"),
        Then(Aim("DUMMY_3")),
        Then(Pose(Her, "LanzaCetro6")),
        And(Play(Spider, "ArrebataVarita3")),
        Then(Hide(Her)),
        And(Play(Spider, "ArrebataVarita4")),
        Then(Scold("5")),
        Then(LoseBecause("5")),

        // everybody does: she turns to stone
        StopCountdown("3"),
        Then({"DUMMY_4", Dummy()}),
        And(FreeExpression()),
        And(Expression("Amargo")),
        Then(Play(Her, "LanzaCetro1")),
        Then(Play(Spider, "GatoEscapa1")),
        Then(Play(Her, "LanzaCetro2")),
        And(Show(Murko)), // until now they were seen in the spider's clip
        And(Face(Murko, Right)),
        And(Show(Zorvo)),
        And(Face(Zorvo, Right)),
        And(PutAt(Murko, "mcGuiaInicioGato")),
        And(PutAt(Zorvo, "mcGuiaInicioZorvo")),
        And(SetFlag("HINT_DERROTO_ARANA")),
        And(Pose(Spider, "GatoEscapa2").Wait(20)),
        Then(Face(Zorvo, Left)),
        And(Face(Murko, Left)),
        And(Expression("Alegre")),
        And(Expression(Zorvo, "Feliz")),
        And(Pose(Spider, "MiranVeyla").Wait(15)),
        Then(Pose(Her, "ParadaBruja1")),
        And(Play(Spider, "AcercanVeyla")),
        And(WalkTo(Murko, "mcGuiaFinGato", Left).Wait(10)),
        And(WalkAs(Zorvo, "Corre")),
        And(WalkTo(Zorvo, "mcGuiaFinZorvo", Left)),
        And(HideHintButton()),
        And(Pose(Her, "AbreBrazos")),
        After("CAMINAR_ZORVO_FIN_ZORVO", Pose(Her, "Abraza")),
        And(Pose(Zorvo, "Abraza").Wait(15)),

        AfterBoth("CAMINAR_GATO_FIN_GATO", "ZORVO_CUARTO_ARANA_GSTOP_ABRAZA",
                  {"COMENTA_FINAL_1", Say(Zorvo, "¡Gracias por venir a buscarme! Esa tela pica, y la dueña no para de hablar.",
                                          Gladly("Feliz", 50, -50))}),
        Then({"COMENTA_FINAL_2", Say("Fue trabajo en equipo. Si nadie te buscaba, te buscábamos nosotros.",
                                     {.DeltaY = -20, .ClickSkips = false, .Expresion = "Alegre", .Nods = {Zorvo}})}),
        Then(Pose(Her, "SueltaAbrazo")),
        And(WalkAs(Zorvo, "")),
        And(Pose(Zorvo, "SueltaAbrazo").Wait(16)),
        Then(Face(Right)), // and he turns to the others
        And(WalkTo(Zorvo, "mcGuiaAgradece", Right)),
        Then({"COMENTA_FINAL_3",
              Say(Zorvo, "¡Gracias, fantasmas! Nunca me había alegrado tanto un susto.", Gladly("Feliz", -20, -40, Right))}),
        Then({"COMENTA_FINAL_4", Say(Zorvo, "¡Y gracias, Murko! En casa te espera tu atún favorito. Tres desayunos seguidos.",
                                     Gladly("Feliz", -20, -40, Left))}),
        Then({"ORIENTA_TUFKIN", Face(Zorvo, Left).Wait(8)}),
        Then({"COMENTA_FINAL_5",
              Say("Falta una cosa: que la bruja no vuelva nunca más.",
                  {.ClickSkips = false, .Expresion = "Normal", .Faces = {{Zorvo, "Normal"}}, .Nods = {Zorvo}})}),

        Then(WalkTo("mcGuiaFinVeyla", Right)),
        Then(Face(Zorvo, Right)),
        And(Face(Murko, Right)),
        And(Pose(Spider, "Voltean").Wait(15)),
        Then(Pose(Her, "RompeCetro").Wait(10)),
        Then({"CHAR_GPLAY_ROMPE_CETRO_2", Play(Her, "RompeCetro2").Wait(10)}),
        Then(Lose("CETRO")),
        And(ShowClip("mcCetroRoto")), // what fell out of her hands stays there
        And({"COMENTA_FINAL_6", Say("Listo. Sin su cetro, nada podrá despertarla. No volverá jamás.",
                                    {.DeltaY = -25, .ClickSkips = false, .Position = Left, .Faces = {{Zorvo, "Feliz"}}})}),
        Then({"COMENTA_FINAL_7",
              Say(Zorvo, "Y ya no hará daño a nadie. Lástima de suéter: solo le faltaba una manga.", Gladly("Feliz", -40, -60))}),
        Then({"COMENTA_FINAL_8",
              Say("Vamos a casa, Zorvo. Tu abuela está muy preocupada. Y la sopa se enfría.", {.DeltaX = 100,
                                                                                               .DeltaY = -60,
                                                                                               .ClickSkips = false,
                                                                                               .AdjustPanelPosition = true,
                                                                                               .Expresion = "Alegre",
                                                                                               .Nods = {Zorvo}})}),
        Then(WalkTo(Murko, "mcInicioVeyla", Left)), // he knows the way to breakfast
        And(WalkTo(Zorvo, "mcGuiaInicioVeyla", Left)),
        And(WalkTo("mcGuiaVuelta", Left)),
        Then({"DELAY_FINAL", Afterwards("CUARTO_ABUELA", "FINAL")}),
    };
    // The wrong first move. With PUSO_GATO set the ghosts are refused, the scepter leads to loss 3
    // and the countdown to loss 4, so the cat is only had back through GAME_OVER. The flag comes
    // before the throw, for PIERDE to see it; the five seconds start after it, when she is already
    // struggling.
    spider.WhenUsed("GATO_INV") = {
        EndBeside("PANEL"),
        Then(Dummy()),
        Then(SetFlag("PUSO_GATO")),
        And(Pose(Her, "LanzaGato1").Wait(15)),
        Then(Pose(Her, "LanzaGato2").Wait(2)),
        Then(Play(Her, "LanzaGato3")),
        And(Lose("GATO_INV")),
        And(Play(Spider, "LanzaGato")),
        After("CHAR_GPLAY_LANZA_GATO3", Pose(Her, "ParadaBruja1")),
        After("ARANA_CUARTO_ARANA_GPLAY_LANZA_GATO", Pose(Spider, "ForcejeaGato1")),
        And(LockInput({.WalkBlocked = true})),
        After("ARANA_CUARTO_ARANA_GSTOP_FORCEJEA_GATO1", StartCountdown("1")),
    };

    // The right first move. Decide has no Else, so without ENTRO_ARANA nothing is thrown and the
    // cat stays with her. The drawings change hands one at a time: the web returns as "Rota" when
    // his clip has torn it, the spider's clip takes over the cat and then Zorvo, and only then is
    // TUFKIN hidden and the second countdown started.
    room.Scenery("TUFKIN").WhenUsed("GATO_INV") = {
        EndBeside("PANEL"),
        Then(Decide({If(Has("ENTRO_ARANA"), "DUMMY")})),

        {"DUMMY", Dummy()},
        Then(SetFlag("PUSO_GATO_TUFKIN")),
        And(SetFlag("HINT_PUSO_GATO_TUFKIN")),
        And(Pose(Her, "LanzaGato1").Wait(10)),
        Then(Pose(Her, "LanzaGato2").Wait(2)),
        Then(Lose("GATO_INV")),
        And(Play(Her, "LanzaGato3")),
        And(Play("TUFKIN", "LanzaGato")),
        After("CHAR_GPLAY_LANZA_GATO3", Pose(Her, "ParadaBruja1")),
        After("TUFKIN_GPLAY_LANZA_GATO", Play("TUFKIN", "Rasga2")),
        And(Hide("TELARANA_FONDO")), // it is torn in his clip
        After("TUFKIN_GPLAY_RASGA2", Show("TELARANA_FONDO")),
        And(Pose("TELARANA_FONDO", "Rota")),
        And(Play("TUFKIN", "SaltaGato")),
        Then(Pose(Spider, "ForcejeaGato2")),
        And(Play("TUFKIN", "GatoAtrapa")),
        Then(Pose(Spider, "ForcejeaZorvo")),
        And(Hide("TUFKIN")),
        And(StartCountdown("2")),
    };

    // None of these seven answers to anything; the steps above show, hide or pose them by name.
    room.Scenery("GATO_PISO");
    room.Scenery("FANTASMA_PISO1");
    room.Scenery("ZORVO_PISO");
    room.Scenery("FANTASMA_PISO3");
    room.Scenery("FANTASMA_PISO2");
    room.Scenery("TELARANA_FONDO");
    room.Scenery("MORDAZA_ESC");
    room.Carried("CETRO", "");
    room.Carried("FANTASMAS", "Los ojos de los fantasmas");

    // GAME_OVER hides the same six again, so that another try looks like the first. Whatever is
    // added here belongs in that list too.
    room.HideAtFirst({"GATO_PISO", "FANTASMA_PISO1", "ZORVO_PISO", "FANTASMA_PISO2", "FANTASMA_PISO3", "MORDAZA_ESC"});
    room.SortRule("TELARANA_FONDO", {"MORDAZA_ESC", "TUFKIN", "TELARANA_FONDO"});
}
