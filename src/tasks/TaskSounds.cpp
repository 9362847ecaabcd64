/*
 * Starts, follows and ends the sounds of tasks. DoSound starts one through Play, which ties the
 * task to its channel; the end comes from the channel's callback, a STOP task, StopTaskSounds or
 * FollowSound, and passes through SoundIsOver. Engine::SoundTasks, filled by EnlistSound, is the
 * list that stopping, pausing and resuming walk. Pausing drops the channel but keeps PlayingSound,
 * and resuming relies on that.
 */
#include "tasks/TaskSounds.h"
#include "model/Engine.h"
#include "model/Music.h"
#include "model/Resolver.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Sound.h"
#include "runtime/Text.h"
#include "tasks/Actions.h"

static void SoundIsOver(Task &task)
{
    task.PlayingSound = false;
    task.Channel = nullptr;
    // Only a SINCRONO task is still running here; DoSound finished an ASINCRONO one as soon as its
    // sound was started.
    if (task.SubType == "SINCRONO" && task.State == Task::Running)
        task.Finish();
}

static void Play(Task &task, double startMs)
{
    task.Channel = Engine::PlayLibrarySound(
        task.SoundName,
        {.loops = task.SoundLoops, .startMs = startMs, .isEffect = true, .task = task.SubType == "ASINCRONO" ? &task : nullptr});
    task.PlayingSound = task.Channel;
    // The callback holds the task by reference, so the task has to outlive its channel.
    if (task.Channel)
        task.Channel->WhenComplete = [&task] { SoundIsOver(task); };
}

static void FinishWithoutSound(Task &task)
{
    // With FramesAtEnd 5 and FramesIfNoSound 20 the task gets 25 frames of waiting in place of the
    // sound.
    task.WaitFramesAtEnd = task.FramesAtEnd + task.FramesIfNoSound;
    task.Finish();
}

static void StopSound(const Task &task)
{
    auto nameOf = [](const Task &any) { return Engine::ResolveTaskArgument(any.SoundName.Text()); };
    bool found = false;
    for (Task *other : Engine::SoundTasks)
        if (other->Channel && nameOf(*other) == nameOf(task)) {
            other->Channel->Stop();
            SoundIsOver(*other);
            found = true;
        }
    // Scene music is tried only when no task's channel carries that name.
    if (!found && Engine::PlayingSceneMusic && Engine::curScene->AmbientalSound == task.SoundName)
        Engine::curScene->StopSceneMusic();
}

void Actions::EnlistSound(Task &task)
{
    Engine::SoundTasks.push_back(&task);
}

void Actions::DoSound(Task &task)
{
    if (!Sound::HasOutput())
        return FinishWithoutSound(task);
    if (task.swStopMusic.value_or(false))
        Engine::StopAllSounds();

    if (task.SubType == "ASINCRONO" || task.SubType == "SINCRONO") {
        Engine::SoundTask = &task;
        task.PlayingSoundID = task.SoundName;
        task.StalledFrames = 0;
        task.LastChannelPosition = -1;
        Play(task, 0);
        if (task.SubType == "ASINCRONO")
            task.Finish();
        else if (!task.Channel)
            FinishWithoutSound(task);
    } else if (task.SubType == "STOP") {
        StopSound(task);
        task.Finish();
    } else if (task.SubType == "SCENE_VOLUME") {
        Engine::SceneMusicVolume = Text::ToNumber(task.val.Joined()).value_or(1);
        if (Engine::SceneMusicChannel)
            Engine::SceneMusicChannel->SetVolume(Engine::SceneMusicVolume);
        task.Finish();
    } else
        task.HaltOn("a sound cannot do " + task.SubType.Text());
}

void Engine::StopTaskSounds()
{
    for (Task *task : SoundTasks)
        if (task->Channel) {
            task->Channel->Stop();
            SoundIsOver(*task);
        }
}

void Engine::PauseTaskSounds()
{
    for (Task *task : SoundTasks)
        if (task->Channel) {
            task->PlayingSoundPosition = task->Channel->Position();
            task->Channel->Stop();
            task->Channel = nullptr; // it still counts as playing: that is how it is found again
        }
}

// Belongs after PauseTaskSounds: a task that still has a channel would be given a second one. A
// sound with one loop goes on where it stopped; with another loop count it begins again at 0.
void Engine::ResumeTaskSounds()
{
    for (Task *task : SoundTasks)
        if (task->PlayingSound)
            Play(*task, task->SoundLoops == 1 ? task->PlayingSoundPosition : 0);
}

// A sound that no longer moves is over.
void Actions::FollowSound(Task &task)
{
    constexpr int patience = 50;
    if (task.SubType != "SINCRONO")
        return;
    if (task.Channel) {
        double position = task.Channel->Position();
        task.StalledFrames = position == task.LastChannelPosition ? task.StalledFrames + 1 : 0;
        task.LastChannelPosition = position;
        // The count starts again at 0 with each movement; the 51st reading in a row without one
        // gets past this line.
        if (task.StalledFrames <= patience)
            return;
        task.Channel->Stop();
    }
    SoundIsOver(task);
}
