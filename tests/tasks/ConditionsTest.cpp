/*
 * Asks each condition keyword the same question twice: in a bare room, where what it asks about is
 * mostly missing, and again after FurnishRoom has put it all there. Ask turns the outcome into one
 * letter, which keeps "does not hold" apart from "stops the engine". The two passes share one task
 * and the engine's global state, so their order is fixed and Ask has to undo what a stop leaves
 * behind. Two smaller tests cover how values are compared and what happens when no branch holds.
 */
#include "tasks/Conditions.h"
#include "interaction/Combination.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/TestStage.h"
#include "save/SaveState.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <set>

namespace {
// A bare room, and one with a girl in front of a box, who holds a key.
struct ConditionsTest : testing::Test
{
    // The positions carry the expected answers: the girl stands 10 to the right of the box and 15
    // below it, and the box's picture has its last label at frame 5.
    TestStage stage{"", R"svg(
        <g data-name="mcVacio"><rect width="800" height="500"/></g>
        <g data-name="mcSala">
          <rect width="799" height="500"/>
          <g data-name="mcWalkRange"><rect y="300" width="800" height="200"/></g>
          <g data-name="mcCaja" transform="translate(300 400)">
            <g data-name="mcGraph" data-labels="Normal:2; Abierta:5"><rect x="-50" y="-50" width="100" height="100"/></g>
            <g data-name="mcTarget"><rect width="2" height="2"/></g>
          </g>
          <g data-name="mcLlave"><g data-name="mcGraph"><rect width="10" height="10"/></g></g>
          <g data-name="mcNina" transform="translate(310 415)">
            <g data-name="mcBlock"><rect x="-10" width="20" height="5"/></g><g data-name="mcGraph"><rect x="-10" y="-90" width="20" height="90"/></g>
          </g>
          <text data-name="txtNota" data-box="10 10 100 20">1234</text>
        </g>)svg"};
    Task *task = nullptr;

    ConditionsTest()
    {
        Engine::MakePlaceholders();
        task = Engine::DummyFriend->AddTask("DECIDE", "CONDITIONAL", "", "", "");
        Engine::AddScene("CUARTO_VACIO", &At("mcVacio"), "");
    }

    void FurnishRoom()
    {
        // Taken first, while the empty room is still the current one; PREVIOUS_SCENE@CUARTO_VACIO
        // depends on it.
        Engine::PrevScene = Engine::curScene;
        Scene &room = *Engine::AddScene("CUARTO_SALA", &At("mcSala"), "");
        room.SceneFamilyVar = "SALAS";
        Item &box = *Engine::AddItem("mcCaja", "CAJA", 'W'), &key = *Engine::AddItem("mcLlave", "LLAVE", 'W');
        Item &girl = *Engine::AddItem("mcNina", "NINA", 'W');
        room.InitWalkGrid();
        room.WalkGrid.Apply({1, -1});
        room.CurCharacterItem = &girl;
        room.Personaje = girl.mc;
        girl.mc->Set("LastOrientation", "LEFT");
        girl.MovieCharacter->CurrentScene = &room;
        girl.MovieCharacter->swWalking = true;
        key.InInventory = key.Frozen = true;
        key.Owner = "mcNina";
        box.Graph()->GoToAndStop(5);

        Friend &flow = *box.AddFriend("ABRIR");
        Engine::curFlowFriend = Engine::SavedFlowFriend = &flow;
        Engine::FreeFlows = {&flow};
        task->ParentFriend->TargetItem = Inventario::RealTargetItem = &box;
        task->ParentFriend->DragItem = Inventario::ItemDragged = &key;

        Engine::AddSceneGroup("SALAS", "CUARTO_SALA", "mcNina", true);
        Engine::FindSceneGroup("SALAS")->CurrentScene = "CUARTO_SALA";
        key.JoinFamily("HOJAS");
        box.JoinFamily("CAJAS");
        // Only the key counts as collected. The box belongs to CAJAS but is not in this list, so
        // HAVE_FAMILY@CAJAS stays 'n' even in the furnished room.
        ItemFamily::Collected = {&key};
        Engine::AddAction("ENTRO");
        Engine::SetVar("PUNTOS", "9");
        Engine::SetVar("NOMBRE", "Ana");
        Engine::TimerRunning = Engine::Rules.MenuSceneBlocked = Engine::MouseStateCharacterMode = true;
        // The point 280, 380 lies on the box, whose picture covers 250 to 350 across and 350 to
        // 450 down. The row with UseMousePoint asks about another point and gets the opposite
        // answer.
        Engine::ReleaseXMouse = 280;
        Engine::ReleaseYMouse = 380;
        Engine::StartRelease = "1.0.7";
        Main::Language = "English";
        Main::TestVersion = true;
        // Both are cleared so that the touch and mobile conditions, which hold in the first pass,
        // give 'n' in the second.
        Engine::swTouchInterface = Main::IsAppBuild = false;
    }

