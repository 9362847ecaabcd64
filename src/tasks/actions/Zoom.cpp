#include "model/Engine.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Actions.h"
#include <algorithm>

// From now on the room is seen so, also after a screen or when she comes back. One that is out of view keeps its height.
static void KeepView(Scene &scene, double x, double y, double scaleX, double scaleY)
{
    Clip &room = *scene.Movie;
    room.SetX(scene.CurrentX = x);
    if (&scene == Engine::curScene)
        room.SetY(y);
    room.SetScaleX(scene.CurrentXScale = scaleX);
    room.SetScaleY(scene.CurrentYScale = scaleY);
    scene.CurrentY = y;
}

// The view in which the frame fills the width of the screen. False: it has no width.
static bool FindView(Task &task, const Clip &frame)
{
    const Clip &room = *task.MovingClip;
    const double width = Geometry::Bounds(frame, Stage::Root()).Width();
    if (width <= 0)
        return false;
    Point corner{frame.X(), frame.Y()};
    if (task.swZoomCentred)
        corner = {corner.x - frame.Width() / 2, corner.y - frame.Height() / 2};
    const double factor = Stage::Width / width;
    task.TargetXScale = room.ScaleX() * factor;
    task.TargetYScale = room.ScaleY() * factor;
    task.TargetX = -corner.x * task.TargetXScale;
    task.TargetY = -corner.y * task.TargetYScale;
    return true;
}

// ZOOM: the room is seen from nearer, at once or in steps, and stays so until it is reset.
void Actions::DoZoom(Task &task)
{
    const bool back = task.SubType == "RESET" || task.SubType == "TWEEN_RESET";
    const bool atOnce = task.SubType == "DIRECT" || task.SubType == "RESET" || Main::FastTesting;
    const std::string name = task.Resolve(task.SceneName);
    Scene *scene = name.empty() ? Engine::curScene : Engine::FindScene(name);
    if (!scene)
        return task.GiveUp("there is no room " + name);
    task.Scene = scene;
    Clip &room = *(task.MovingClip = scene->Movie);
    if (!back && !scene->InZoom) {
        scene->OrigWidth = room.Width(), scene->OrigHeight = room.Height();
        scene->OrigXScale = room.ScaleX(), scene->OrigYScale = room.ScaleY();
    }
    scene->InZoom = !back;
    if (atOnce) // out of a view that may be on: the frame is measured in the whole room
        KeepView(*scene, scene->OrigX, scene->OrigY, scene->OrigXScale, scene->OrigYScale);

    if (back) {
        task.TargetX = scene->OrigX, task.TargetY = scene->OrigY;
        task.TargetXScale = scene->OrigXScale, task.TargetYScale = scene->OrigYScale;
    } else {
        const std::string frameName = task.Resolve(task.MovieName);
        const Clip *frame = room.Child(frameName);
        if (!frame)
            return task.HaltOn("the room has no clip " + frameName);
        if (!FindView(task, *frame))
            return task.GiveUp("the clip " + frameName + " has no width");
    }
    if (atOnce) {
        KeepView(*scene, *task.TargetX, *task.TargetY, task.TargetXScale, task.TargetYScale);
        return task.Finish();
    }
    const double frames = std::max(task.ZoomFrames.value_or(0), 1.);
    task.DeltaX = (room.X() - *task.TargetX) / frames;
    task.DeltaY = (room.Y() - *task.TargetY) / frames;
    task.DeltaXScale = (room.ScaleX() - task.TargetXScale) / frames;
    task.DeltaYScale = (room.ScaleY() - task.TargetYScale) / frames;
    task.CurZoomFrame = 0;
    task.State = Task::Stepped;
}

void Actions::StepZoom(Task &task)
{
    if (!task.MovingClip || !task.Scene || task.ZoomFrames == 0) // a saved game may come from other rooms
        return task.Finish();
    Clip &room = *task.MovingClip;
    task.CurZoomFrame = task.CurZoomFrame.value_or(0) + 1;
    if (*task.CurZoomFrame < task.ZoomFrames.value_or(0)) {
        room.SetX(room.X() - task.DeltaX);
        room.SetY(room.Y() - task.DeltaY);
        room.SetScaleX(room.ScaleX() - task.DeltaXScale);
        room.SetScaleY(room.ScaleY() - task.DeltaYScale);
        return;
    }
    KeepView(*task.Scene, task.TargetX.value_or(room.X()), task.TargetY.value_or(room.Y()), task.TargetXScale, task.TargetYScale);
    task.Finish();
}
