/*
 * Plays the inventory bar from outside: the fixture fills it with three things, sends presses and
 * releases to the stage and reads the boxes back as one line of text. The tests hang small stories
 * on the things and on a bird in the room, tap a thing and then a target, and look at the flags
 * raised, the choice held in Inventario::ItemDragged, the labels and her walking. Input rules, a
 * thing's own menu and story tasks that change the bar follow. Within a test each step starts from
 * what the one before has left, so their order matters.
 */
#include "screens/Bar.h"
#include "OnStage.h"
#include "Tell.h"
#include "interaction/Combination.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "runtime/Text.h"
#include "screens/BarMenu.h"
#include "screens/PopUp.h"
#include "text/Remarks.h"
#include <algorithm>
#include <cmath>

using namespace Engine;

namespace {
// In Granny's garden with a stone, a stool and a rabbit in the bar. All that happens comes from taps.
struct Bar : OnStage
{
    Item *stone = nullptr, *stool = nullptr, *rabbit = nullptr, *bird = nullptr;

    void SetUp() override
    {
        OnStage::SetUp();
        stone = FindItemByID("PIEDRA2");
        stool = FindItemByID("BANCO_INV");
        rabbit = FindItemByID("CONEJO_INV");
        bird = FindItemByID("PAJARO_CASA");
        Inventario::RemoveAllItems();
        // Each thing added goes to the front, so the stone ends up in Boxes[0], the stool in
        // Boxes[1] and the rabbit behind them. Tests that aim at a box by its number rely on this.
        for (Item *item : {rabbit, stool, stone})
            Inventario::AddItem(*item);
    }

    // What happens when one is used on the other: a flag tells it.
    static Friend &Answer(Item &target, std::string_view used, Word begins, std::string_view flag)
    {
        // The story belongs to the target and is named after the thing used on it. It begins with
        // START_INV for a target in the bar and with START for one in the room.
        Friend *way = target.AddFriend(used);
        way->AddTask("HECHO", "ACTION", "ADD", flag, begins);
        target.LinkFriends();
        EXPECT_TRUE(way->PrepareTasks());
        return *way;
    }

    // A thing that lies in a box is tapped there, and only otherwise at its own clip in the room,
    // which it must then have.
    static void Tap(const Item &item)
    {
        for (const Inventario::Box &box : Inventario::Boxes)
            if (box.Item == &item)
                return TapAt(*box.Movie->Child("mcFondo"));
        TapAt(*item.mc->Child("mcDrag"));
    }
    static void TapAt(const Clip &clip) { TapAt(Geometry::Bounds(clip, Stage::Top()).Centre()); }
    // The finger stays down for 3 frames and 4 more pass after it, so that the game has dealt with
    // press and release before a test looks.
    static void TapAt(Point place, bool byFinger = false)
    {
        Stage::Press(place);
        Program::Wait(3);
        Stage::Release(place, byFinger);
        Program::Wait(4);
    }
    // Lists the filled boxes in their order and marks the chosen thing with an exclamation mark,
    // as in "PIEDRA2! BANCO_INV ". Empty boxes leave no trace, and each name ends with a space.
    static std::string Shown()
    {
        std::string names;
        for (const Inventario::Box &box : Inventario::Boxes)
            if (box.Item)
                names += box.Item->ID.Text() + (box.Item == Inventario::ItemDragged ? "! " : " ");
        return names;
    }
};
}

TEST_F(Bar, ShowsTheNewestFirst)
{
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");
    Inventario::RemoveItem(*stool);
    EXPECT_EQ(Shown(), "PIEDRA2 CONEJO_INV ");
    Inventario::AddItem(*stool, false); // it comes back
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");
    // Added without the false, the stool goes to the front instead of its old place. The rabbit,
    // which is still in the bar, is then moved to the front and not put in twice.
    Inventario::RemoveItem(*stool);
    Inventario::AddItem(*stool);
    Inventario::AddItem(*rabbit);
    EXPECT_EQ(Shown(), "CONEJO_INV BANCO_INV PIEDRA2 ");
    EXPECT_EQ(std::count(Inventario::Items.begin(), Inventario::Items.end(), rabbit), 1);

    Tap(*stone);
    Inventario::AddItem(*stool); // the chosen thing moves on: it is let go
    EXPECT_EQ(Shown(), "BANCO_INV CONEJO_INV PIEDRA2! ");
    // The stone was third before and after the stool moved, so it stayed chosen. Without the
    // rabbit it slides into the second box, and that lets it go.
    Inventario::RemoveItem(*rabbit);
    EXPECT_EQ(Shown(), "BANCO_INV PIEDRA2 ");

    // Another owner alone hides nothing; the thing leaves the bar once ForceOwner is set as well
    // and the boxes are filled again.
    stone->Owner = "mcZorvo";
    Inventario::ShowItems();
    EXPECT_EQ(Shown(), "BANCO_INV PIEDRA2 ");
    stone->ForceOwner = true; // only he has it
    Inventario::ShowItems();
    EXPECT_EQ(Shown(), "BANCO_INV ");
}

