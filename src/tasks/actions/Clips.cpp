/*
 * Changes clips for MOVIE tasks and sets masks and alignments. DoMovie finds the clip and keeps it
 * in CurrentMovie; most changes are done at once and finish the task. A fade or a turn over
 * several frames sets the state to Stepped instead, and StepMovie then moves it on until Approach
 * reports the target. An animation that is waited for leaves AniMovieTarget set, which tells
 * DoMovie not to finish. DoMask and DoAlign each do their work in one go.
 */
#include "clips/FrameScripts.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "tasks/Actions.h"
#include "tasks/Watchers.h"
#include <algorithm>
#include <cmath>

// The argument may resolve to a clip or to text; text is taken as a path from the root or the
// current room. Null if neither leads to a clip.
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
    std::string frame = goes ? task.Resolve(task.FrameLabel) : "";
    // A frame is a label of the clip or a number from 1 up. Text that is neither reads as 0 and is
    // refused.
    if (goes && !clip.HasLabel(frame) && Text::ToNumber(frame).value_or(0) < 1) {
        task.GiveUp("the clip " + clip.Name() + " has no frame " + frame);
        return false;
    }

    // The clip gets a dummy task before it moves, so frames passed on the way are not credited to
    // this task or to an earlier one.
    Engine::TakeOverClip(clip);
    clip.Set("Task", Engine::DummyTask);
    if (goes)
        plays ? clip.GoToAndPlay(frame) : clip.GoToAndStop(frame);
    else
        plays ? clip.Play() : clip.Stop();
    // Fast tests jump to the end frame, and from here on the task is treated as one that neither
    // plays nor waits.
    if (plays && Main::FastTesting && Main::FastTestingSkipAnimations) {
        clip.GoToAndStop(Clips::AnimationEnd(clip));
        plays = waits = false;
    }
    clip.Set("IsPlaying", plays);
    if (plays)
        clip.Set("Task", &task); // also of a task that does not wait: it stops the clip at the end
    // Drops the target of an earlier run; only WaitForEnd sets it again.
    task.AniMovieTarget = nullptr;
    return !waits || WaitForEnd(task, clip);
}

bool Actions::WaitForEnd(Task &task, Clip &clip)
{
    clip.Set("Task", &task);
    // A clip that stands still or has no end frame would keep the task waiting for ever, so it
    // gives up at once.
    if (!clip.Playing() || !Clips::AnimationEnd(clip)) {
        task.GiveUp("nothing ends the animation of " + clip.Name() + " that begins on frame " + std::to_string(clip.Frame()));
        return false;
    }
    task.AniMovieTarget = &clip;
    return true;
}

// --- opacity, rotation, order

void Actions::ChangeAlpha(Task &task)
{
    Clip &clip = *task.CurrentMovie;
    bool fades = task.SubType == "ALPHA_TWEEN" || (task.SubType == "ALPHA" && task.AlphaMode != "DIRECT");
    double from = task.FromAlpha / 100, to = task.ToAlpha / 100;
    if (fades && !Main::FastTesting) {
        // TweenFrames wins over DeltaAlpha: from 100 to 0 in 20 frames gives a step of 0.05.
        // Without it, a DeltaAlpha of 5 is read as percent and becomes 0.05 too, while 1 or less
        // is already a fraction.
        double step = std::abs(task.DeltaAlpha.value_or(0));
        if (task.TweenFrames)
            step = *task.TweenFrames > 0 ? std::abs(to - from) / *task.TweenFrames : 0;
        else if (step > 1) // in percent
            step /= 100;
        if (step > 0) {
            // Only the sign comes from the direction. What is stored is a fraction, so a repeated
            // run reads the same size again.
            task.DeltaAlpha = std::copysign(step, to - from);
            task.State = Task::Stepped;
            return clip.SetAlpha(from);
        }
    }
    // A fade without a step, because it has 0 frames or equal ends, lands on its target here. A
    // direct change reads val in percent, and text that is no number means fully opaque.
    clip.SetAlpha(fades ? to : Text::ToNumber(task.val.Joined()).value_or(100) / 100);
    task.Finish();
}

void Actions::StepAlpha(Task &task)
{
    double alpha = task.CurrentMovie->Alpha();
    const bool arrives = Approach(alpha, task.DeltaAlpha.value_or(0), task.ToAlpha / 100);
    task.CurrentMovie->SetAlpha(alpha);
    if (arrives)
        task.Finish();
}

static void Rotate(Task &task, Clip &clip)
{
    // ROTATE_DIRECT needs both as well, although it uses only the delta.
    if (!task.TweenFrames || !task.RotationDelta)
        return task.HaltOn("a rotation needs TweenFrames and RotationDelta");
    task.InitialRotation = task.CurRotation = clip.Rotation();
    // The delta counts from where the clip stands: at 30 degrees, with 90 over 10 frames, it turns
    // 9 at a time and ends at 120.
    task.FinalRotation = clip.Rotation() + *task.RotationDelta;
    if (task.SubType == "ROTATE_TWEEN" && !Main::FastTesting && *task.TweenFrames > 0) {
        task.DeltaRotate = *task.RotationDelta / *task.TweenFrames;
        task.State = Task::Stepped;
        return;
    }
    clip.SetRotation(*task.FinalRotation);
    task.Finish();
}

