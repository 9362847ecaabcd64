/*
 * Runs single tasks through Do, or small flows through Flow, Add and Run, and checks what they
 * leave behind in clips, items and engine state. The Stable base supplies the room, the characters
 * and these helpers, so a test fills in just the task fields it needs. Do hands back a reference
 * to the task, whose state can be read again after Frames has let time pass. Steps within a test
 * build on each other, because stage and engine keep their state from one Do to the next.
 */
#include "Stable.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "screens/Bar.h"

namespace {
struct ActionsTest : Stable
{
};
}

// --- things: what a task does, and what one then sees

namespace {
struct Change
{
    const char *subType;
    Value value;
    // May be empty; the loop tests it first, since calling an empty std::function throws.
    std::function<void(Task &)> prepare;
    std::function<Value(Item &)> look;
    Value before, after;
};
}

TEST_F(ActionsTest, ChangeThings)
{
    auto label = [](const char *name) { return [name](Task &task) { task.FrameLabel = name; }; };
    auto graphFrame = [](Item &item) { return Value(item.Graph()->Frame()); };
    auto shadow = [](Item &item) { return Value(item.mc->Child("mcSombra")->Visible()); };
    auto place = [](Item &item) { return Value(item.mc->Parent()->IndexOf(item.mc)); };
    auto width = [](Item &item) { return Value(Text::Round(item.mc->Width())); };
    // The rows share one witch and run in order, so a row's before value is what earlier rows
    // left. The first moves the picture from frame 2 to 46, the second shows Vacio, the third goes
    // back to Perdio, and only then can GRAPH_FRAME start from 46 and return to 2. Likewise 200
    // percent makes the width 100, and ORIGINAL brings it back to 50. Moving or removing a row can
    // break later ones.
    const Change changes[] = {
        {"GOTOANDSTOP", "", label("Perdio"), graphFrame, 2, 46},
        {"GOTOANDSTOP", "", label("Vacio"), [](Item &item) { return item.curGraphFrame; }, "Perdio", "Vacio"},
        {"GOTOANDSTOP", "", label("Perdio"), shadow, true, false}, // that picture brings its own
        {"GRAPH_FRAME", "Normal", {}, graphFrame, 46, 2},
        {"VISIBLE", false, {}, [](Item &item) { return Value(item.mc->Visible()); }, true, false},
        {"VISIBLE", true, {}, [](Item &item) { return Value(item.mc->Visible()); }, false, true},
        {"ALWAYS_WALKABLE", true, {}, [](Item &item) { return Value(item.AlwaysWalkable); }, false, true},
        {"ALWAYS_FORWARD", true, {}, [](Item &item) { return Value(item.AlwaysForward); }, false, true},
        {"DROP_DISABLED", "", {}, [](Item &item) { return Value(item.DropBlocked); }, false, true},
        {"MOUSE_DISABLED", "", {}, [](Item &item) { return Value(item.MouseBlocked); }, false, true},
        {"MOUSE_ENABLED", "", {}, [](Item &item) { return Value(item.MouseBlocked); }, true, false},
        {"BRING_FORWARD", "", {}, place, 1, 3},
        {"SEND_BACKWARD", "", {}, place, 3, 1}, // above the backdrop
        {"ORIENTATION", "NEGATIVE", {}, [](Item &item) { return Value(item.mc->ScaleX()); }, 1, -1},
        {"INFO", "Una bruja", {}, [](Item &item) { return Value(item.Caption()); }, "", "Una bruja"},
        {"CHANGE_OWNER", "TAMSEL", {}, [](Item &item) { return Value(item.Owner.value_or("").Text()); }, "", "TAMSEL"},
        {"RESIZE_DIRECT", "", [](Task &task) { task.ResizeWidthPercent = 200; }, width, 50, 100},
        {"RESIZE_DIRECT", "", [](Task &task) { task.TargetMovieName = "ORIGINAL"; }, width, 100, 50},
        {"ALPHA", 30, {}, [](Item &item) { return Value(item.mc->Alpha()); }, 1, .3},
        {"GOTOANDSTOPMC", "", label("Inventory"), [](Item &item) { return Value(item.mc->Frame()); }, 1, 2},
    };
    for (const Change &change : changes) {
        // Checked before the task runs, so that a row cannot pass merely because the value was
        // already there.
        EXPECT_EQ(change.look(*witch), change.before) << change.subType;
        const Task &task = Do("ITEM", change.subType, change.value, [&](Task &made) {
            made.ItemName = "BRUJA";
            if (change.prepare)
                change.prepare(made);
        });
        Frames(3); // some wait for the floor
        EXPECT_EQ(task.State, Task::Finished) << change.subType;
        EXPECT_EQ(change.look(*witch), change.after) << change.subType;
    }
}

