/*
 * Checks when a playing animation lets its flow go on, and what happens when it is cut short or
 * cannot play. AnimationTest runs the same four tests over a table of animations: PLAY starts one,
 * and NEXT, which waits for PLAY, adds the flag LISTO, so the frames until that flag appears
 * measure how long the flow was held. PoseTest takes the single cases and reads the task's state
 * directly. With SyncMode "SYNC" the flow waits for the end frame; without it the clip plays on
 * beside the flow.
 */
#include "Stable.h"

namespace {
struct Animation
{
    const char *type, *thing, *clip, *label;
    int from, end;
};
// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of
// Animation; failures then name the animation instead of printing raw bytes.
void PrintTo(const Animation &animation, std::ostream *out)
{
    *out << animation.thing << ' ' << animation.label;
}
const Animation animations[] = {
    {"ITEM", "BRUJA", "mcCuartoEstablo.mcBruja.mcGraph", "Levanta", 3, 13},
    {"ITEM", "BRUJA", "mcCuartoEstablo.mcBruja.mcGraph", "Ataca", 14, 18},
    {"ITEM", "COFRE", "mcCuartoEstablo.mcCofre.mcGraph", "Cae", 2, 10},
    {"ITEM", "CURRENT_CHARACTER", "mcCuartoEstablo.mcTamsel", "Baja", 53, 71},
    {"MOVIE", "mcCofre.mcGraph", "mcCuartoEstablo.mcCofre.mcGraph", "Cae", 2, 10},
};

// The members initialise in the order they are declared: clip needs animation, and play needs both
// animation and flow. Reordering them would read references that are not bound yet.
struct AnimationTest : Stable, testing::WithParamInterface<Animation>
{
    const Animation &animation = GetParam();
    Clip &clip = At(animation.clip);
    Friend &flow = Flow("ESCENA");
    Task &play = Add(flow, "PLAY", animation.type, "GOTOANDPLAY");

    AnimationTest()
    {
        (play.TaskType == "ITEM" ? *(play.ItemName = "") : play.MovieName) = animation.thing;
        play.FrameLabel = animation.label;
        Add(flow, "NEXT", "ACTION", "ADD", "LISTO", "PLAY");
    }
    int FramesUntilReady()
    {
        int frames = 0;
        // The limit of 100 turns a flow that never goes on into a failed comparison instead of an
        // endless loop.
        while (!Engine::HasAction("LISTO") && frames < 100)
            Frames(1), frames++;
        return frames;
    }
};
}

TEST_P(AnimationTest, HoldsItsFlowUntilItsOwnEnd)
{
    play.SyncMode = "SYNC";
    play.FramesAtEnd = 3;
    Run(flow);
    EXPECT_EQ(clip.Frame(), animation.from);
    // The 3 frames held at the end are taken off first. Levanta runs from 3 to 13, so LISTO must
    // come after 13 frames, 10 of them for playing; a task that refreshes the terrain takes 2
    // more.
    EXPECT_EQ(FramesUntilReady() - 3, animation.end - animation.from + (play.pRefreshTerrain ? 2 : 0));
    EXPECT_EQ(clip.Frame(), animation.end);
    Frames(5);
    EXPECT_EQ(clip.Frame(), animation.end);
    EXPECT_FALSE(Engine::curFlowFriend);
}

TEST_P(AnimationTest, RunsToItsEndBesideAFlowThatDoesNotWait)
{
    Run(flow);
    EXPECT_LE(FramesUntilReady(), 1);
    Frames(30);
    EXPECT_EQ(clip.Frame(), animation.end);
    EXPECT_FALSE(clip.Playing());
}

TEST_P(AnimationTest, GivesWayAndSaysSo)
{
    play.SyncMode = "SYNC";
    Run(flow);
    Frames(2);
    testing::internal::CaptureStderr();
    Do(animation.type, "GOTOANDSTOP", "", [&](Task &task) {
        task.ItemName = play.ItemName;
        task.MovieName = play.MovieName;
        task.FrameLabel = "1";
    });
    EXPECT_NE(testing::internal::GetCapturedStderr().find("BRUJA, ESCENA, PLAY: "), std::string::npos);
    EXPECT_LE(FramesUntilReady(), 3);
    EXPECT_EQ(clip.Frame(), 1);
}