static void StepRotation(Task &task)
{
    double rotation = task.CurRotation.value_or(0);
    const bool arrives = Actions::Approach(rotation, task.DeltaRotate.value_or(0), task.FinalRotation.value_or(rotation));
    task.CurRotation = rotation; // the clip's own begins anew after half a turn
    task.CurrentMovie->SetRotation(rotation);
    if (arrives)
        task.Finish();
}

void Actions::Mirror(const Task &task, Clip &clip)
{
    // Only the sign changes, so a clip scaled to 0.8 becomes -0.8 and keeps its size.
    clip.SetScaleX(std::copysign(clip.ScaleX(), task.Orientation == "POSITIVE" ? 1 : -1));
}

void Actions::Restack(const Task &task, Clip &clip)
{
    Clip *parent = clip.Parent();
    if (!parent)
        return;
    bool hasBackdrop = parent->ChildAt(0)->GetKind() == Clip::Kind::Shape;
    // The flag serves as an index: a shape at the very bottom stays there and the clip goes to 1,
    // otherwise to 0.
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
        // Either the task has given up, or it waits for its animation; neither may be finished
        // here.
        if (!ShowFrames(task, *clip) || task.AniMovieTarget)
            return;
    } else if (what == "VISIBLE")
        clip->SetVisible(task.VisibleValue.IsTrue());
    else if (what == "ORIENTATION")
        Mirror(task, *clip);
    else if (what == "BRING_FORWARD" || what == "SEND_BACKWARD")
        Restack(task, *clip);
    else if (what == "HIDE_AUXILIAR")
        clip->ShowChildren({"mcFront", "mcBase", "mcDrag", "mcTarget", "mcPanel", "mcSincro", "mcRoll"}, false);
    else
        return task.GiveUp("nothing can be changed by " + what.Text());
    task.Finish();
}

void Actions::StepMovie(Task &task)
{
    // Without a clip there is nothing left to step, and the task would never arrive.
    if (!task.CurrentMovie)
        task.Finish();
    else if (task.SubType == "ROTATE_TWEEN")
        StepRotation(task);
    else
        StepAlpha(task);
}

void Actions::EndMovie(Task &task)
{
    if (task.SyncMode == "SYNC" && task.AniMovieTarget && !task.AniMovieTarget->Playing()) // else it still has to rest there
        task.AniMovieTarget->Set("Task", {});
}

// --- masks

void Actions::DoMask(Task &task)
{
    auto find = [&](const Value &path) { return Engine::curScene->FindMovie(Engine::ResolveTaskArgument(path, &task).Joined()); };
    Clip *masked = find(task.val), *mask = task.SubType == "START" ? find(task.MovieName.Text()) : nullptr;
    // START needs both clips. END leaves the mask null, and setting that takes the old one off.
    if (masked && (mask || task.SubType == "END")) {
        masked->SetMask(mask);
        auto &masks = Engine::Masks;
        // Keeps one true record for each masked clip. If A changes from mask M to N, the pair A
        // and M no longer agrees with the clip and goes, then A and N is added. After END nothing
        // is added.
        std::erase_if(masks, [](const Engine::MaskedClip &each) { return each.masked->Mask() != each.mask; });
        if (Engine::MaskedClip now{masked, mask}; mask && std::find(masks.begin(), masks.end(), now) == masks.end())
            masks.push_back(now);
    }
    task.Finish();
}

// --- one like the other

static bool IsCharacter(const Clip *clip)
{
    // Null is no character, so in the two character cases a missing clip halts the task instead of
    // letting it give up.
    return clip && Engine::FindMovieCharacter(clip->Name());
}

void Actions::DoAlign(Task &task)
{
    Word what = task.SubType;
    Clip *model, *clip;
    if (what == "POSITION_ITEM") {
        auto find = [&](Word name) {
            const Item *item = Engine::FindItem(name.Text(), &task);
            return item ? item->mc : nullptr;
        };
        model = find(task.ItemName.value_or(""));
        clip = find(task.TargetName);
    } else {
        model = FindClip(task.MovieName, task);
        clip = FindClip(task.TargetMovieName.value_or(""), task);
    }

    if (what == "POSITION_ITEM" || what == "POSITION_MOVIE_CHAR") {
        if (!IsCharacter(model) || !IsCharacter(clip)) {
            task.Finish();
            return task.HaltOn("it turns one character like another, and one of them is none");
        }
        // These two types only turn the character; its place stays the same. Without a stored
        // orientation nothing happens.
        const std::string *facing = model->Get("LastOrientation").Text();
        Item *turned = what == "POSITION_ITEM" ? Item::Of(clip) : Engine::FindMovieCharacter(clip->Name())->CurItem;
        if (facing && turned)
            Engine::curScene->SetStandFrame(*facing, turned);
    } else if (!model || !clip)
        return task.GiveUp("one of its clips does not exist");
    if (what == "X" || what == "XY")
        clip->SetX(model->X());
    if (what == "Y" || what == "XY")
        clip->SetY(model->Y());

    // A value given by the task stands. If it is unset, proximity is processed only when the moved
    // clip belongs to a character.
    if (const Item *item = Item::Of(clip); item && !task.ProcessProximity)
        task.ProcessProximity = item->IsCharacter;
    task.Finish();
    // Comes after the move, so that it works with the clip's new place.
    if (task.ProcessProximity.value_or(false))
        Engine::ProcessProximity(*clip, true);
}
