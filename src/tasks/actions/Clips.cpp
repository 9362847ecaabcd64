#include "clips/FrameScripts.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "tasks/Actions.h"
#include "tasks/Resolver.h"
#include "tasks/Task.h"
#include "tasks/Watchers.h"
#include <cmath>

Clip *Actions::FindClip(Word path, Task &task)
{
    Value found = Engine::ResolveTaskArgument(path.Text(), &task, true);
    if (Clip *clip = found.AsClip())
        return clip;
    return found.Text() ? Watchers::FindMovieByPath(*found.Text()) : nullptr;
}

// --- frames

// An animation that is waited for ends on one of the clip's own end frames. Until it has begun, none of them counts.
bool Actions::ShowFrames(Task &task, Clip &clip)
{
    bool plays = Text::Contains(task.SubType, "PLAY"), goes = Text::Contains(task.SubType, "GOTO");
    bool waits = plays && task.SyncMode == "SYNC";
    std::string frame = goes ? Engine::ResolveTaskArgument(task.FrameLabel.Text(), &task).Joined() : "";
    if (goes && !clip.HasLabel(frame) && Text::ToNumber(frame).value_or(0) < 1) {
        task.GiveUp("the clip " + clip.Name() + " has no frame " + frame);
        return false;
    }

    Engine::TakeOverClip(clip);
    clip.Set("Task", Engine::DummyTask);
    if (goes)
        plays ? clip.GoToAndPlay(frame) : clip.GoToAndStop(frame);
    else
        plays ? clip.Play() : clip.Stop();
    if (plays && Main::FastTesting && Main::FastTestingSkipAnimations) {
        clip.GoToAndStop(Clips::AnimationEnd(clip));
        plays = waits = false;
    }
    clip.Set("IsPlaying", plays);
    if (plays)
        clip.Set("Task", &task); // also of a task that does not wait: it stops the clip at the end
    if (waits && !(clip.Playing() && Clips::AnimationEnd(clip))) {
        task.GiveUp("nothing ends the animation of " + clip.Name() + " that begins on frame " + std::to_string(clip.Frame()));
        return false;
    }
    task.AniMovieTarget = waits ? &clip : nullptr;
    return true;
}

// --- opacity, rotation, order

void Actions::ChangeAlpha(Task &task)
{
    Clip &clip = *task.CurrentMovie;
    bool fades = task.SubType == "ALPHA_TWEEN" || (task.SubType == "ALPHA" && task.AlphaMode != "DIRECT");
    double from = task.FromAlpha / 100, to = task.ToAlpha / 100;
    if (fades && !Main::FastTesting) {
        double step = std::abs(task.DeltaAlpha.value_or(0));
        if (task.TweenFrames)
            step = *task.TweenFrames > 0 ? std::abs(to - from) / *task.TweenFrames : 0;
        else if (step > 1) // in percent
            step /= 100;
        if (step > 0) {
            task.DeltaAlpha = std::copysign(step, to - from);
            task.State = Task::Stepped;
            return clip.SetAlpha(from);
        }
    }
    clip.SetAlpha(fades ? to : Text::ToNumber(task.val.Joined()).value_or(100) / 100);
    task.Finish();
}

static void Rotate(Task &task, Clip &clip)
{
    if (!task.TweenFrames || !task.RotationDelta)
        return task.HaltOn("a rotation needs TweenFrames and RotationDelta");
    task.InitialRotation = task.CurRotation = clip.Rotation();
    task.FinalRotation = clip.Rotation() + *task.RotationDelta;
    if (task.SubType == "ROTATE_TWEEN" && !Main::FastTesting && *task.TweenFrames > 0) {
        task.DeltaRotate = *task.RotationDelta / *task.TweenFrames;
        task.State = Task::Stepped;
        return;
    }
    clip.SetRotation(*task.FinalRotation);
    task.Finish();
}

void Actions::Mirror(const Task &task, Clip &clip)
{
    clip.SetScaleX(std::copysign(clip.ScaleX(), task.Orientation == "POSITIVE" ? 1 : -1));
}

void Actions::Restack(const Task &task, Clip &clip)
{
    Clip *parent = clip.Parent();
    if (!parent)
        return;
    bool hasBackdrop = parent->ChildAt(0)->GetKind() == Clip::Kind::Shape;
    parent->MoveChild(&clip, task.SubType == "BRING_FORWARD" ? parent->ChildCount() - 1 : hasBackdrop);
}

// --- MOVIE: any clip, by its path

void Actions::DoMovie(Task &task)
{
    Clip *clip = task.CurrentMovie = FindClip(task.MovieName, task);
    if (!clip)
        return task.GiveUp("there is no clip " + task.MovieName.Text());
    Word what = task.SubType;
    if (what.IsOneOf({"ALPHA", "ALPHA_TWEEN", "ALPHA_DIRECT"}))
        return ChangeAlpha(task);
    if (what.IsOneOf({"ROTATE_TWEEN", "ROTATE_DIRECT"}))
        return Rotate(task, *clip);

    if (what.IsOneOf({"GOTOANDPLAY", "GOTOANDSTOP", "PLAY", "STOP"})) {
        if (!ShowFrames(task, *clip) || task.AniMovieTarget)
            return;
    } else if (what == "VISIBLE")
        clip->SetVisible(task.VisibleValue.IsTrue());
    else if (what == "ORIENTATION")
        Mirror(task, *clip);
    else if (what == "BRING_FORWARD" || what == "SEND_BACKWARD")
        Restack(task, *clip);
    else if (what == "HIDE_AUXILIAR") {
        for (const char *name : {"mcFront", "mcBase", "mcDrag", "mcTarget", "mcPanel", "mcSincro", "mcRoll"})
            if (Clip *part = clip->Child(name))
                part->SetVisible(false);
    } else
        return task.GiveUp("nothing can be changed by " + what.Text());
    task.Finish();
}