TEST_P(AnimationTest, EndsAtOnceWithoutItsLabelOrItsEnd)
{
    play.SyncMode = "SYNC";
    for (const char *frame : {"NoHay", "", "100"}) {
        // The flag of the round before would make FramesUntilReady return 0 without waiting.
        Engine::RemoveAction("LISTO");
        play.FrameLabel = frame;
        testing::internal::CaptureStderr();
        Run(flow);
        EXPECT_NE(testing::internal::GetCapturedStderr().find("BRUJA, ESCENA, PLAY: "), std::string::npos) << frame;
        EXPECT_LE(FramesUntilReady(), 3) << frame;
        Frames(5);
    }
}
INSTANTIATE_TEST_SUITE_P(All, AnimationTest, testing::ValuesIn(animations),
                         [](const auto &info) { return info.param.type + std::to_string(info.index); });

namespace {
struct PoseTest : Stable
{
};
}

TEST_F(PoseTest, ALookThatPlaysIsWaitedFor)
{
    Task &look = Do("ITEM", "GRAPH_FRAME", "Levanta", [](Task &task) {
        task.ItemName = "BRUJA";
        task.GraphPlayMode = "PLAY";
        task.SyncMode = "SYNC";
    });
    Frames(9);
    EXPECT_EQ(look.State, Task::Running);
    Frames(1);
    EXPECT_EQ(look.State, Task::Finished);
    EXPECT_EQ(At("mcCuartoEstablo.mcBruja.mcGraph").Frame(), 13);
}

TEST_F(PoseTest, TurningSomebodyEndsTheAnimationThatIsWaitedFor)
{
    Task &play = Do("ITEM", "GOTOANDPLAY", "", [](Task &task) {
        task.ItemName = "TAMSEL";
        task.FrameLabel = "Baja";
        task.SyncMode = "SYNC";
    });
    Frames(2);
    EXPECT_EQ(play.State, Task::Running);
    stable->SetStandFrame("LEFT", girl);
    EXPECT_EQ(play.State, Task::Finished);
    EXPECT_EQ(girl->mc->Frame(), 98);
}

// Otherwise the picture on which one waits for the next step would end a task that is only beginning.
TEST_F(PoseTest, AnEndFrameThatIsOnlyShownEndsNothing)
{
    // Frame 13 is where Levanta ends, yet here it is the start: the task must run on to 18, the
    // end of Ataca, five frames later.
    Task &play = Do("ITEM", "GOTOANDPLAY", "", [](Task &task) {
        task.ItemName = "BRUJA";
        task.FrameLabel = "13";
        task.SyncMode = "SYNC";
    });
    EXPECT_EQ(play.State, Task::Running);
    Frames(5);
    EXPECT_EQ(play.State, Task::Finished);
    EXPECT_EQ(witch->Graph()->Frame(), 18);
}

TEST_F(PoseTest, WhatGoesOnFromWhereItStandsIsWaitedForToo)
{
    chest->Graph()->GoToAndStop("Cae");
    Task &play = Do("ITEM", "PLAY", "", [](Task &task) {
        task.ItemName = "COFRE";
        task.SyncMode = "SYNC";
    });
    Frames(7);
    EXPECT_EQ(play.State, Task::Running);
    Frames(4);
    EXPECT_EQ(play.State, Task::Finished);
    EXPECT_EQ(chest->Graph()->Frame(), 10);
}

// A trap breaks a flow off, and the player tries again at once.
TEST_F(PoseTest, AnAnimationOfTheLastTryEndsNothingInTheNext)
{
    for (const char *mode : {"SYNC", "ASYNC"}) {
        Friend &flow = Flow(std::string("OTRA_VEZ_") + mode);
        Add(flow, "WAIT", "DUMMY", "").FramesAtEnd = 3;
        Task &play = Add(flow, "PLAY", "ITEM", "GOTOANDPLAY", "", "WAIT");
        play.ItemName = "BRUJA";
        play.FrameLabel = "Levanta";
        play.SyncMode = mode;
        Run(flow);
        // Frame 11 is two short of Levanta's end at 13. If the old animation kept playing, it
        // would arrive there during the 3 frames of WAIT in the next run, when PLAY must still be
        // Idle.
        while (witch->Graph()->Frame() != 11)
            Frames(1);
        Engine::ProcessingExitFrame = true;
        Engine::StopFlows();
        Engine::ProcessingExitFrame = false;
        Run(flow);
        Frames(3);
        EXPECT_EQ(play.State, Task::Idle) << mode;
        EXPECT_FALSE(witch->Graph()->Playing()) << mode;
        Frames(5);
        EXPECT_TRUE(witch->Graph()->Playing()) << mode;
        // Stops the flow and lets the frames run out, so that the second mode starts with the
        // witch at rest.
        Engine::StopFlows();
        Frames(20);
    }
}