TEST_F(Bar, ATapChoosesAndAnotherLetsGo)
{
    Tap(*stone);
    EXPECT_EQ(Shown(), "PIEDRA2! BANCO_INV CONEJO_INV ");
    Tap(*stool); // nothing comes of the two: it is chosen instead
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV! CONEJO_INV ");
    Tap(*stool);
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");

    const Clip &her = *curScene->Personaje;
    const double before = her.X();
    Tap(*stone);
    TapAt({300, 330}); // she does not walk there
    Program::Wait(10);
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV ");
    EXPECT_EQ(her.X(), before);
    // The first tap was used up by letting the stone go; with nothing chosen the same place is a
    // walk again.
    TapAt({300, 330});
    Program::Wait(10);
    EXPECT_NE(her.X(), before);

    Inventario::ItemDragged = stone; // says a damaged game, but not in which box
    Inventario::Restore();
    Tap(*stool);
    EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV! CONEJO_INV ");
}

// The tap that ends her remark takes the thing as well. When her story goes on, it can't, and nothing looks as if it had.
TEST_F(Bar, ATapWhileSheSpeaksTakesTheThing)
{
    stone->Messages.assign(7, "Una piedra");
    struct Case
    {
        int frames; // that the finger stays
        int more;   // that the story lasts; -1: the remark is its end
        bool taken;
    };
    int number = 0;
    // With -1 the remark ends the story, and with 0 the task after it takes no time, so the stone
    // is taken. With 20 the story outlasts the release, whether the finger stays 0 or 3 frames,
    // and the tap is lost.
    for (const Case &each : {Case{0, -1, true}, {3, -1, true}, {3, 0, true}, {0, 20, false}, {3, 20, false}}) {
        Friend &story = *bird->AddFriend("CUENTA" + std::to_string(++number));
        story.AddTask("HABLA", "PANEL", "0", "¡Qué pájaro tan trabajador!", "START");
        if (each.more >= 0)
            story.AddTask("SIGUE", "DUMMY", "", "", "HABLA")->WaitFramesAtEnd = each.more;
        ASSERT_TRUE(story.PrepareTasks());
        StartFlow(&story);
        Program::Wait(5);
        Stage::Press(Geometry::Bounds(*Inventario::Boxes[0].Movie->Child("mcFondo"), Stage::Top()).Centre());
        Program::Wait(each.frames);
        Stage::Release(Stage::Pointer());
        // More than the longest rest of a story, 20 frames, so every case is over when it is
        // judged.
        Program::Wait(30);
        EXPECT_FALSE(curFlowFriend);
        EXPECT_EQ(Inventario::ItemDragged, each.taken ? stone : nullptr) << number;
        EXPECT_EQ(PopUp::Main.Movie()->Visible(), each.taken) << number;
        // The next round must find nothing chosen and no label, so the pointer is moved off the
        // bar too.
        Inventario::CancelSelection();
        Stage::MovePointer({400, 100});
        Program::Wait(1);
    }
}

TEST_F(Bar, TapsCutNoStoryShort)
{
    Friend &walk = Tell(*bird, "PASEO", {Dummy(), Then(WalkTo("mcGuiaPajaro", Left)), Then(SetFlag("LLEGO"))});
    for (const char *she : {"comes", "is there already"}) {
        // The flag is set by the last step, so it proves that the story ran to its end. It has to
        // go first, or the first round would vouch for the second.
        RemoveAction("LLEGO");
        StartFlow(&walk);
        while (curFlowFriend) {
            Program::Tap(Geometry::Bounds(*Inventario::Boxes[0].Movie, Stage::Top()).Centre());
            Program::Wait(1);
        }
        EXPECT_TRUE(HasAction("LLEGO")) << she;
    }
}

