/*
 * Taps and presses on the yard and checks which of them count. The fixture gives the box a small
 * story, and Answers taps the box, looks whether that story has become the current flow and stops
 * it again, so that the next question starts afresh. The rules come from three places that add up:
 * Engine::Rules, the flags of the single item, and marks left by an earlier tap or drop. Those
 * settings stay in force from line to line within a test, so the order of the steps counts.
 */
#include "Yard.h"
#include "interaction/Combination.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "runtime/Clock.h"
#include "screens/SpeechPanel.h"

namespace {
struct Taps : Yard
{
    Friend *use = nullptr;

    Taps()
    {
        use = box->AddFriend("MOUSE");
        use->AddTask("ESPERA", "DATA", "", "", "START");
        box->MouseFriend = use;
        box->EnableMouseEvents();
    }
    // Whether the box answers a tap now.
    bool Answers()
    {
        Tap({125, 215});
        bool answers = Engine::curFlowFriend == use;
        // A story that went on would swallow the next tap, and the next answer would be wrong.
        Engine::StopFlows();
        return answers;
    }
};
}

TEST_F(Taps, FollowTheRulesOfTheStory)
{
    EXPECT_TRUE(Answers());
    EXPECT_EQ(Inventario::LastItemTargeted, box);
    EXPECT_EQ(use->DragItem, yard->MouseItem);

    // The names are divided by semicolons and compared whole: CAJ alone does not shut out CAJA.
    Engine::Rules.DisabledMenuItems = "CAJ;CAJA";
    EXPECT_FALSE(Answers());
    Engine::Rules.DisabledMenuItems = "CAJ";
    EXPECT_TRUE(Answers());
    Engine::Rules.MenuSceneBlocked = true;
    EXPECT_FALSE(Answers());
    // The list of enabled items wins over the blocked menu. It stays set below, so the refusals
    // that follow come from the box's own flags, which it does not overrule.
    Engine::Rules.EnabledMenuItems = "BARRIL;CAJA";
    EXPECT_TRUE(Answers());
    for (bool Item::*blocked : {&Item::MouseBlocked, &Item::MouseClickBlocked}) {
        box->*blocked = true;
        EXPECT_FALSE(Answers());
        box->*blocked = false;
    }
    // The mark is used up by one tap, so the first is refused and the second answered.
    Inventario::AuxRelease = true; // the tap that has ended a drop
    EXPECT_FALSE(Answers());
    EXPECT_TRUE(Answers());

    Engine::Rules.WalkBlocked = true;
    Tap({264, 284});
    EXPECT_FALSE(girl->MovieCharacter->swWalking);
}

TEST_F(Taps, TheSecondOfADoubleTapIsNotForTheNextRoom)
{
    Clock::CountFrames(0);
    Engine::curScene = street;
    // This tap comes at time 0 and the next ones in the other room at 200, 400 and 600, close to
    // the same spot. The first two are refused and the third is heard, so a refused tap must not
    // lengthen the wait.
    Tap({130, 230}); // leads out
    Engine::curScene = yard;
    for (int again = 0; again < 2; again++) {
        Clock::Advance(200);
        EXPECT_FALSE(Answers());
    }
    Clock::Advance(200); // whoever taps on and on is heard in the end
    EXPECT_TRUE(Answers());
    EXPECT_TRUE(Answers());

    Engine::curScene = street;
    Tap({300, 100});
    Engine::curScene = yard;
    EXPECT_TRUE(Answers()); // elsewhere it is no double tap
}

TEST_F(Taps, AreLostWhileAStoryGoesOn)
{
    Tap({125, 215});
    ASSERT_EQ(Engine::curFlowFriend, use);
    // The tap on the floor is dropped, not kept for later: five frames on, the box's story is
    // still the current one.
    Tap({264, 284});
    EXPECT_EQ(Engine::curFlowFriend, use);
    Frames(5);
    EXPECT_EQ(Engine::curFlowFriend, use);
}

