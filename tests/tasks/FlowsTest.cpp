/*
 * Checks when the tasks of a flow start and end, and how several flows share the game. The tests
 * hang flows on items, mostly the stone of FlowHouse, start them through Engine::StartFlow and
 * drive them with Tick. Then they look at task states and at the engine's fields: curFlowFriend
 * for the one main flow, FreeFlows for those beside it, FriendToLunch for the one that waits.
 * These fields are global, so a main flow left running keeps the next one out until StopFlows is
 * called.
 */
#include "model/Engine.h"
#include "model/InputRules.h"
#include "tasks/FlowHouse.h"

namespace {
// Turns a table of tasks into a flow, plays it and writes its course as one line of text, so that
// a case of KeepTheirTime needs just a plan and the expected line.
struct Flows : FlowHouse
{
    struct Planned
    {
        // With START in after, the task begins with the flow; with an empty after, it begins only
        // when it is called by name.
        const char *id, *after;
        const char *orAfter = "";
        const char *type = "DUMMY";
        double waitAtEnd = 0;
    };

    // "A0 B1 end2": when each task began, in frames after the tap that started the flow, and when the flow was over.
    std::string Run(const std::vector<Planned> &plan)
    {
        // Counts on from call to call, so that PRUEBA1, PRUEBA2 and so on stay apart though they
        // hang on the same kind of stone.
        static int number = 0;
        Friend &flow = *stone->AddFriend("PRUEBA" + std::to_string(++number));
        for (const Planned &planned : plan) {
            Task &task = *flow.AddTask(planned.id, planned.type, "", "", planned.after);
            task.WaitFramesAtEnd = planned.waitAtEnd;
            if (*planned.orAfter)
                task.AddOrPredecessor(planned.orAfter);
            if (task.TaskType == "CONDITIONAL")
                task.AddCondition("ELSE", "ELEGIDA");
        }
        EXPECT_TRUE(flow.PrepareTasks());

        // Taken before StartFlow, so that a task that starts at once comes out as 0. The counter
        // begins at 100, which leaves a StartFrame of 0 free to mean that a task never began.
        long begin = Engine::NewVersion;
        Engine::StartFlow(&flow);
        // The limit keeps a flow that never ends from hanging the test; it would be told as end20.
        for (int frame = 0; Engine::curFlowFriend && frame < 20; frame++)
            Tick();
        std::string told;
        // Goes by the order of the plan and not of time, hence C2 before A0. Tasks that never
        // began are left out.
        for (const Task *task : flow.Tasks)
            if (task->StartFrame > 0)
                told += task->ID.Text() + std::to_string(task->StartFrame - begin) + ' ';
        return told + "end" + std::to_string(Engine::NewVersion - begin);
    }
};
}

TEST_F(Flows, KeepTheirTime)
{
    // A frame goes through the tasks in the order of the plan. With A, B, C the end of A lets B
    // start in frame 1, and C, which stands later, still gets its turn in that frame. With C
    // first, its turn in frame 1 is over before B starts, so it begins in frame 2.
    const struct
    {
        const char *what;
        std::vector<Planned> plan;
        const char *told;
    } cases[] = {
        {"tasks that stand after what they wait for start in the same frame",
         {{"A", "START"}, {"B", "A"}, {"C", "B"}},
         "A0 B1 C1 end2"},
        {"one that stands before it starts a frame later", {{"C", "B"}, {"A", "START"}, {"B", "A"}}, "C2 A0 B1 end2"},
        {"two idle frames end the flow before a second one of these can start",
         {{"D", "C"}, {"C", "B"}, {"A", "START"}, {"B", "A"}},
         "C2 A0 B1 end2"},
        {"what follows a move waits for the floor", {{"A", "START", "", "MOVE"}, {"B", "A"}}, "A0 B2 end3"},
        {"a wait at the end holds back what follows", {{"A", "START", "", "DUMMY", 3}, {"B", "A"}}, "A0 B4 end5"},
        {"one of the alternatives is enough", {{"A", "START"}, {"B", "NADIE", "A"}}, "A0 B1 end2"},
        {"what waits for a task that is not there never starts", {{"A", "START"}, {"B", "NADIE"}}, "A0 end2"},
        {"without predecessor a task starts by name only, before the one that names it has ended",
         {{"A", "START"}, {"ELEGIDA", ""}, {"OTRA", ""}, {"SI", "A", "", "CONDITIONAL"}, {"B", "ELEGIDA"}},
         "A0 ELEGIDA1 SI1 B1 end2"},
    };
    for (const auto &each : cases)
        EXPECT_EQ(Run(each.plan), each.told) << each.what;
}

