/*
 * Checks the kit in which rooms are written: a test tells stories with steps such as Then, And and
 * After, and compares the listing of the tasks they became with the expected text. The first test
 * tells faulty stories and reads the report from the error stream. The others pin the names that
 * steps get, what each waits for, and the items that a room is made of. BuildError tells whether a
 * mistake was found.
 */
#include "model/Engine.h"
#include "model/SmallHouse.h"
#include "rooms/Listing.h"
#include "rooms/Room.h"

// The loader stops after a room with a mistake, and the report has to lead to the line.
TEST_F(SmallHouse, MistakesInRoomsNameTheStep)
{
    struct Case
    {
        // A plain function pointer is enough, since the lambdas below capture nothing.
        void (*tell)(Room &room);
        std::string report;
    };
    const Case cases[] = {
        {[](Room &room) {
             // The report names the step that asks for BAJA, under the name it gets from what it
             // does.
             room.Sequence("VUELA") = {Dummy(), After("BAJA", Face(Left))};
         },
         "ORIENTA_LEFT: no step is called BAJA"},
        {[](Room &room) { room.Sequence("VUELA") = {Decide({If(Has("ALAS"), "SUBE")})}; }, "DECIDE_ALAS: no step is called SUBE"},
        {[](Room &room) { room.Sequence("VUELA") = {Then(Dummy())}; }, "DUMMY: there is no step above it"},
        {[](Room &room) {
             // And would put the turn beside AtOnce instead of behind it. The report names
             // LUNCHER, the step above.
             room.Sequence("VUELA") = {AtOnce(), And(Face(Left))};
         },
         "LUNCHER: what follows it comes with Then"},
        {[](Room &room) {
             // Two steps with the same given name are a mistake once something has to follow that
             // name. Names that the kit makes up get a number instead, as OCULTA_NUBE_2 below.
             room.Sequence("VUELA") = {{"SUBE", Dummy()}, Then({"SUBE", Dummy()}), Then(Face(Right))};
         },
         "ORIENTA_RIGHT: several steps are called SUBE"},
        {[](Room &room) {
             // The first step of a story begins by itself; a later one needs Then, And, After or a
             // name that somebody calls.
             room.Sequence("VUELA") = {Face(Left), Face(Right)};
         },
         "ORIENTA_RIGHT: it never begins: nobody calls it, and neither Then nor And stands before it"},
        {[](Room &room) {
             // And joins the dummy to SUBE, so the name now covers two steps, and After can't tell
             // which of them to wait for.
             room.Sequence("VUELA") = {
                 Decide({If(Has("ALAS"), "SUBE")}), {"SUBE", Face(Left)}, And(Dummy()), After("SUBE", Face(Right))};
         },
         "ORIENTA_RIGHT: SUBE stands for several steps: after which of them?"},
        {[](Room &room) {
             // Even a decision that leads to Nothing can't be followed by Then: what comes next is
             // up to the steps it names.
             room.Sequence("VUELA") = {Decide({If(Has("ALAS"), Nothing)}), Then(Face(Right))};
         },
         "ORIENTA_RIGHT: DECIDE_ALAS goes on in the steps that it calls"},
        {[](Room &room) {
             // Then waits for the last of the steps that run together. The turn is over at once,
             // so the story would go on while the text is still to be read.
             room.Sequence("VUELA") = {Say("¡Arriba!"), And(Face(Left)), Then(Face(Right))};
         },
         "ORIENTA_RIGHT: it would not wait for PANEL, only for ORIENTA_LEFT: write After, or put the longest one last"},
        {[](Room &room) {
             // Told twice under one name. The loop below has to clear the stories between the
             // cases for this very reason, since most of them tell VUELA.
             room.Sequence("VUELA") = {Dummy()};
             room.Sequence("VUELA") = {Dummy()};
         },
         "there are two stories for this"},
        {[](Room &room) { room.Add("NUBE"); }, "NUBE: the room has no clip of that name"},
        {[](Room &room) { room.HideAtFirst({"mcNube"}); }, "there is no clip mcNube to hide"},
        {[](Room &room) { room.SortRule("NUBE", {"NUBE"}); }, "RULE_NUBE: the room has no NUBE"},
        {[](Room &) { Room("CUARTO_LUNA"); }, "there is no room CUARTO_LUNA"},
    };
    // Shared by the cases. The last one makes a room of its own, yet its report too has to begin
    // with CUARTO_JARDIN.
    Room room("CUARTO_JARDIN");
    room.Characters({});
    for (const Case &one : cases) {
        // Reset for each case, or the flag of an earlier mistake would hide that a later one goes
        // unnoticed.
        Engine::BuildError = false;
        Engine::FindItemByID("DELAY_CUARTO_JARDIN")->Friends.clear();
        testing::internal::CaptureStderr();
        one.tell(room);
        std::string said = testing::internal::GetCapturedStderr();
        // The middle is left open: between the room and the mistake the report may also name the
        // story.
        EXPECT_TRUE(said.starts_with("CUARTO_JARDIN: ") && said.ends_with(one.report + "\n")) << said;
        EXPECT_TRUE(Engine::BuildError) << one.report;
    }
}