TEST_F(Taps, BreakOffAWalkOnlyBeforeAnythingHasComeOfIt)
{
    // The story that a tap on the floor starts, with its walk as the first task. The two added
    // tasks stand for what may follow a walk: a decision, and a step that does something.
    Friend &tap = *yard->FindItem("TERRENO_CUARTO_PATIO")->MouseFriend;
    Task &walk = *tap.Tasks[0], &decision = *tap.AddTask("DECIDE", "CONDITIONAL", "", "", ""),
         &step = *tap.AddTask("PASO", "DATA", "", "", "");
    struct
    {
        // Without canStop a walk can be broken off while it runs, as long as no decision is
        // running and no other step is done; a finished decision does no harm. A canStop that is
        // set decides by itself, even while a decision runs.
        int walking, deciding, stepping;
        std::optional<bool> canStop;
        bool breaksOff;
    } cases[] = {
        {Task::Running, Task::Idle, Task::Idle, {}, true},      {Task::Running, Task::Finished, Task::Idle, {}, true},
        {Task::Running, Task::Running, Task::Idle, {}, false},  {Task::Running, Task::Idle, Task::Finished, {}, false},
        {Task::Finished, Task::Idle, Task::Idle, {}, false},    {Task::Running, Task::Idle, Task::Idle, false, false},
        {Task::Running, Task::Running, Task::Idle, true, true},
    };
    for (const auto &each : cases) {
        Tap({350, 284});
        walk.State = each.walking, decision.State = each.deciding, step.State = each.stepping;
        walk.CanStop = each.canStop;
        // The difference of the two addresses is the number of the row, so a failure names its
        // case.
        EXPECT_EQ(Inventario::ProcessRelease(), each.breaksOff) << &each - cases;
        Engine::StopFlows();
        girl->mc->SetX(243.5);
    }
}

TEST_F(Taps, DropsHaveRulesOfTheirOwn)
{
    EXPECT_TRUE(Inventario::CanDropOn(*box));
    box->DropBlocked = true;
    EXPECT_FALSE(Inventario::CanDropOn(*box));
    box->InInventory = true; // there it means nothing
    EXPECT_TRUE(Inventario::CanDropOn(*box));
    Engine::Rules.DisabledInventoryDragItems = "CAJA";
    EXPECT_FALSE(Inventario::CanDropOn(*box));
    Engine::Rules.InventoryDragBlocked = true;
    // CAJA is still on the disabled list and dragging is blocked altogether, yet the enabled list
    // wins over both.
    Engine::Rules.EnabledInventoryDragItems = "CAJA";
    EXPECT_TRUE(Inventario::CanDropOn(*box));

    // A drop begins at StartInvTask, not at StartTask, so the box's story needs one before it can
    // run from a combination.
    use->StartInvTask = use->StartTask;
    Inventario::TryCombination(barrel, box, use, false);
    EXPECT_EQ(Engine::curFlowFriend, use);
    EXPECT_TRUE(Inventario::swIgnoreNextPress);
}

TEST_F(Taps, APressClosesAPanelThatWasRead)
{
    Event press{EventType::Press};
    Task &panel = Do("DATA", "", "");
    panel.SubType = "UNTIL_TAPPED";
    SpeechPanel::Main.PanelTask = &panel;
    // After two frames a press is still too early to close the panel; one more frame is enough. No
    // frame passes after that, so the second press is held back by BlockSkip alone.
    Frames(2);
    Engine::OnMouseDown(press);
    EXPECT_TRUE(SpeechPanel::Main.PanelTask);
    Frames(1);
    panel.BlockSkip = true;
    Engine::OnMouseDown(press);
    EXPECT_TRUE(SpeechPanel::Main.PanelTask);
    panel.BlockSkip = false;
    panel.swClickEndsFlow = true;
    Engine::OnMouseDown(press);
    EXPECT_FALSE(SpeechPanel::Main.PanelTask || Engine::curFlowFriend);
    EXPECT_EQ(panel.State, Task::Finished);
    EXPECT_TRUE(Engine::IgnoreMouseUp); // the same tap leads her nowhere
}