TEST_F(ActionsTest, AnEmptyPlaceStopsNobody)
{
    // Names that lead to no item here must not hold up a flow: the task is Finished as soon as Do
    // returns, with no frame in between.
    for (const char *name : {"NADIE", "MOUSE_CUARTO", "TARGET"})
        EXPECT_EQ(Do("ITEM", "VISIBLE", false, [&](Task &task) { task.ItemName = name; }).State, Task::Finished) << name;
    EXPECT_EQ(Do("MOVIE", "VISIBLE", false, [](Task &task) { task.MovieName = "mcNada"; }).State, Task::Finished);
    EXPECT_FALSE(Engine::GameOver);
}

TEST_F(ActionsTest, SheStandsWhereHerMarkHasBeen)
{
    Do("ITEM", "SINCRO", "", [](Task &task) { task.ItemName = "TAMSEL"; });
    EXPECT_EQ(girl->mc->X(), 300); // the mark's own origin lies on hers
    // The mark now lies 40 to the right in her own coordinates, but she is about to be mirrored,
    // so it counts to the left: 300 + 40 * -1 = 260.
    girl->mc->Child("mcSincro")->SetX(40);
    girl->mc->SetScaleX(-1);
    Do("ITEM", "SINCRO", "", [](Task &task) { task.ItemName = "TAMSEL"; });
    EXPECT_EQ(girl->mc->X(), 260);
}

TEST_F(ActionsTest, ShowingHerBringsHerIntoTheRoom)
{
    // She starts in the yard, with her clip in the stable hidden. VISIBLE must do more than show
    // that clip: it also makes the stable her current scene and hides her other clip, so that she
    // is not seen twice.
    Engine::MoveCharacterToScene("mcTamsel", yard);
    girl->mc->SetVisible(false);
    Do("ITEM", "VISIBLE", true, [](Task &task) { task.ItemName = "TAMSEL"; });
    EXPECT_EQ(girl->MovieCharacter->CurrentScene, stable);
    EXPECT_TRUE(girl->mc->Visible());
    EXPECT_FALSE(girlOutside->mc->Visible());
}

// --- clips: steps of every frame