// Where steps begin, and what they are called when nobody names them.
TEST_F(SmallHouse, StepsFollowOneAnother)
{
    Room room("CUARTO_JARDIN");
    room.Characters({});
    // And takes over the condition of the step above it. So the first Hide waits for DUMMY like
    // the Play before it, and Afterwards waits for either of two steps like the Pose before it.
    room.Sequence("VUELA") = {
        Dummy(),
        Then(Play(Her, "SubeAla2")),
        And(Hide("NUBE").Wait(5)),
        After("CHAR_GPLAY_SUBE_ALA2", {"CAE", Dummy()}),
        AfterBoth("CHAR_GPLAY_SUBE_ALA2", "CAE", Hide("NUBE")),
        AfterEither("CHAR_GPLAY_SUBE_ALA2", "CAE", Pose("NUBE", "con sol")),
        And(Afterwards("CUARTO_SALA", "LLUEVE")),
    };
    // Names come from the deed and the label: SubeAla2 becomes SUBE_ALA2, and "con sol" keeps its
    // space. The second Hide of NUBE gets _2, Wait(5) turns into FramesAtEnd 5, and LLUEVE is
    // listed under the full name of the other room's story.
    EXPECT_EQ(Listing::Ways(*Engine::FindItemByID("DELAY_CUARTO_JARDIN")), R"(
  DELAY_CUARTO_JARDIN_VUELA
    DUMMY: DUMMY, START
    CHAR_GPLAY_SUBE_ALA2: ITEM GOTOANDPLAY, after DUMMY; ItemName CURRENT_CHARACTER; FrameLabel SubeAla2; SyncMode SYNC
    OCULTA_NUBE: ITEM VISIBLE "false", after DUMMY; ItemName NUBE; FramesAtEnd 5
    CAE: DUMMY, after CHAR_GPLAY_SUBE_ALA2
    OCULTA_NUBE_2: ITEM VISIBLE "false", after CHAR_GPLAY_SUBE_ALA2 and CAE; ItemName NUBE
    NUBE_GSTOP_CON SOL: ITEM GOTOANDSTOP, after CHAR_GPLAY_SUBE_ALA2 or CAE; ItemName NUBE; FrameLabel con sol
    DELAY_LLUEVE: DELAY "0", after CHAR_GPLAY_SUBE_ALA2 or CAE; ItemName DELAY_CUARTO_SALA; FriendToLunch DELAY_CUARTO_SALA_LLUEVE)");
    EXPECT_FALSE(Engine::BuildError);
}

// What begins a story together, or is called together, follows a step that has the name in front. Short names are this room's.
TEST_F(SmallHouse, StepsBeginTogether)
{
    Room room("CUARTO_JARDIN");
    // A name that already begins with DELAY_ is kept as it is, while VUELA above became
    // DELAY_CUARTO_JARDIN_VUELA.
    room.Sequence("DELAY_ATRAPA") = {
        Show("FLECHA_ABAJO2"),
        And(Face(Mother, Left)),
        Then(Decide({If(Has("ALAS") && HasNot("MIEDO"), "VUELA")})),

        {"VUELA", Hide("FLECHA_ABAJO_D_JARDIN")},
        And(StopCountdown("NUBE")),
        And(EndBeside("LLUEVE")),
    };
    // Two steps can't both be the start, so a DUMMY goes in front and they follow it; in the same
    // way VUELA becomes a DUMMY with three steps behind it. The decision waits for the turn alone,
    // the last of its pair. FLECHA_ABAJO2 gets the room's name added, FLECHA_ABAJO_D_JARDIN and
    // NUBE don't.
    EXPECT_EQ(Listing::Ways(*Engine::FindItemByID("DELAY_CUARTO_JARDIN")), R"(
  DELAY_ATRAPA
    DUMMY: DUMMY, START
    MUESTRA_FLECHA_ABAJO2_CUARTO_JARDIN: ITEM VISIBLE "true", after DUMMY; ItemName FLECHA_ABAJO2_CUARTO_JARDIN
    ORIENTA_MAMA_CUARTO_JARDIN: POSITION "LEFT", after DUMMY; ItemName MAMA_CUARTO_JARDIN
    DECIDE_ALAS: CONDITIONAL, after ORIENTA_MAMA_CUARTO_JARDIN; HAVE@ALAS;DONTHAVE@MIEDO -> VUELA; ELSE -> NADA
    VUELA: DUMMY
    OCULTA_FLECHA_ABAJO_D_JARDIN: ITEM VISIBLE "false", after VUELA; ItemName FLECHA_ABAJO_D_JARDIN
    ADD_DESACTIVA_TIMER_NUBE: ACTION ADD "DESACTIVA_TIMER_NUBE", after VUELA
    FREE_FLOW_END_LLUEVE: FREE_FLOW END, after VUELA; ItemName DELAY_CUARTO_JARDIN; FriendToLunch DELAY_CUARTO_JARDIN_LLUEVE)");
    EXPECT_FALSE(Engine::BuildError);
}