    // 'y', 'n', or '!' when the engine stops.
    char Ask(TaskCondition branch)
    {
        // The menu block is remembered before Holds runs, because a stop of the engine changes the
        // blocks. After a stop they are all lifted and this one is put back, or the later
        // MOUSE_IS_BLOCKED and MENUSCENE_STATE rows would see the stop instead of the room.
        bool blocked = Engine::Rules.MenuSceneBlocked, holds = Conditions::Holds(*task, branch);
        // Reads GameOver and clears it in one go, so that one stopped question does not mark the
        // next one too.
        if (!std::exchange(Engine::GameOver, false))
            return holds ? 'y' : 'n';
        Engine::SetAllMouseBlocks(false);
        Engine::Rules.MenuSceneBlocked = blocked;
        return '!';
    }
};
}

TEST_F(ConditionsTest, KnowEveryKeyword)
{
    // Where what they ask about is missing, and where all of it is there.
    const struct
    {
        // MATCHXY takes its clips from the branch by full stage path, so it can answer 'y' before
        // the room is furnished. With a DeltaY of 14 the 15 between box and girl is too much, and
        // without a second path it does not hold.
        TaskCondition branch;
        // The joined rows show that clauses are read from left to right and stop at the first that
        // fails: "HAVE@ENTRO;" is 'n' while the flag is missing, and reaches the empty clause,
        // which stops the engine, only once it is there. An empty clause at the front holds at
        // once, whatever follows.
        char missing, there;
    } cases[] = {
        {{"HAVE@entro"}, 'n', 'y'},
        {{"DONTHAVE@ENTRO"}, 'y', 'n'},
        {{"HAVE_FAMILY@HOJAS"}, 'n', 'y'},
        {{"DONTHAVE_FAMILY@HOJAS"}, 'y', 'n'},
        {{"HAVE_FAMILY@CAJAS"}, 'n', 'n'},

        {{"DYNVAR@PUNTOS>=9"}, 'n', 'y'},
        {{"DYNVAR@<PUNTOS>>=10"}, 'n', 'n'},
        {{"DYNVAR@NOMBRE!=Ana"}, 'y', 'n'},
        {{"DYNVAR@CLAVE_INGRESADA=Main.Root.mcCaja.clave"}, '!', '!'},
        {{"DYNVAR@PUNTOS"}, '!', '!'},
        {{"DYNVAR_LEN@NOMBRE<4"}, 'n', 'y'},
        {{"DYNVAR_IS@puntos=9"}, 'n', 'y'},
        {{"DYNVAR_ISNOT@PUNTOS=9"}, 'y', 'n'},
        {{"DYNVAR_DEF@PUNTOS"}, 'n', 'y'},
        {{"DYNVAR_NODEF@PUNTOS"}, 'y', 'n'},
        {{"DYNTEXT@txtNota=1234"}, 'n', 'y'},
        {{"DYNTEXT_LEN@txtNota==4"}, 'n', 'y'},
        {{"GRAPH_FRAME_NUMBER@CAJA>4"}, '!', 'y'},
        {{"GRAPH_TOTAL_FRAMES@CAJA=5"}, '!', 'y'},
        {{"MOVIE_FRAME_NUMBER@mcCaja.mcGraph=5"}, '!', 'y'},
        {{"MOVIE_TOTAL_FRAMES@mcCaja.mcGraph<5"}, '!', 'n'},

        {{"FREE_FLOW_RUNNING"}, 'n', 'y'},
        {{"CURDELAY_IS@ABRIR"}, 'n', 'y'},
        {{"CANCELED_DELAY_IS@ABRIR"}, 'n', 'y'},
        {{"TIMER_RUNNING"}, 'n', 'y'},
        {{"MOUSE_IS_BLOCKED"}, 'n', 'y'},
        {{"MOUSE_STATE_GLOBAL"}, 'y', 'n'},
        {{"MOUSE_STATE_CHARACTER"}, 'n', 'y'},
        {{"MENUSCENE_STATE@ENABLED"}, 'y', 'n'},
        {{"MENUSCENE_STATE@DISABLED"}, 'n', 'y'},
        {{"MENUSCENE_STATE@OTRO"}, 'y', 'y'},

        {{"IN_SCENE@cuarto_sala"}, 'n', 'y'},
        {{"NOT_IN_SCENE@CUARTO_SALA"}, 'y', 'n'},
        {{"PREVIOUS_SCENE@CUARTO_VACIO"}, 'n', 'y'},
        {{"IN_SCENE_FAMILY@SALAS"}, 'n', 'y'},
        {{"NOT_IN_SCENE_FAMILY@SALAS"}, 'y', 'n'},
        {{"FAMILY_CURRENT_SCENE_CALL_INTRO@SALAS"}, 'n', 'y'},
        {{"CHARACTER_IN_CURSCENE@mcNina"}, 'n', 'y'},
        {{"CHARACTER_NOTIN_CURSCENE@mcNina"}, 'n', 'n'},
        {{"CURCHAR_IS@mcNina"}, 'n', 'y'},
        {{"CURCHAR_ISNOT@mcNina"}, 'n', 'n'},
        {{"CURCHAR_ISNOT@mcOtra"}, 'n', 'y'},
        {{"CURCHAR_IS_VISIBLE"}, 'n', 'y'},
        {{"CURCHAR_IS_NOT_VISIBLE"}, 'n', 'n'},
        {{"CURCHAR_HAS_ITEM@LLAVE"}, 'n', 'y'},
        {{"CHAR_IS_WALKING@mcNina"}, 'n', 'y'},
        {{"CHAR_ORIENTATION@mcNina=LEFT"}, '!', 'y'},
        {{"CHAR_POSITION@mcNina=RIGHT"}, '!', 'n'},

        {{"ITEM_IN_INVENTORY@LLAVE"}, 'n', 'y'},
        {{"IS_FROZEN@LLAVE"}, 'n', 'y'},
        {{"ORIENTATION_DESIGN@CAJA"}, 'n', 'y'},
        {{"NOT_ORIENTATION_DESIGN@CAJA"}, 'n', 'n'},
        {{"TARGET_ITEM@CAJA"}, 'n', 'y'},
        {{"DRAGGED_ITEM@LLAVE"}, 'n', 'y'},
        {{"REAL_TARGET_ITEM@CAJA"}, 'n', 'y'},
        {{"INVENTORY_SELECTED_ITEM@LLAVE"}, 'n', 'y'},
        {{"TARGETITEM_IS_WALKABLE@CAJA"}, 'n', 'y'},
        {{"TARGETITEM_ISNOT_WALKABLE@CAJA"}, 'n', 'n'},

        {{"MOVIE_IS_VISIBLE@mcCaja"}, 'n', 'y'},
        {{"MOVIE_ISNOT_VISIBLE@mcCaja"}, 'n', 'n'},
        {{"MOVIE_IS_WALKABLE@mcCaja"}, 'n', 'y'},
        {{"MOVIE_ISNOT_WALKABLE@mcLlave"}, 'n', 'y'},
        {{"MOUSE_OVER_MOVIE@mcCaja"}, 'n', 'y'},
        {{"MOUSE_NOT_OVER_MOVIE@mcCaja"}, 'n', 'n'},
        {{.Condition = "MOUSE_NOT_OVER_MOVIE@mcCaja", .UseMousePoint = true}, 'n', 'y'},
        {{"HIT_CHAR@mcCaja"}, '!', 'y'},
        {{"DONTHIT_CHAR@mcLlave"}, '!', 'y'},
        {{.Condition = "MATCHXY", .MoviePath1 = "mcSala.mcCaja", .MoviePath2 = "mcSala.mcNina"}, 'y', 'y'},
        {{.Condition = "MATCHXY", .MoviePath1 = "mcSala.mcCaja", .MoviePath2 = "mcSala.mcNina", .DeltaY = 14}, 'n', 'n'},
        {{.Condition = "MATCHXY", .MoviePath1 = "mcSala.mcCaja"}, 'n', 'n'},
        {{"MATCHXY_CHAR@mcCaja"}, 'n', 'y'},
        {{.Condition = "DEPTH_ITEM_GREATER_THAN_CHAR", .ItemName = "CAJA"}, 'n', 'n'},
        {{.Condition = "DEPTH_ITEM_LESS_THAN_CHAR", .ItemName = "CAJA"}, 'n', 'y'},

        {{"LANGUAGE_IS@ENGLISH"}, 'n', 'y'},
        {{"HAVE_TOUCH_SCREEN"}, 'y', 'n'},
        {{"HAVE_MOBILE_DEVICE"}, 'y', 'n'},
        {{"HAVE_SOUND_ENABLED"}, 'n', 'n'},
        {{"TEST_VERSION"}, 'n', 'y'},
        {{"FIRST_SAVED_VERSION_NUMBER_GREATER_THAN@1008"}, 'y', 'n'},
        {{"FIRST_SAVED_VERSION_NUMBER_LESS_THAN@1008"}, 'n', 'y'},

        // --- how clauses are joined
        {{"HAVE@ENTRO;IN_SCENE@CUARTO_SALA"}, 'n', 'y'},
        {{"HAVE@ENTRO;IN_SCENE@CUARTO_VACIO"}, 'n', 'n'},
        {{"HAVE@ENTRO;ELSE"}, 'n', 'y'},
        {{"HAVE@ENTRO;"}, 'n', '!'},
        {{";HAVE@NADA"}, 'y', 'y'},
        {{"ENTRO"}, '!', '!'},
    };
    std::set<std::string> keywords;
    for (const auto &each : cases) {
        const std::string &text = each.branch.Condition.Text();
        // Rows with joined clauses, and the one without a keyword, are left out of the count. The
        // rest give the part before '@', and the set merges repeats, such as the three
        // MENUSCENE_STATE rows. A row with a new keyword has to raise the number below.
        if (text.find(';') == text.npos && text != "ENTRO")
            keywords.insert(text.substr(0, text.find('@')));
        EXPECT_EQ(Ask(each.branch), each.missing) << text << ", with nothing there";
    }
    EXPECT_EQ(keywords.size(), 69u);
    // Nothing takes the furniture away again, so the pass with everything missing has to come
    // first.
    FurnishRoom();
    for (const auto &each : cases)
        EXPECT_EQ(Ask(each.branch), each.there) << each.branch.Condition.Text();
}

