#include "engine/Engine.h"
#include "model/Friend.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"

// What it launches waits for its time and for the end of the main flow; only one can wait.
void Actions::DoDelay(Task &task)
{
    if (task.TaskType == "CHECK_EVENT")
        Engine::LastCheckEventDelayFrame = Engine::NewVersion;
    if (Friend *next = task.LaunchedFriend()) {
        const Friend *main = Engine::curFlowFriend;
        if (task.swLaunchNow || (main && main->TargetItem)) {
            next->TargetItem = task.ParentFriend->TargetItem;
            next->DragItem = task.ParentFriend->DragItem;
        }
        if (task.swLaunchNow)
            Engine::StartFlow(next, {}, nullptr, true);
        else
            Engine::FriendToLunch = next;
    }
    Engine::curFramesDelay = 0;
    Engine::TotalFramesDelay = task.DelayFrames;
    task.Finish();
}
