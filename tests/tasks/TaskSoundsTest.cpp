/*
 * Checks how flows wait for sounds, on a silent device and with a clock that the tests push on by
 * hand. FramesHeard puts a task behind the sound, starts the flow and counts the frames until that
 * task runs.
 */
#include "tasks/TaskSounds.h"
#include "TestFolder.h"
#include "Wav.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Storage.h"
#include "tasks/FlowHouse.h"

namespace {
struct TaskSounds : FlowHouse
{
    TestFolder folder;
    Friend &flow = *stone->AddFriend("SUENA");

    TaskSounds()
    {
        Storage::Write(folder / "puerta.wav", Wav(400, 22050, {8000}));
        Clock::CountFrames(0);
        EXPECT_EQ(Sound::Open(folder.path, Sound::Device::Silent), "");
    }
    Task &Add(Word id, Word type, Word subType, Word after)
    {
        Task &task = *flow.AddTask(id, type, subType, "", after);
        task.SoundName = "puerta";
        return task;
    }
    static void Frame()
    {
        // The clock goes first and the completions next, so that the tick already knows of a sound
        // that has ended in this frame.
        Clock::Advance(40);
        Sound::SendCompletions();
        Tick();
    }
    // Frames until the story goes on after the sound.
    int FramesHeard(void (*frame)() = Frame)
    {
        // The test must have added a task named SONIDO before. The result is 0 if LUEGO is not
        // running within 99 frames.
        Add("LUEGO", "DATA", "", "SONIDO");
        EXPECT_TRUE(flow.PrepareTasks());
        Engine::StartFlow(&flow);
        for (int count = 1; count < 100; count++) {
            frame();
            if (flow.GetTask("LUEGO")->State == Task::Running)
                return count;
        }
        return 0;
    }
};
}

TEST_F(TaskSounds, TheStoryWaitsForTheEnd)
{
    Add("SONIDO", "SOUND", "SINCRONO", "START");
    // The file lasts 400 ms, at 40 ms a frame.
    EXPECT_EQ(FramesHeard(), 10);
}

TEST_F(TaskSounds, TheStoryWaitsAWhileForOneThatIsMissing)
{
    Task &task = Add("SONIDO", "SOUND", "SINCRONO", "START");
    task.SoundName = "nada";
    task.FramesIfNoSound = 5;
    EXPECT_EQ(FramesHeard(), 6);
    Engine::StopFlows();
    task.Start();
    EXPECT_EQ(task.WaitFramesAtEnd, 5) << "no longer each time";
}

TEST_F(TaskSounds, TheStoryDoesNotWaitForOneThatHasStalled)
{
    Add("SONIDO", "SOUND", "SINCRONO", "START");
    // Tick alone leaves the clock standing, so the sound never reaches its end, and still the
    // story must go on.
    EXPECT_EQ(FramesHeard(Tick), 52);
}

TEST_F(TaskSounds, OneTaskStopsAllOfAName)
{
    Task &one = Add("UNO", "SOUND", "ASINCRONO", ""), &two = Add("DOS", "SOUND", "ASINCRONO", "");
    one.Start();
    two.Start();
    // An ASINCRONO task ends at once while its sound plays on, so STOP has to find the sounds of
    // finished tasks by their name.
    EXPECT_EQ(one.State, Task::Finished);
    EXPECT_TRUE(one.PlayingSound && two.PlayingSound);
    Add("CALLA", "SOUND", "STOP", "").Start();
    EXPECT_FALSE(one.PlayingSound || two.PlayingSound);
}

TEST_F(TaskSounds, GoOnAfterAPause)
{
    Task &once = Add("UNO", "SOUND", "ASINCRONO", ""), &loop = Add("DOS", "SOUND", "ASINCRONO", "");
    loop.SoundLoops = 3;
    once.Start();
    loop.Start();
    Clock::Advance(120);
    Engine::PauseTaskSounds();
    // Longer than the sound itself, so that time counted during the pause would show. The single
    // sound goes on from 120 ms, the looped one begins again at 0.
    Clock::Advance(5000);
    Engine::ResumeTaskSounds();
    EXPECT_NEAR(once.Channel->Position(), 120, 1);
    EXPECT_NEAR(loop.Channel->Position(), 0, 1);
}