// A main flow keeps other main flows out, so the plain start of the second comes to nothing, while
// a free flow runs beside it and is entered once however often it is started.
TEST_F(Flows, OneRunsAtATimeAndFreeOnesBesideIt)
{
    Friend &main = *stone->AddFriend("PRIMERO"), &second = *stone->AddFriend("SEGUNDO"), &free = *stone->AddFriend("LIBRE");
    for (Friend *flow : {&main, &second, &free})
        flow->AddTask("ESPERA", "DATA", "", "", "START"); // goes on until it is stopped

    Engine::StartFlow(&main);
    EXPECT_TRUE(Engine::MouseBlocked);
    Engine::StartFlow(&second);
    Engine::StartFlow(&free, {}, nullptr, true);
    Engine::StartFlow(&free, {}, nullptr, true);
    EXPECT_EQ(Engine::curFlowFriend, &main);
    EXPECT_EQ(Engine::FreeFlows, std::vector{&free});

    // The second waits for the end of the first.
    Engine::FriendToLunch = &second;
    // A frame alone does not start what waits. StopFlows on the first does, within the call, and
    // empties FriendToLunch.
    Tick();
    EXPECT_EQ(Engine::curFlowFriend, &main);
    Engine::StopFlows(&main);
    EXPECT_EQ(main.Tasks[0]->State, Task::Finished);
    EXPECT_EQ(Engine::curFlowFriend, &second);
    EXPECT_EQ(Engine::FriendToLunch, nullptr);

    Engine::StopFlows();
    EXPECT_EQ(Engine::curFlowFriend, nullptr);
    EXPECT_TRUE(Engine::FreeFlows.empty());
    EXPECT_FALSE(Engine::MouseBlocked);
}

// The flow is the main one and a free one at once, so its end has to clear curFlowFriend,
// FreeFlows and the mouse block together. OTRA_VEZ has no predecessor and is not called, so it
// must not hold up the end.
TEST_F(Flows, LeaveEveryPlaceInWhichTheyRun)
{
    Friend &flow = *stone->AddFriend("AMBOS");
    flow.AddTask("PASO", "DUMMY", "", "", "START");
    flow.AddTask("OTRA_VEZ", "DATA", "", "", "");
    Engine::StartFlow(&flow);
    Engine::StartFlow(&flow, {}, nullptr, true);
    Tick();
    Tick();
    EXPECT_EQ(Engine::curFlowFriend, nullptr);
    EXPECT_TRUE(Engine::FreeFlows.empty());
    EXPECT_FALSE(Engine::MouseBlocked);
}

// OTRA_VEZ names the flow it belongs to, so it starts that flow while it is still in FreeFlows.
// One entry must remain and not two, and it must still come to its end.
TEST_F(Flows, AStepThatStartsItsOwnStoryAnewEnds)
{
    Friend &flow = *stone->AddFriend("VUELTA");
    flow.AddTask("PASO", "DUMMY", "", "", "START");
    Task &again = *flow.AddTask("OTRA_VEZ", "FREE_FLOW", "START", "", "");
    again.ItemName = "PIEDRA";
    again.FriendToLunch = "VUELTA";
    Engine::StartFlow(&flow, {}, nullptr, true);
    flow.RunTask("OTRA_VEZ");
    EXPECT_EQ(Engine::FreeFlows, std::vector{&flow});
    Tick();
    Tick();
    EXPECT_TRUE(Engine::FreeFlows.empty());
}

TEST_F(Flows, AStepThatIsCalledAgainStartsAfresh)
{
    Friend &flow = *stone->AddFriend("REPITE");
    Task &walk = *flow.AddTask("CAMINA", "DATA", "", "", "START"); // ends when told, and then closes the floor
    walk.pRefreshTerrain = walk.WaitTerrainUntilFinish = true;
    flow.AddTask("LLEGO", "DATA", "", "", "CAMINA");
    flow.PrepareTasks();
    // With 0 the task is called again before a frame has dealt with its end, with 1 after one
    // frame has passed. Either way the old end must not finish the new run or set off LLEGO.
    for (int framesBetween : {0, 1}) {
        Engine::StartFlow(&flow);
        walk.Finish();
        for (int frame = 0; frame < framesBetween; frame++)
            Tick();
        walk.Start();
        for (int frame = 0; frame < 4; frame++)
            Tick();
        EXPECT_EQ(walk.State, Task::Running);
        EXPECT_EQ(flow.GetTask("LLEGO")->State, Task::Idle);
        Engine::StopFlows();
    }
}