TEST_F(ActionsTest, FadesAndTurnsTakeTheirFrames)
{
    Clip &clip = *witch->mc;
    auto named = [](auto prepare) {
        return [prepare](Task &task) {
            task.MovieName = "mcBruja";
            prepare(task);
        };
    };
    const Task &fade = Do("MOVIE", "ALPHA_TWEEN", "", named([](Task &task) {
                              // The task counts alpha in percent, the clip from 0 to 1. Ten frames
                              // from 100 to 0 take away .1 each, so five frames leave .5.
                              task.FromAlpha = 100, task.ToAlpha = 0;
                              task.TweenFrames = 10;
                          }));
    EXPECT_EQ(clip.Alpha(), 1);
    Frames(5);
    EXPECT_NEAR(clip.Alpha(), .5, 1e-9);
    Frames(6);
    EXPECT_EQ(clip.Alpha(), 0);
    EXPECT_EQ(fade.State, Task::Finished);

    // A step instead of a range: from 0, one frame gives .05. Twenty more would add up to 1.05,
    // and the clip must stop at 1.
    Do("MOVIE", "ALPHA_TWEEN", "", named([](Task &task) { task.DeltaAlpha = 5; }));
    Frames(1);
    EXPECT_NEAR(clip.Alpha(), .05, 1e-9);
    Frames(20);
    EXPECT_EQ(clip.Alpha(), 1);
    for (int frames : {0, -1}) // without a step it would never arrive
        EXPECT_EQ(Do("MOVIE", "ALPHA_TWEEN", "", named([&](Task &task) { task.TweenFrames = frames; })).State, Task::Finished);

    const Task &turn = Do("MOVIE", "ROTATE_TWEEN", "", named([](Task &task) {
                              task.RotationDelta = -90;
                              task.TweenFrames = 5;
                          }));
    Frames(1);
    EXPECT_NEAR(clip.Rotation(), -18, 1e-9);
    Frames(4);
    EXPECT_EQ(clip.Rotation(), -90);
    EXPECT_EQ(turn.State, Task::Finished);
    // A turn with neither angle nor frames stops the engine, unlike the fade above, which just
    // finishes. It comes last, as nothing here clears GameOver again.
    Do("MOVIE", "ROTATE_TWEEN", "", named([](Task &) {}));
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(ActionsTest, ClipsAreFoundByWhatVariablesSay)
{
    Engine::SetVar("QUIEN", "Bruja");
    // The variable's value is put in before the path is searched, giving mcBruja.mcGraph. Only
    // that inner clip is hidden; the witch's own clip still counts as visible.
    Do("MOVIE", "VISIBLE", false, [](Task &task) { task.MovieName = "mc<QUIEN>.mcGraph"; });
    EXPECT_FALSE(witch->Graph()->Visible());
    EXPECT_TRUE(witch->mc->Visible());
}

// --- flows

TEST_F(ActionsTest, ALauncherStartsAllThatFollowsItInItsFrame)
{
    Friend &flow = Flow("ESCENA");
    Add(flow, "SALE", "LUNCHER", "");
    for (const char *flag : {"UNO", "DOS", "TRES"})
        Add(flow, flag, "ACTION", "ADD", flag, "SALE");
    flow.GetTask("DOS")->AddPredecessor("NUNCA"); // it does not wait for that
    Run(flow);
    for (const char *flag : {"UNO", "DOS", "TRES"})
        EXPECT_TRUE(Engine::HasAction(flag)) << flag;
}

TEST_F(ActionsTest, AFreeFlowRunsBesideTheMainOneUntilItIsEnded)
{
    Friend &beside = Flow("AL_LADO"), &flow = Flow("ESCENA");
    Add(beside, "SIGUE", "DATA", "");
    auto names = [](Task &task) {
        task.ItemName = "BRUJA";
        task.FriendToLunch = "AL_LADO";
    };
    names(Add(flow, "EMPIEZA", "FREE_FLOW", "START"));
    // Starts the same flow a second time; FreeFlows must still hold it just once.
    names(Add(flow, "OTRA_VEZ", "FREE_FLOW", "START", "", "EMPIEZA"));
    flow.TargetItem = chest;
    Run(flow);
    Frames(1);
    EXPECT_EQ(Engine::FreeFlows, std::vector{&beside});
    EXPECT_EQ(beside.TargetItem, chest);
    Frames(5);
    EXPECT_FALSE(Engine::curFlowFriend);
    Do("FINISH_MAIN_FLOW", "", ""); // there is none: it only lets go of what is selected
    EXPECT_TRUE(beside.State);
    Do("FREE_FLOW", "END", "", names);
    // The state is cleared by the time Do returns, whereas the entry in FreeFlows need only be
    // gone a few frames later.
    EXPECT_FALSE(beside.State);
    Frames(3);
    EXPECT_TRUE(Engine::FreeFlows.empty());
}

TEST_F(ActionsTest, AWaitEndsWithItsFlagOrItsTime)
{
    const Task &wait = Do("WAIT_FOR_ACTION", "", "PASO"),
               &inTime = Do("WAIT_FOR_ACTION", "", "NUNCA", [](Task &task) { task.TimeoutFrames = 50; });
    // The limit has to be exceeded, not just reached: after 50 frames the wait goes on, and the
    // 51st ends it.
    Frames(50);
    EXPECT_EQ(inTime.State, Task::Stepped);
    Frames(1);
    EXPECT_EQ(inTime.State, Task::Finished);
    EXPECT_EQ(wait.State, Task::Stepped);
    Engine::AddAction("PASO");
    Frames(1);
    EXPECT_EQ(wait.State, Task::Finished);
}

TEST_F(ActionsTest, HintsAreCaughtUpToAPointOfTheStory)
{
    // The order of adding is the order of the story. Catching up to HINT_C adds A and B but not C
    // itself, and the unknown HINT_X must not count as a point after them all.
    for (const char *flag : {"HINT_A", "HINT_B", "HINT_C"})
        Engine::AddHint(flag);
    Do("ADD_PREVIOUS_HINT_ACTIONS", "", "HINT_X");
    EXPECT_FALSE(Engine::HasAction("HINT_A"));
    Do("ADD_PREVIOUS_HINT_ACTIONS", "", "HINT_C");
    EXPECT_TRUE(Engine::HasAction("HINT_A") && Engine::HasAction("HINT_B"));
    EXPECT_FALSE(Engine::HasAction("HINT_C"));
}

// --- faces, masks, places

TEST_F(ActionsTest, ALockedFaceStaysInEveryRoom)
{
    auto express = [&](const char *subType, const char *face) {
        Do("EXPRESION", subType, face, [](Task &task) { task.CharacterName = "CURRENT_CHARACTER"; });
        return girl->mc->Child("mcCabeza")->Frame();
    };
    EXPECT_EQ(express("", "Triste"), 3);
    EXPECT_EQ(express("", "Normal"), 2);
    EXPECT_EQ(express("LOCK", "Triste"), 3);
    EXPECT_EQ(express("", "Normal"), 3);
    EXPECT_EQ(girlOutside->LockedExpresion, "Triste");
    EXPECT_EQ(express("UNLOCK", ""), 2);
    // Locking Normal amounts to no lock: the head shows frame 2, as after UNLOCK, and no locked
    // name is kept.
    EXPECT_EQ(express("LOCK", "Normal"), 2);
    EXPECT_TRUE(girlOutside->LockedExpresion.empty());
}

TEST_F(ActionsTest, AMaskCoversOneClipAtATime)
{
    auto mask = [&](const char *subType, const char *masked) {
        Do("MASK", subType, masked, [](Task &task) { task.MovieName = "mcCofre"; });
    };
    mask("START", "mcTamsel");
    mask("START", "mcTamsel");
    EXPECT_EQ(Engine::Masks, (std::vector<Engine::MaskedClip>{{girl->mc, chest->mc}}));
    // The chest masks one clip at a time, so this start takes the girl's mask away and replaces
    // her entry in the list.
    mask("START", "mcBruja");
    EXPECT_EQ(Engine::Masks, (std::vector<Engine::MaskedClip>{{witch->mc, chest->mc}}));
    EXPECT_FALSE(girl->mc->Mask());
    mask("END", "mcTamsel");
    mask("START", "mcNada");
    EXPECT_EQ(witch->mc->Mask(), chest->mc);
    mask("END", "mcBruja");
    EXPECT_TRUE(Engine::Masks.empty());
    EXPECT_FALSE(witch->mc->Mask());
}

TEST_F(ActionsTest, OneClipGoesWhereAnotherIs)
{
    // MovieName is the clip that stays, TargetMovieName the one that moves. With "Y" just the
    // height is taken over: the witch gets 400 and keeps her X of 0.
    Do("ALIGN", "Y", "", [](Task &task) {
        task.MovieName = "mcTamsel";
        task.TargetMovieName = "mcBruja";
    });
    EXPECT_EQ(witch->mc->X(), 0);
    EXPECT_EQ(witch->mc->Y(), 400);
    EXPECT_EQ(Do("ALIGN", "XY", "", [](Task &task) { task.MovieName = "mcNada"; }).State, Task::Finished);
    EXPECT_FALSE(Engine::GameOver);

    stable->ProximityLineFront = girlOutside->mc;
    stable->ProximityLineBottom = chest->mc;
    witch->mc->SetY(-50); // farther back than she can walk
    Do("ALIGN", "Y", "", [](Task &task) {
        task.MovieName = "mcBruja";
        task.TargetMovieName = "mcTamsel";
    });
    EXPECT_DOUBLE_EQ(girl->mc->ScaleY(), .85);
}

TEST_F(ActionsTest, SheTurnsToASide)
{
    girl->mc->GoToAndStop("Agacha");
    // Being frozen does not keep POSITION from turning her, in contrast to SetStandFrame after a
    // FREEZE.
    girl->Frozen = true;
    Do("POSITION", "", "LEFT");
    EXPECT_EQ(girl->mc->Frame(), 98);
    EXPECT_EQ(girl->mc->Get("LastOrientation"), Value("LEFT"));
    // Gives the witch a side and lets the girl take the opposite one. The task's own value, FRONT,
    // is used when the other item has no clip to read a side from, as with ANY, where the witch's
    // LEFT plays no part.
    auto turnAgainst = [&](const char *side, const char *other = "BRUJA") {
        witch->mc->Set("LastOrientation", side);
        Do("POSITION", "DYNAMIC", "FRONT", [&](Task &task) {
            task.CharacterName = "TAMSEL";
            task.ItemName = other;
            task.PositionType = "LATERAL_OPPOSITE";
        });
        return girl->mc->Get("LastOrientation");
    };
    EXPECT_EQ(turnAgainst("LEFT"), Value("RIGHT"));
    EXPECT_EQ(turnAgainst("RIGHT"), Value("LEFT"));
    EXPECT_EQ(turnAgainst("BACK"), Value("FRONT"));
    EXPECT_EQ(turnAgainst("LEFT", "ANY"), Value("FRONT")) << "that one has no clip";
}

TEST_F(ActionsTest, AFrozenCharacterKeepsItsPose)
{
    auto turn = [&](const char *freeze) {
        Do("FREEZE", freeze, "");
        stable->SetStandFrame("FRONT");
        return girl->mc->Frame();
    };
    girl->mc->GoToAndStop("Agacha");
    EXPECT_EQ(turn("START"), 73);
    EXPECT_EQ(turn("END"), 97);
}

// --- functions and depths

TEST_F(ActionsTest, PuzzlesAreCalledWhereTheyAre)
{
    // Static, so that the function left on the clip never refers to a dead local. The separate
    // reset matters because a static keeps its value when the test is repeated in one process.
    static int calls;
    calls = 0;
    stable->Movie->Set("Revisa", Value(Value::Function([](const Value::List &) { return Value(++calls); })));
    for (const char *path : {"Revisa", "Nada", "Main.Root.mcCuartoEstablo.Revisa"})
        EXPECT_EQ(Do("FUNCTION", "CUSTOM", "", [&](Task &task) { task.FunctionPath = path; }).State, Task::Finished);
    EXPECT_EQ(calls, 2);
}

TEST_F(ActionsTest, TwoClipsChangeTheirOrder)
{
    auto witchIsInFront = [&](const char *subType, const char *front, const char *back) {
        Do("FUNCTION", subType, "", [&](Task &task) {
            task.FrontMovieName = front;
            task.BackMovieName = back;
        });
        return stable->Movie->IndexOf(witch->mc) > stable->Movie->IndexOf(chest->mc);
    };
    EXPECT_TRUE(witchIsInFront("ORDER_DEPTHS", "mcBruja", "mcCofre"));
    // ORDER_DEPTHS says which clip is to be in front, so a repeat changes nothing. SWAP_DEPTHS
    // exchanges the two whatever their order, and leaves it alone if one is missing.
    EXPECT_TRUE(witchIsInFront("ORDER_DEPTHS", "mcBruja", "mcCofre"));
    EXPECT_FALSE(witchIsInFront("SWAP_DEPTHS", "mcBruja", "mcCofre"));
    EXPECT_FALSE(witchIsInFront("SWAP_DEPTHS", "mcBruja", "mcNada"));
}

TEST_F(ActionsTest, TheMapMarksRooms)
{
    const auto add = [](Clip &parent, const char *name) {
        Clip *clip = Clip::MakeEmpty();
        clip->SetName(name);
        parent.AddChild(clip);
        return clip;
    };
    Clip &map = *add(Stage::Root(), "mcCuartoMapa");
    const Clip *sign = add(map, "mcSignoSalaPadres"), *room = add(map, "mcSalaPadresMapa"),
               *cross = add(map, "mcEquisSalaPadres");
    // The room and its cross start hidden while the sign stays, so SHOW has to reveal the one and
    // take away the other. The cross must wait for SHOW_X.
    map.ShowChildren({"mcSalaPadresMapa", "mcEquisSalaPadres"}, false);
    Do("MAP", "SHOW", "CUARTO_SALA_PADRES");
    EXPECT_TRUE(room->Visible() && !sign->Visible() && !cross->Visible());
    Do("MAP", "SHOW_X", "CUARTO_SALA_PADRES");
    EXPECT_TRUE(cross->Visible());
}

// --- what the player may do

TEST_F(ActionsTest, StoriesLockAndFreeTheInput)
{
    using namespace Engine;
    // Writes the state as one string: a letter for each rule that is on, in the fixed order w m i
    // s d c, then a space and the enabled menu items. A trailing space therefore means that no
    // item is enabled.
    auto rules = [] {
        std::string set;
        for (auto [rule, letter] : {std::pair{Rules.WalkBlocked, 'w'},
                                    {Rules.MenuSceneBlocked, 'm'},
                                    {Rules.InventoryBlocked, 'i'},
                                    {Rules.SceneDragBlocked, 's'},
                                    {MouseDisabled, 'd'},
                                    {MouseStateCharacterMode, 'c'}})
            if (rule)
                set += letter;
        return set + " " + Rules.EnabledMenuItems.Text();
    };
    struct Case
    {
        const char *subType, *value, *character, *after;
    };
    // Rows run in order on the same engine state, so an expectation can include what the row
    // before left. DISABLED_TOTAL gives "wmisd "; WALK ENABLED then takes away w and d, leaving
    // "mis ". The unknown value "?" changes nothing.
    for (const Case &each : std::vector<Case>{
             {"DISABLED_TOTAL", "", "", "wmisd "},
             {"WALK", "ENABLED", "", "mis "},
             {"DISABLED", "", "", "w COFRE"}, // all that the task does not block is free
             {"MENUSCENE", "DISABLED", "", "wm COFRE"},
             {"MENUSCENE", "?", "", "wm COFRE"},
             {"ENABLED", "", "", " "},
             {"CHARACTER_DISABLED", "", "CURRENT_CHARACTER", "wc COFRE"},
             {"CHARACTER_ENABLED", "", "mcNadie", "w COFRE"},
             {"CHARACTER_DISABLED_TOTAL", "", "mcTamsel", "wmisdc "},
             {"CHARACTER_ENABLED", "", "mcTamsel", "c "},
             {"TOTAL", "DISABLED", "", "wmid "},
         }) {
        // Each row gets the same WalkBlocked and EnabledMenuItems, and these show only where the
        // subtype takes them over: DISABLED ends as "w COFRE", ENABLED with neither.
        Do("MOUSE_STATE", each.subType, each.value, [&](Task &task) {
            task.CharacterMovieName = each.character;
            task.WalkBlocked = true;
            task.EnabledMenuItems = "COFRE";
        });
        EXPECT_EQ(rules(), each.after) << each.subType << " " << each.value << " " << each.character;
    }
}