// A story that ends after a tap names what lies there by then.
TEST_F(Bar, NamesWhatLiesUnderTheMouseButNotWhereAFingerWas)
{
    stool->Messages.assign(7, "Un banco cojo");
    for (const bool byFinger : {false, true}) {
        Tap(*stool);
        // Boxes[1] holds the stool. It is aimed at directly because Tap has no way to say that a
        // finger was used.
        TapAt(Geometry::Bounds(*Inventario::Boxes[1].Movie->Child("mcFondo"), Stage::Top()).Centre(), byFinger); // lets it go
        Inventario::ShowRollMessage();
        EXPECT_EQ(PopUp::Main.Movie()->Visible(), !byFinger);
        Stage::MovePointer({400, 100});
        Program::Wait(1);
        EXPECT_FALSE(PopUp::Main.Movie()->Visible());
    }
}

TEST_F(Bar, InTheSecondBrandTheNameOfTheChosenLiesBelowTheRoom)
{
    ::Main::Quillmoor = true;
    stone->Messages = {"Una piedra"};
    Tap(*stone);
    const Clip &name = *PopUp::Portal.Movie();
    EXPECT_TRUE(name.Visible());
    // Heights grow downwards, so the greater top is the lower one. Both are measured against the
    // same clip to be comparable.
    EXPECT_GT(Geometry::Bounds(name, Stage::Root()).top, Geometry::Bounds(*Inventario::Boxes[0].Movie, Stage::Root()).top);
}

TEST_F(Bar, ThingsWorkOnEachOtherWhicheverIsChosenFirst)
{
    // The story hangs on the stool alone, so when the stool is chosen first the game has to swap
    // the two: DragItem is the stone and TargetItem the stool in both rounds.
    Friend &way = Answer(*stool, "PIEDRA2", "START_INV", "HECHO");
    for (auto [first, second] : {std::pair(stone, stool), {stool, stone}}) {
        RemoveAction("HECHO");
        Tap(*first);
        Tap(*second);
        EXPECT_TRUE(HasAction("HECHO")) << first->ID.Text();
        EXPECT_EQ(way.DragItem, stone);
        EXPECT_EQ(way.TargetItem, stool);
        Program::Wait(3);
        EXPECT_EQ(Shown(), "PIEDRA2 BANCO_INV CONEJO_INV "); // the end of that tap chose nothing
    }
    Tap(*rabbit); // and the next tap counts again
    EXPECT_EQ(Inventario::ItemDragged, rabbit);
}

TEST_F(Bar, AThingWorksOnTheRoom)
{
    Answer(*bird, "PIEDRA2", "START", "HECHO");
    Tap(*stool);
    Tap(*bird);
    EXPECT_FALSE(curFlowFriend); // it is no tap on the bird either
    EXPECT_FALSE(HasAction("HECHO"));

    Rules.SceneDragBlocked = true;
    Tap(*stone);
    Tap(*bird);
    EXPECT_FALSE(HasAction("HECHO"));
    // The exceptions to the block name the target in the room, not the thing that is used on it.
    // The stone is chosen anew for each try, since a use lets it go.
    Rules.EnabledSceneDragItems = "PAJARO_CASA";
    Tap(*stone);
    Tap(*bird);
    EXPECT_TRUE(HasAction("HECHO"));

    // This task takes up again the thing that has just been used, so the stool is still chosen
    // after the story.
    Friend &keeps = *bird->AddFriend("BANCO_INV");
    keeps.AddTask("SIGUE", "INVENTORY", "SELECT_LAST_DRAGGED", "", "START");
    bird->LinkFriends();
    ASSERT_TRUE(keeps.PrepareTasks());
    Tap(*stool);
    Tap(*bird);
    EXPECT_EQ(Inventario::ItemDragged, stool);
}

// Not each time: she neither speaks nor turns before the fourth.
TEST_F(Bar, WhatLeadsNowhereHasAnAnswer)
{
    MessageGroup &pool = GetMessageGroup("NADA");
    pool.swFailedDropRule = true;
    pool.CreateMessage("Así no.", "Normal", "Right");
    Friend &answer = *FindItemByID("DELAY_CUARTO_FACHADA_ABUELA")->AddFriend("NOFRIEND_HANDLE");
    // The panel has no text of its own; VoiceName names the message group, and what she says and
    // the side she turns to come from the message there.
    answer.AddTask("RESPONDE", "PANEL", "0", "", "START")->VoiceName = "NADA";
    ASSERT_TRUE(answer.PrepareTasks());
    for (const char *count : {"STATE", "COUNTER_STATE"}) {
        Do("POOL", count, true);
        Program::Wait(3);
    }
    const Clip &her = *curScene->Personaje;
    // Uses on the room and on the bar count alike. She must still face the front before each of
    // the four, so the first three had no answer; only the fourth turns her to the right.
    for (const Item *target : {bird, rabbit, bird, bird}) {
        EXPECT_EQ(her.Get("LastOrientation"), Value("FRONT"));
        Tap(*stone);
        EXPECT_EQ(Inventario::ItemDragged, stone);
        Tap(*target);
        EXPECT_FALSE(Inventario::ItemDragged);
    }
    EXPECT_EQ(PopUp::Main.Shown.texto, "Así no.");
    EXPECT_EQ(her.Get("LastOrientation"), Value("RIGHT"));
}