TEST_F(ConditionsTest, CompareNumbersAsNumbersAndTextsAsTexts)
{
    const struct
    {
        // Two numbers are compared by value: "5" equals "5.0", blanks around " 7 " do not matter,
        // an empty text counts as 0, and "10" is above "9", which it would not be as text. Two
        // words compare as text, with case. A word against a number is merely unequal: neither >
        // nor <= holds between "ab" and "5".
        const char *left, *comparison, *right;
        bool holds;
    } cases[] = {
        {"5", "=", "5.0", true},  {"", "==", "0", true},  {" 7 ", "<", "10", true}, {"10", ">", "9", true},
        {"ab", "=", "AB", false}, {"ab", "<", "b", true}, {"ab", "!=", "5", true},  {"ab", ">", "5", false},
        {"ab", "<=", "5", false}, {"5", ">=", "5", true},
    };
    for (const auto &each : cases)
        EXPECT_EQ(Engine::CompareValues(each.left, each.comparison, each.right), each.holds)
            << each.left << each.comparison << each.right;
}

TEST_F(ConditionsTest, WithoutABranchTheGameStops)
{
    // The only branch asks for a flag that was not added, so Start finds nowhere to go and stops
    // the engine.
    task->AddCondition("HAVE@NADA", "A");
    task->Start();
    EXPECT_TRUE(Engine::GameOver);
}
