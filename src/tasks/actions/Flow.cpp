/*
 * Starts, delays, replaces and stops flows of tasks, and ends the game. The methods work through
 * Engine's shared state, above all curFlowFriend for the main flow and FriendToLunch for the one
 * that waits. Where a flow hands its target and dragged item to the next, PassOn has to run before
 * StartFlow, so that the first tasks find them.
 */
#include "engine/Play.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Music.h"
#include "model/Parts.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include <algorithm>

// All that follow it begin in this very frame, whatever else they wait for.
void Actions::DoLauncher(Task &task)
{
    task.Finish();
    auto isLauncher = [&](const Task::Predecessor &predecessor) { return predecessor.Name == task.ID; };
    for (const Task *next : task.ParentFriend->Tasks)
        if (std::any_of(next->Predecessors.begin(), next->Predecessors.end(), isLauncher) ||
            std::any_of(next->OrPredecessors.begin(), next->OrPredecessors.end(), isLauncher))
            task.StartTaskByName(next->ID);
}

// The next flow acts on the same things.
static void PassOn(const Friend &flow, Friend &next)
{
    next.TargetItem = flow.TargetItem;
    next.DragItem = flow.DragItem;
}

void Actions::DoFreeFlow(Task &task)
{
    Friend *flow = task.LaunchedFriend();
    if (!flow) {
        task.Finish();
        return task.HaltOn("there is no friend " + task.FriendToLunch.Joined() + " of " + task.ItemName.value_or("").Text());
    }
    // END stops only a free flow; for any other the task just finishes.
    if (task.SubType == "START") {
        PassOn(*task.ParentFriend, *flow);
        Engine::StartFlow(flow, {}, nullptr, true);
    } else if (task.SubType == "END" && Engine::IsFreeFlow(*flow))
        Engine::StopFlows(flow);
    task.Finish();
}

void Actions::ReadDelay(Task &task, const std::string &value)
{
    // A value of 2 gives 30 frames; text that is no number gives 0.
    constexpr int unit = 15; // frames
    task.DelayFrames = Text::ToNumber(value).value_or(0) * unit;
}

// What it launches waits for its time and for the end of the main flow; only one can wait.
void Actions::DoDelay(Task &task)
{
    if (task.Kind.Watches)
        Engine::LastCheckEventDelayFrame = Engine::NewVersion;
    Friend *next = task.LaunchedFriend();
    if (next) {
        const Friend *main = Engine::curFlowFriend;
        // Without a target in the main flow, a waiting sequence keeps the items it already has.
        if (task.swLaunchNow || (main && main->TargetItem))
            PassOn(*task.ParentFriend, *next);
        if (task.swLaunchNow)
            Engine::StartFlow(next, {}, nullptr, true);
        else
            Engine::FriendToLunch = next;
    }
    // All delays share this one count. A later delay starts it anew, even when it names no
    // sequence and leaves FriendToLunch as it was.
    Engine::curFramesDelay = 0;
    Engine::TotalFramesDelay = task.DelayFrames;
    // A delay without a name is a plain pause and finishes normally; only a name that leads
    // nowhere is reported.
    if (const std::string *name = task.FriendToLunch.Text(); !next && name && !name->empty())
        return task.GiveUp("there is no sequence " + *name + " of " + task.ItemName.value_or("").Text());
    task.Finish();
}

void Actions::DoFinishMainFlow(Task &task)
{
    task.Finish();
    // With no main flow there is nothing to stop, and the choice in the bar is dropped instead.
    if (Engine::curFlowFriend)
        Engine::StopFlows(Engine::curFlowFriend);
    else
        Inventario::CancelSelection();
}

void Actions::DoJumpFriend(Task &task)
{
    task.TargetName = Text::Upper(task.TargetName);
    task.JumpFriendName = Text::Upper(task.JumpFriendName);
    const Item *item = Engine::FindItem(task.TargetName.Text());
    Friend *next = item ? item->GetFriend(task.JumpFriendName) : nullptr;
    Friend &flow = *task.ParentFriend;
    task.Finish();
    // The old flow ends even if the friend is not found. PassOn still reads it afterwards, so
    // EndFlow must leave its two items alone.
    Engine::EndFlow(flow);
    if (!next)
        return task.HaltOn("there is no friend " + task.JumpFriendName.Text() + " of " + task.TargetName.Text());
    PassOn(flow, *next);
    Engine::StartFlow(next, task.EntryTaskName);
}

void Actions::DoAction(Task &task)
{
    std::string flags = task.Resolve(task.ActionName);
    if (task.SubType == "ADD")
        Engine::AddActions(flags);
    else if (task.SubType == "DROP")
        Engine::RemoveActions(flags);
    task.Finish();
}

void Actions::EndAction(Task &)
{
    Engine::RefreshConditionalParts(true);
}

void Actions::ReadFinishGame(Task &task, const std::string &value)
{
    task.EndLabel = value;
}

void Actions::DoFinishGame(Task &task)
{
    task.Finish();
    // Unset keeps the music setting the engine has. Below, empty texts fall back to Ganaste and
    // Scene 2, and the music stops unless told otherwise.
    if (task.swEndMusic)
        Engine::swEndMusic = *task.swEndMusic;
    Engine::StopFlows();
    Engine::FinishGame(task.EndLabel.empty() ? "Ganaste" : task.EndLabel, task.EndScene.empty() ? "Scene 2" : task.EndScene,
                       task.swStopMusic.value_or(true));
}

void Actions::DoExitApplication(Task &)
{
    System::Quit(0);
}

// Nothing has ever been written. In test builds it finds variables that do not exist.
void Actions::DoWriteLog(Task &task)
{
    Engine::ResolveTaskArgument(task.val, &task);
    task.Finish();
}