TEST_F(Bar, AThingMayHaveAMenuOfItsOwn)
{
    Friend *way = stone->AddFriend("INVENTORY");
    Task &menu = *way->AddTask("MENU", "MENU_INVENTORY", "", "", "START_INV");
    // The second argument names what the option leads to: MIRA is the task added below, which has
    // no beginning of its own, while DRAG_ACTION chooses the thing as a plain tap does elsewhere.
    menu.AddMenuOption("Mirar", "MIRA");
    menu.AddMenuOption("Agarrar", "DRAG_ACTION");
    way->AddTask("MIRA", "ACTION", "ADD", "MIRO", "");
    stone->LinkFriends();

    Tap(*stone);
    ASSERT_EQ(BarMenu::Opener, &menu);
    const Clip &clip = Program::At("mcMenuInv");
    EXPECT_LE(Geometry::Bounds(*clip.Child("mcFondo"), Stage::Top()).bottom, Stage::Height);
    TapAt({400, 100}); // beside it: that closes it, and no more
    EXPECT_FALSE(BarMenu::Opener);
    EXPECT_FALSE(curFlowFriend);

    Tap(*stone);
    // Kept to see that the menu comes back in the same place after the pause has hidden it.
    const double left = clip.X();
    TapAt(Program::At("mcSetupGame")); // the game may rest meanwhile
    EXPECT_FALSE(clip.Visible());
    TapAt(Program::At("mcExit.mcContinue"));
    EXPECT_TRUE(clip.Visible());
    EXPECT_EQ(clip.X(), left);
    TapAt(*clip.Child("mcOpcion1"));
    EXPECT_TRUE(HasAction("MIRO"));
    EXPECT_FALSE(clip.Visible());
    Program::Wait(3);
    Tap(*stone);
    TapAt(*clip.Child("mcOpcion2"));
    EXPECT_EQ(Inventario::ItemDragged, stone);
}

TEST_F(Bar, RulesHoldForWhatMayBeChosen)
{
    Rules.DisabledInventoryItems = "PIEDRA2;CONEJO_INV";
    Tap(*stone);
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stool);
    EXPECT_EQ(Inventario::ItemDragged, stool);
    // Once the bar is blocked the list of exceptions decides, so the stone can be chosen although
    // it is still among the disabled things.
    Rules.InventoryBlocked = true;
    Rules.EnabledInventoryItems = "PIEDRA2";
    // The stool was chosen under the earlier rules; this lets go of what the new ones no longer
    // allow.
    Inventario::ObeyRules();
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stool);
    EXPECT_FALSE(Inventario::ItemDragged);
    Tap(*stone);
    EXPECT_EQ(Inventario::ItemDragged, stone);
}

