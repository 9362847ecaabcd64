/*
 * Tests the watcher tasks, which wait for an event such as a countdown or an action and then start
 * another flow. The fixture hangs a watcher, a flow to be caught by and an ordinary flow on one
 * thing. The tests drive them from outside: actions put into the Engine arm, pause or disarm the
 * watcher, and Tick moves the game on frame by frame. All state lies in the Engine, so a test
 * stops the flows itself before it goes on to its next step.
 */
#include "tasks/Watchers.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "screens/SpeechPanel.h"
#include "tasks/FlowHouse.h"

namespace {
struct EventWatchers : FlowHouse
{
    Friend &caught = *stone->AddFriend("ATRAPA"), &story = *stone->AddFriend("CUENTO");

    // The kind decides what is waited for, here TIMER or HAVE_ACTION. The three action names are
    // the signals by which the tests steer the watcher, which does nothing before ACTIVA has come.
    Task &Watch(Word kind)
    {
        Task &watcher = *stone->AddFriend("VIGILA")->AddTask("VIGILA", "CHECK_EVENT", kind, "", "");
        watcher.ItemName = "PIEDRA";
        watcher.FriendToLunch = "ATRAPA";
        watcher.EnableAction = "ACTIVA";
        watcher.DisableAction = "DESACTIVA";
        watcher.PauseAction = "PAUSA";
        return watcher;
    }

    EventWatchers()
    {
        caught.AddTask("PIERDE", "DATA", "", "", "START");
        story.AddTask("ESPERA", "DATA", "", "", "START");
        Engine::CheckedScenes = {sala};
    }

    // Frames until it has caught her.
    int FramesToFire(int most = 1000)
    {
        // Counts from 1, so that 0 is free to mean that nothing fired within the given frames.
        for (int frame = 1; frame <= most; frame++) {
            Tick();
            // The flow may run already or only be named as the next one; either counts as caught.
            if (Engine::curFlowFriend == &caught || Engine::FriendToLunch == &caught)
                return frame;
        }
        return 0;
    }
};
}

TEST_F(EventWatchers, ACountdownOfFiveLasts130Frames)
{
    Task &watcher = Watch("TIMER");
    watcher.TimerSeconds = 5;
    Engine::StartFlow(&story);

    EXPECT_EQ(FramesToFire(200), 0) << "nobody has set it going";
    // The old pause must not hold the countdown that begins with the action after it, or the 130
    // frames below would not come out.
    Engine::AddAction("PAUSA"); // left over from before
    Engine::AddAction("ACTIVA");
    EXPECT_EQ(FramesToFire(), 130);
    EXPECT_EQ(Engine::curFlowFriend, &caught) << "what it launches takes the place of what ran";

    // Otherwise the flow just launched could still be current and be taken for a new catch.
    Engine::StopFlows();
    Engine::AddAction("ACTIVA");
    // Uses up 50 of the 130 frames. The 300 paused ones and the 300 of slow reading below count
    // for nothing, so 80 are left at the end.
    EXPECT_EQ(FramesToFire(50), 0);
    EXPECT_TRUE(Engine::TimerRunning);
    EXPECT_EQ(Watchers::FormatTimer(watcher), "00:04");
    Engine::AddAction("PAUSA");
    EXPECT_EQ(FramesToFire(300), 0);
    Engine::AddAction("ACTIVA");
    Task &remark = *story.Tasks.front();
    remark.SubType = "0";
    remark.PanelText = "Oh!";
    SpeechPanel::Main.PanelTask = &remark;
    SpeechPanel::Main.curDelay = 1000;
    SpeechPanel::Main.curDelayTexto = 100; // most have read it by now
    Engine::ReadingTimeMode = 2;
    EXPECT_EQ(FramesToFire(300), 0) << "who reads slowly has no less time to act";
    Engine::ReadingTimeMode = 1;
    EXPECT_EQ(FramesToFire(), 80) << "but no remark stops it";
    SpeechPanel::Main.PanelTask = nullptr;

    // FramesToFire may return while the flow is only named as the next one; this frame lets it
    // begin before all flows are stopped.
    Tick();
    Engine::StopFlows();
    Engine::AddAction("ACTIVA");
    EXPECT_EQ(FramesToFire(), 130);
    Engine::AddAction("DESACTIVA"); // in time: she is not caught any more
    Engine::StopFlows();
    // More than twice the 130 frames that a running countdown would need.
    EXPECT_EQ(FramesToFire(300), 0);
    EXPECT_FALSE(Engine::TimerRunning) << "it would put off automatic saves for ever";
    EXPECT_TRUE(Engine::Actions.empty()) << "its signals are no story flags";
}

