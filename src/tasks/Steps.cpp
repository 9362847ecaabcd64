/*
 * Moves tasks that take time forward by one frame. Task::Process finds the row for the task's type
 * and subtype and calls its step, which advances values kept in the task, copies them to the clip
 * and mostly calls Finish on arrival. As progress lives in the task and not in the step functions,
 * it can be taken up again from any frame.
 */
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/FullScreen.h"

// What takes time moves on by one step in each frame, and ends its task itself.
namespace {
// True when it is there; it never passes its target. Where nothing moves it is there at once.
bool Approach(double &value, double step, double target)
{
    constexpr double hair = 1e-6; // many equal steps add up to a little less or more
    value += step;
    // The rest is measured in the direction of the step. From 0.75 by 0.1 to 1 the values are
    // 0.85, 0.95 and then 1.05, which is past the target and is set to 1.
    if (step != 0 && (step < 0 ? value - target : target - value) > hair)
        return false;
    value = target;
    return true;
}

void StepAlpha(Task &task)
{
    double alpha = task.CurrentMovie->Alpha();
    // ToAlpha is in percent, so 50 means 0.5, while DeltaAlpha is already on the clip's scale from
    // 0 to 1. Without a delta the target is reached in one step.
    bool done = Approach(alpha, task.DeltaAlpha.value_or(0), task.ToAlpha / 100);
    task.CurrentMovie->SetAlpha(alpha);
    if (done)
        task.Finish();
}

void StepRotate(Task &task)
{
    double rotation = task.CurRotation.value_or(0);
    // Without a FinalRotation the present angle is the target, and the task ends in this frame
    // without turning.
    bool done = Approach(rotation, task.DeltaRotate.value_or(0), task.FinalRotation.value_or(rotation));
    task.CurRotation = rotation; // the clip's own begins anew after half a turn
    task.CurrentMovie->SetRotation(rotation);
    if (done)
        task.Finish();
}

bool ApproachBoth(Task &task)
{
    // Both axes are stepped before either result is used. One that arrives first stays put: at 10
    // with step 5 and target 10 it goes to 15 and is set back to 10.
    bool x = Approach(task.CurrentX, task.DeltaX, task.TargetX.value_or(task.CurrentX));
    bool y = Approach(task.CurrentY, task.DeltaY, task.TargetY.value_or(task.CurrentY));
    if (task.SortSceneDepths)
        Engine::CheckVisibilityEnterFrame = true;
    return x && y;
}

void StepResize(Task &task)
{
    bool done = ApproachBoth(task);
    // Here CurrentX and CurrentY hold width and height, not a place.
    task.MovingClip->SetWidth(task.CurrentX);
    task.MovingClip->SetHeight(task.CurrentY);
    if (done)
        task.Finish();
}

void StepMove(Task &task)
{
    Clip &clip = *task.MovingClip;
    bool done = ApproachBoth(task);
    clip.SetX(task.CurrentX);
    clip.SetY(task.CurrentY);
    if (task.ProcessProximity.value_or(false))
        Engine::ProcessProximity(clip, true);
    if (Item *item = clip.Get("Parent").As<Item>())
        item->UpdateBounds();
    if (done) {
        // The mark is taken off before Finish, so whatever the end sets going finds the clip at
        // rest.
        clip.Set("Moving", {});
        task.Finish();
    }
}

// The last step places it exactly, and the room keeps the view.
void StepZoom(Task &task)
{
    Clip &room = *task.MovingClip;
    // Deltas are subtracted. From scale 1 to 2 in 4 frames the delta is -0.25: 1.25, 1.5, 1.75,
    // and the last frame takes the target itself. With 0 frames nothing moves, but the view is
    // stored and the task ends.
    double frame = task.CurZoomFrame.value_or(0), frames = task.ZoomFrames.value_or(0);
    if (frame < frames) {
        task.CurZoomFrame = ++frame;
        bool isLast = frame >= frames;
        room.SetScaleX(isLast ? task.TargetXScale : room.ScaleX() - task.DeltaXScale);
        room.SetScaleY(isLast ? task.TargetYScale : room.ScaleY() - task.DeltaYScale);
        room.SetX(isLast ? task.TargetX.value_or(room.X()) : room.X() - task.DeltaX);
        room.SetY(isLast ? task.TargetY.value_or(room.Y()) : room.Y() - task.DeltaY);
    }
    if (frame < frames)
        return;
    Scene &scene = *task.Scene;
    scene.CurrentX = room.X();
    scene.CurrentY = room.Y();
    scene.CurrentXScale = room.ScaleX();
    scene.CurrentYScale = room.ScaleY();
    task.Finish();
}

void StepWaitForAction(Task &task)
{
    bool isSet = Engine::HasAction(Engine::ResolveTaskArgument(task.val, &task).Joined());
    // With TimeoutFrames at 3 and a count from 0, three passes wait and the fourth ends it. At 0
    // it waits for the action without limit.
    if (isSet || (task.TimeoutFrames > 0 && task.CurWaitForActionFrames++ >= task.TimeoutFrames))
        task.Finish();
}

void StepPauseGame(Task &task)
{
    if (Engine::GameState == Engine::GAME_STATE_PLAYING)
        task.Finish();
}

// While an item's animation plays, all that goes by its looks follows.
void StepItemPlay(Task &task)
{
    Item *item = task.Item.As<Item>();
    // This step never calls Finish; the end of the animation has to come from elsewhere.
    if (!item || !task.CurrentMovie)
        return;
    if (const Clip *graph = task.CurrentMovie->Child("mcGraph"); graph && task.swSyncShadow)
        Engine::SyncPartFrame(task.CurrentMovie->Child("mcSombra"), *graph);
    if (task.SortSceneDepths)
        Engine::CheckVisibilityEnterFrame = true;
    item->UpdateBounds();
    item->UpdateConditionalParts();
}

struct Step
{
    std::string_view type, subType; // "": all
    void (*take)(Task &);
    // The clip that the step uses without asking whether it is there; Process checks it first.
    // Rows without it need no such check or make their own.
    Clip *Task::*moves = nullptr;
};
constexpr Step steps[] = {
    {"SCREEN", "", FullScreen::Step},
    {"MOVE", "", StepMove, &Task::MovingClip},
    {"XFILESTEXT", "", TypedText::Step},
    {"ZOOM", "", StepZoom, &Task::MovingClip},
    {"WAIT_FOR_ACTION", "", StepWaitForAction},
    {"PAUSE_GAME", "", StepPauseGame},
    {"ITEM", "GOTOANDPLAY", StepItemPlay},
    {"ITEM", "ALPHA", StepAlpha, &Task::CurrentMovie},
    {"ITEM", "ALPHA_TWEEN", StepAlpha, &Task::CurrentMovie},
    {"ITEM", "RESIZE_TWEEN", StepResize, &Task::MovingClip},
    {"MOVIE", "ALPHA", StepAlpha, &Task::CurrentMovie},
    {"MOVIE", "ALPHA_TWEEN", StepAlpha, &Task::CurrentMovie},
    {"MOVIE", "ROTATE_TWEEN", StepRotate, &Task::CurrentMovie},
};
}

void Task::Process()
{
    // The first matching row decides, and a task without one is left as it is. If the clip is gone
    // the task is finished, so that its flow can go on.
    for (const Step &step : steps)
        if (TaskType == step.type && (step.subType.empty() || SubType == step.subType))
            return step.moves && !(this->*step.moves) ? Finish() : step.take(*this); // a saved game may come from other rooms
}