// What a story does with the bar, with the view and with her eyes: what one then sees, and how long it took.
TEST_F(Bar, StoriesChangeIt)
{
    struct Change
    {
        const char *type, *subType;
        Value value;
        const char *name; // of the thing or the clip
        // A plain function pointer, so the lambdas below can capture nothing and read what they
        // need from the game itself.
        std::string (*look)();
        std::string after;
        // 0 means that the task must be finished as soon as Do returns.
        int frames = 0;
    };
    auto bar = [] { return (Program::At("mcFondoInventario").Visible() ? "" : "hidden ") + Shown(); };
    auto height = [] { return Text::FromNumber(Program::At("mcBox1").Y()); };
    auto side = [] { return curScene->Personaje->Get("LastOrientation").Joined(); };
    // Gives the left and right edges of the arrow's clip on the stage, rounded because scaling
    // leaves fractions. "0 800" means that the clip fills the width from 0 to 800.
    auto view = [] {
        const Clip &room = *curScene->Movie;
        const Rect frame = Geometry::Bounds(*room.Child("mcFlechaAbajo"), Stage::Top());
        return room.ScaleX() == 1 ? "whole"
                                  : Text::FromNumber(std::round(frame.left)) + " " + Text::FromNumber(std::round(frame.right));
    };
    // Each row goes on from the bar the row before has left, so none can be moved or dropped
    // alone. Hiding the bar lets go of the stone but still takes in the stool. After REFRESH false
    // the dropped SOGA02 stays in view until REFRESH true. The stone's new owner counts only while
    // DISPLAY_OWNER is on or names somebody else. Rows that come twice, such as ONE_ROW and the
    // direct zoom, show that a repeat adds nothing.
    const Change changes[] = {
        {"INVENTORY", "ITEM", "ADD", "SOGA02", bar, "SOGA02 PIEDRA2 BANCO_INV CONEJO_INV "},
        {"INVENTORY", "ITEM", "DROP", "BANCO_INV", bar, "SOGA02 PIEDRA2 CONEJO_INV "},
        {"INVENTORY", "ITEM", "DROP", "NADA", bar, "SOGA02 PIEDRA2 CONEJO_INV "},
        {"INVENTORY", "ITEM", "MOVE_FIRST", "CONEJO_INV", bar, "CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "SELECT", "", "SOGA02", bar, "CONEJO_INV SOGA02! PIEDRA2 "},
        {"INVENTORY", "UNSELECT", "", "", bar, "CONEJO_INV SOGA02 PIEDRA2 "},
        {"INV_DRAG", "ITEM", "", "PIEDRA2", bar, "CONEJO_INV SOGA02 PIEDRA2! "},
        {"INVENTORY", "VISIBLE", false, "", bar, "hidden CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "ITEM", "ADD", "BANCO_INV", bar, "hidden BANCO_INV CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "VISIBLE", true, "", bar, "BANCO_INV CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "REFRESH", false, "", bar, "BANCO_INV CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "ITEM", "DROP", "SOGA02", bar, "BANCO_INV CONEJO_INV SOGA02 PIEDRA2 "},
        {"INVENTORY", "REFRESH", true, "", bar, "BANCO_INV CONEJO_INV PIEDRA2 "},
        {"ITEM", "CHANGE_OWNER", "mcZorvo", "PIEDRA2", bar, "BANCO_INV CONEJO_INV PIEDRA2 "},
        {"INVENTORY", "DISPLAY_OWNER", true, "", bar, "BANCO_INV CONEJO_INV "},
        {"INVENTORY", "DISPLAY_OWNER", false, "", bar, "BANCO_INV CONEJO_INV PIEDRA2 "},
        {"INVENTORY", "DISPLAY_OWNER", "mcTamsel", "", bar, "BANCO_INV CONEJO_INV "},
        {"INVENTORY", "DISPLAY_OWNER", "", "", bar, "BANCO_INV CONEJO_INV PIEDRA2 "},
        {"INVENTORY", "ONE_ROW", "", "", height, "435"},
        {"INVENTORY", "ONE_ROW", "", "", height, "435"},
        {"INVENTORY", "TWO_ROWS", "", "", height, "360"},
        {"WATCH", "ITEM", "", "PAJARO_CASA", side, "LEFT"},
        {"ZOOM", "DIRECT", "", "mcFlechaAbajo", view, "0 800"},
        {"ZOOM", "DIRECT", "", "mcFlechaAbajo", view, "0 800"},
        {"ZOOM", "RESET", "", "", view, "whole"},
        {"ZOOM", "TWEEN", "", "mcFlechaAbajo", view, "0 800", 10},
        {"ZOOM", "TWEEN_RESET", "", "mcFlechaAbajo", view, "whole", 10},
    };
    for (const Change &change : changes) {
        const std::string name =
            std::string(change.type) + " " + change.subType + " " + change.value.Joined() + " " + change.name;
        // The fields are filled in by the callback, as they have to be there before the task runs.
        // Names that begin with mc are clips, all others things.
        const Task &task = Do(change.type, change.subType, change.value, [&](Task &made) {
            if (std::string_view(change.name).starts_with("mc"))
                made.MovieName = change.name;
            else
                made.ItemName = change.name;
            made.swZoomCentred = true; // as arrows are drawn
            made.ZoomFrames = change.frames;
        });
        if (change.frames) {
            // A zoom of 10 frames must still be under way after 9 and be finished with the tenth,
            // neither sooner nor later.
            Program::Wait(change.frames - 1);
            EXPECT_EQ(task.State, Task::Stepped) << name;
            Program::Wait(1);
        }
        EXPECT_EQ(task.State, Task::Finished) << name;
        EXPECT_EQ(change.look(), change.after) << name;
        Program::Wait(3);
    }
}