// In the frame of YA the watcher fires, so B stays idle although A lets it follow; one frame later
// B has finished. NADIE is no friend's name, so the main flow ends and no other takes its place.
TEST_F(EventWatchers, NoFlowMovesInTheFrameInWhichOneFires)
{
    Task &watcher = Watch("HAVE_ACTION");
    watcher.RequiredAction = "YA";
    watcher.swStopMainFlowOnly = true;
    watcher.ActionsOnFire = "CAYO;GRITO";
    watcher.FriendToLunch = "NADIE";
    Friend &free = *stone->AddFriend("LIBRE");
    free.AddTask("A", "DUMMY", "", "", "START");
    Task &next = *free.AddTask("B", "DUMMY", "", "", "A");
    free.PrepareTasks();

    Engine::AddAction("ACTIVA");
    // Lets the watcher take up ACTIVA before any flow runs.
    Tick();
    Engine::StartFlow(&story);
    Engine::StartFlow(&free, {}, nullptr, true);
    Engine::AddAction("YA");
    Tick();
    EXPECT_EQ(next.State, Task::Idle);
    EXPECT_EQ(Engine::curFlowFriend, nullptr);
    EXPECT_TRUE(Engine::HasAction("CAYO") && Engine::HasAction("GRITO"));
    Tick();
    EXPECT_EQ(next.State, Task::Finished);
}

TEST_F(EventWatchers, RestWhileTheyMay)
{
    // Lists are split at semicolons: OTRO;CUENTO holds the watcher although the running flow is
    // only the second name.
    const struct
    {
        const char *what;
        void (*prepare)(Task &);
        bool fires;
    } cases[] = {
        {"nothing holds it", [](Task &) {}, true},
        {"this flow does", [](Task &task) { task.SuspendFlowsList = "OTRO;CUENTO"; }, false},
        {"any of this thing does", [](Task &task) { task.SuspendItemsList = "PIEDRA"; }, false},
        {"only without a main flow", [](Task &task) { task.swFlowRestricted = true; }, false},
        {"or with this one", [](Task &task) { task.swFlowRestricted = true, task.RunFlowsList = "CUENTO"; }, true},
        {"in its own room", [](Task &) { Engine::curScene = Engine::Scenes[1]; }, false},
        {"a flag forbids it", [](Task &task) { task.ForbiddenAction = "PAZ"; }, false},
    };
    // Set for all cases, but only the last one names it as forbidden.
    Engine::AddAction("PAZ");
    Task &watcher = Watch("HAVE_ACTION");
    const Task asBefore = watcher;
    for (const auto &each : cases) {
        Engine::StopFlows();
        Engine::FriendToLunch = nullptr;
        Engine::curScene = sala;
        // Built anew in the same place, so that the reference and the stone's flow still find it,
        // while nothing from the case before remains.
        watcher.~Task();
        new (&watcher) Task(asBefore);
        each.prepare(watcher);
        Engine::StartFlow(&story);
        // Needed in every case, as the fresh copy has not been armed.
        Engine::AddAction("ACTIVA");
        EXPECT_EQ(FramesToFire(3) > 0, each.fires) << each.what;
    }
}