// VACIO has no task that follows START, so it must not stay in FreeFlows, and main must run on.
TEST_F(Flows, AFreeFlowWithoutFirstStepStopsNothingElse)
{
    Friend &main = *stone->AddFriend("PRIMERO"), &empty = *stone->AddFriend("VACIO");
    main.AddTask("ESPERA", "DATA", "", "", "START");
    Engine::StartFlow(&main);
    Engine::StartFlow(&empty, {}, nullptr, true);
    EXPECT_EQ(Engine::curFlowFriend, &main);
    EXPECT_TRUE(Engine::FreeFlows.empty());
}

// While a restriction is set, a flow of an item outside it is replaced by the flow that the
// restriction names. USAR belongs to MOUSE_CUARTO_SALA and not to PIEDRA, so AHORA_NO runs in its
// place.
TEST_F(Flows, ARestrictionAnswersForOtherThings)
{
    Friend &refusal = *stone->AddFriend("AHORA_NO"), &way = *Engine::FindItem("MOUSE_CUARTO_SALA")->AddFriend("USAR");
    refusal.AddTask("ESPERA", "DATA", "", "", "START");
    way.AddTask("ESPERA", "DATA", "", "", "START");
    Task restriction("LIMITE", "ITEM_RESTRICTION", "START", "", refusal, "START");
    restriction.ItemName = "PIEDRA";
    restriction.FriendToLunch = "AHORA_NO";
    Engine::TaskItemRestriction = &restriction;

    Engine::FriendToLunch = &way;
    Engine::LaunchDelayedFriend();
    EXPECT_EQ(Engine::curFlowFriend, &refusal);
    Engine::StopFlows();
    EXPECT_EQ(Engine::curFlowFriend, nullptr) << "it says so once";
    // The % stands for whatever follows, even nothing, and case makes no difference: MOUSE_
    // matches, MOUSE lacks the underscore.
    Engine::AddEnabledItem("mouse_%");
    Engine::StartFlow(&way);
    EXPECT_EQ(Engine::curFlowFriend, &way);

    EXPECT_TRUE(Engine::MatchEnabledItem("MOUSE_"));
    EXPECT_FALSE(Engine::MatchEnabledItem("MOUSE"));
    Engine::RemoveEnabledItem("MOUSE_%");
    EXPECT_FALSE(Engine::MatchEnabledItem("MOUSE_"));

    Engine::StopFlows();
    restriction.ItemName = "TARGET"; // of the story that has set it
    // TARGET is looked up in the flow that the restriction belongs to. That gives the stone, so
    // USAR is refused again now that the pattern is gone.
    refusal.TargetItem = stone;
    Engine::StartFlow(&way);
    EXPECT_EQ(Engine::curFlowFriend, &refusal);
}

// Whoever moves a clip ends the task that waits for its animation; else the story would hang.
TEST_F(Flows, AClipThatIsTakenOverEndsTheTaskThatWaitsForIt)
{
    Friend &flow = *stone->AddFriend("ABRE");
    Task &waits = *flow.AddTask("RUEDA", "DATA", "GOTOANDPLAY", "", "START");
    flow.AddTask("DESPUES", "DATA", "", "", "RUEDA");
    flow.PrepareTasks();
    Engine::StartFlow(&flow);
    // Set by hand to make this a task that waits for an animation: the clip points to its task,
    // and the task to its clip.
    waits.SyncMode = "SYNC";
    waits.AniMovieTarget = waits.mcTarget = stone->Graph();
    stone->Graph()->Set("Task", &waits);

    Engine::TakeOverClip(*stone->mc); // another clip
    EXPECT_EQ(waits.State, Task::Running);
    testing::internal::CaptureStderr();
    Engine::TakeOverClip(*stone->Graph());
    EXPECT_NE(testing::internal::GetCapturedStderr().find("CUARTO_SALA, PIEDRA, ABRE, RUEDA"), std::string::npos);
    EXPECT_EQ(waits.State, Task::Finished);
    Tick();
    EXPECT_EQ(flow.GetTask("DESPUES")->State, Task::Running);
}

// An unknown type, and a known type with an unknown subtype, both end the game when the task
// starts. GameOver is cleared for each, or the first would answer for the second.
TEST_F(Flows, MistakesStopTheGame)
{
    for (const char *type : {"BAILAR", "CHECK_EVENT"}) {
        Engine::GameOver = false;
        stone->AddFriend(type)->AddTask("MAL", type, "NO_HAY", "", "START")->Start();
        EXPECT_TRUE(Engine::GameOver) << type;
    }
}