// Patterns are parts of stories like any other line.
TEST_F(SmallHouse, PatternsJoinTheirStories)
{
    Room room("CUARTO_JARDIN");
    // The decision stands inside LoseGame and calls DEVUELVE, which stands outside: names hold for
    // the whole story, not for one pattern.
    room.Sequence("PIERDE") = {
        Play("BRUJA", "Ataca").Wait(30),
        Then(LoseGame("Bruja",
                      {Pose("BRUJA", "Normal"), GoTo("CUARTO_SALA", Front), Decide({If(Has("DEJO_LIANA"), "DEVUELVE")})})),
        {"DEVUELVE", PickUp("LIANA", Left, "EstiraManoPerfil", "Una liana", SetFlag("TIENE_LIANA"))},
    };
    // LoseGame becomes a DUMMY, the screen and the given steps beside it, and the music waits for
    // the screen. The name DEVUELVE goes to the first step of PickUp, the walk; the rest get names
    // of their own, and the flag is set together with the gain.
    EXPECT_EQ(Listing::Ways(*Engine::FindItemByID("DELAY_CUARTO_JARDIN")), R"(
  DELAY_CUARTO_JARDIN_PIERDE
    BRUJA_GPLAY_ATACA: ITEM GOTOANDPLAY, START; ItemName BRUJA; FrameLabel Ataca; SyncMode SYNC; FramesAtEnd 30
    REINICIA_JUEGO: DUMMY, after BRUJA_GPLAY_ATACA
    SCREEN_PERDISTE: SCREEN, after REINICIA_JUEGO; MovieName mcPerdiste; FrameLabel Bruja
    BRUJA_GSTOP_NORMAL: ITEM GOTOANDSTOP, after REINICIA_JUEGO; ItemName BRUJA; FrameLabel Normal
    A_CUARTO_SALA: SCENE CHANGE "CUARTO_SALA", after REINICIA_JUEGO; Position FRONT
    DECIDE_DEJO_LIANA: CONDITIONAL, after REINICIA_JUEGO; HAVE@DEJO_LIANA -> DEVUELVE; ELSE -> NADA
    REACTIVA_SONIDO: SCENE RESUME_MUSIC, after SCREEN_PERDISTE
    DEVUELVE: WALK TARGET; Position LEFT
    ESTIRA_PERFIL: ITEM GOTOANDSTOP, after DEVUELVE; ItemName CURRENT_CHARACTER; FrameLabel EstiraManoPerfil; FramesAtEnd 10
    GANA_LIANA: INVENTORY ITEM "ADD", after ESTIRA_PERFIL; ItemName LIANA
    CAMBIA_INFO: ITEM INFO "Una liana", after ESTIRA_PERFIL; ItemName LIANA
    ADD_TIENE_LIANA: ACTION ADD "TIENE_LIANA", after ESTIRA_PERFIL
    CHAR_LEFT: POSITION "LEFT", after ESTIRA_PERFIL)");
    EXPECT_FALSE(Engine::BuildError);
}

// Saved games count on these names, and stories on this order.
TEST_F(SmallHouse, RoomsAreMadeOfOrdinaryThings)
{
    // Both settings have to turn up in the first line of the listing.
    Room room("CUARTO_SALA", {.WalkStep = 60, .SortByRules = true});
    room.Sequence("LLUEVE") = {Dummy()};
    // The name SECAR makes three actions, to start, stop and pause it. StopCountdown in the story
    // above adds the one with DESACTIVA_TIMER_.
    room.Countdown("SECAR", 3, "LLUEVE");
    // Launches LLUEVE on a hit with the clip mcCharco. Its actions take the whole name, without
    // TIMER_.
    room.Watch("PISA_CHARCO", "mcCharco", "LLUEVE");
    room.Characters({Tamsel, Murko});
    // The thing is returned so that more ways can be told for it. Its tap is told already: walk
    // there, bend down, gain it, change the text and turn.
    Thing stone = room.PickUp("PIEDRA", Back, "AgachaEspalda", "Una piedra");
    // The menu calls MIRA and TOCA by name, and so they need neither Then nor And.
    stone.WhenUsed("RAMA") = {Menu({.Eye = "MIRA", .Hand = "TOCA"}), {"MIRA", Dummy()}, {"TOCA", Dummy()}};
    // Becomes the way INVENTORYCUARTOSALA, whose first step begins with START_INV instead of
    // START.
    stone.WhenTappedInBar() = {Dummy()};
    // The first direction is how she stands at the arrow before she leaves, the last how she
    // stands in the garden when she arrives beside the target.
    room.Exit("FLECHA_DERECHA", Right, "CUARTO_JARDIN", "mcFlechaIzquierda.mcTarget", Front);
    // Comes after PickUp and Exit, since a rule for a thing that the room doesn't have is a
    // mistake. The short FLECHA_DERECHA is listed with the room's name.
    room.SortRule("PIEDRA", {"PIEDRA", "FLECHA_DERECHA"});
    // The order of the items counts here as well as their text. STARTGAME gets a DUMMY though no
    // story was told for it, and the characters have a mouse way without steps.
    EXPECT_EQ(Listing::Contents(*sala), R"(CUARTO_SALA mcCuartoSala ; WalkStep 60; SortByRules true
ANY A
MOUSE_CUARTO_SALA M
INV_CUARTO_SALA I
STARTGAME_CUARTO_SALA S
  STARTGAME
    DUMMY: DUMMY, START
DELAY_CUARTO_SALA D
  DELAY_CUARTO_SALA_LLUEVE
    DUMMY: DUMMY, START
  TIMER_SECAR
    TIMER_TASK: CHECK_EVENT TIMER; FriendToLunch DELAY_CUARTO_SALA_LLUEVE; EnableAction ACTIVA_TIMER_SECAR; DisableAction DESACTIVA_TIMER_SECAR; PauseAction PAUSA_TIMER_SECAR; TimerSeconds 3
  PISA_CHARCO
    CHECK_TASK: CHECK_EVENT HIT_CHAR; FriendToLunch DELAY_CUARTO_SALA_LLUEVE; EnableAction ACTIVA_PISA_CHARCO; DisableAction DESACTIVA_PISA_CHARCO; HitMovieName mcCharco
INVENTORYCUARTOSALA I
MOUSECUARTOSALA M
TERRENOCUARTOSALA T mcWalkRange
  MOUSECUARTOSALA
    CAMINAR: WALK MOUSE, START
TAMSEL_CUARTO_SALA W mcTamsel
  MOUSECUARTOSALA
GATO_CUARTO_SALA W mcGato
  MOUSECUARTOSALA
PIEDRA W mcPiedra
  MOUSECUARTOSALA
    CAMINAR: WALK TARGET, START; Position BACK
    AGACHA_ESPALDA: ITEM GOTOANDSTOP, after CAMINAR; ItemName CURRENT_CHARACTER; FrameLabel AgachaEspalda; FramesAtEnd 10
    GANA_PIEDRA: INVENTORY ITEM "ADD", after AGACHA_ESPALDA; ItemName PIEDRA
    CAMBIA_INFO: ITEM INFO "Una piedra", after AGACHA_ESPALDA; ItemName PIEDRA
    CHAR_BACK: POSITION "BACK", after AGACHA_ESPALDA
  RAMA
    MENU_SCENE: MENUSCENE, START; MenuEyeTask MIRA; MenuHandTask TOCA
    MIRA: DUMMY
    TOCA: DUMMY
  INVENTORYCUARTOSALA
    DUMMY: DUMMY, START_INV
FLECHA_DERECHA_CUARTO_SALA W mcFlechaDerecha, AlwaysWalkable
  MOUSECUARTOSALA
    CAMINAR: WALK TARGET, START; Position RIGHT
    A_CUARTO_JARDIN: SCENE CHANGE "CUARTO_JARDIN", after CAMINAR; MovieName mcFlechaIzquierda.mcTarget; Position FRONT
RULE_PIEDRA: PIEDRA FLECHA_DERECHA_CUARTO_SALA)");
    EXPECT_FALSE(Engine::BuildError);
}
