/*
 * Runs the flows, frame by frame. ProcessFlows serves voices and watchers first, launches a
 * delayed flow if no main flow runs, and then steps the tasks of each running flow and starts
 * those whose predecessors have finished. StartFlow resets a flow's tasks and enters it as main or
 * free; EndFlow takes it out again and may launch the delayed one. Everything hangs on
 * Task::State, which Start, Finish and the floor steps here move on, and on curFlowFriend and
 * FreeFlows, which say who is running.
 */
#include "tasks/Scheduler.h"
#include "interaction/Input.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Adverts.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/SceneMenu.h"
#include "screens/SpeechPanel.h"
#include "shell/Log.h"
#include "tasks/Watchers.h"
#include <algorithm>
#include <utility>

// The list is a copy, so callers can end flows while they go through it, although EndFlow erases
// from FreeFlows. The main flow comes first.
static std::vector<Friend *> RunningFlows()
{
    std::vector<Friend *> flows;
    if (Engine::curFlowFriend)
        flows.push_back(Engine::curFlowFriend);
    std::copy_if(Engine::FreeFlows.begin(), Engine::FreeFlows.end(), std::back_inserter(flows),
                 [](const Friend *flow) { return flow != Engine::curFlowFriend; }); // it may run as both
    return flows;
}

// --- the pass of every frame

namespace {
// What stands on the floor again closes the cells under it.
void RefreshTerrain(Task &task)
{
    Item *item = task.NamedItem();
    // Hidden things, the room's Personaje and items that are always walkable close no cells. A
    // character that is walking at this moment closes none either, but the design view is still
    // refreshed.
    if (!item || !item->mc || !item->mc->Visible() || item->mc == Engine::curScene->Personaje || item->AlwaysWalkable)
        return;
    if (!item->MovieCharacter || !item->MovieCharacter->swWalking)
        Engine::SetItemBaseBlocked(*item->Scene, *item, true, true);
    DesignView::Refresh();
}

// It is over but for the floor, or stands still anyway.
bool AwaitsTerrain(const Task &task)
{
    // Running counts when WaitTerrainUntilFinish is off, because Finish puts such a task back to
    // Running until its floor is done.
    return task.State == Task::RefreshingTerrain ||
           task.State == (task.WaitTerrainUntilFinish ? Task::FinishedBeforeTerrain : Task::Running);
}

// The floor is refreshed a frame after a task has ended, and the tasks that follow it wait for that.
void StepTerrain(Task &task)
{
    // If a step finishes its task in frame 10, this makes it RefreshingTerrain in the same frame.
    // Frame 11 closes the cells and sets Finished, and as starting comes after stepping, its
    // followers can start in frame 11.
    if (task.State == Task::RefreshingTerrain) {
        RefreshTerrain(task);
        task.curWaitFramesAtEnd = 0;
        // The frames to wait at the end are counted only from here, after the floor; Finish is
        // then called once more by StepTask.
        task.State = task.WaitFramesAtEnd > 0 ? Task::WaitingAtEnd : Task::Finished;
    } else if (AwaitsTerrain(task))
        task.State = Task::RefreshingTerrain;
}

void StepTask(Task &task)
{
    const TaskKind &kind = task.Kind;
    if (auto step = task.State == Task::Stepped ? kind.Step : task.State == Task::Running ? kind.Follow : nullptr)
        step(task);
    // The state is read again because the step above may have called Finish. With WaitFramesAtEnd
    // at 2, two passes raise the count from 0 to 2 and the third ends the task.
    if (task.State == Task::WaitingAtEnd) {
        if (task.curWaitFramesAtEnd >= task.WaitFramesAtEnd)
            task.Finish();
        else
            task.curWaitFramesAtEnd++;
    }
    if (task.pRefreshTerrain)
        StepTerrain(task);
}

bool IsReady(const Task &task)
{
    auto isFinished = [](const Task::Predecessor &predecessor) {
        return predecessor.Task && predecessor.Task->State == Task::Finished;
    };
    const auto &all = task.Predecessors, &any = task.OrPredecessors;
    // One finished task of the Or list is enough, while the other list needs all of its own. The
    // test for empty matters: all_of is true for an empty list, and a task without predecessors
    // would start by itself. A predecessor that was not found never counts as finished.
    return task.State == Task::Idle && !task.swStartTask &&
           (std::any_of(any.begin(), any.end(), isFinished) || (!all.empty() && std::all_of(all.begin(), all.end(), isFinished)));
}

bool GoesOn(const Task *task)
{
    return task->State == Task::Running || task->State == Task::RefreshingTerrain || task->State == Task::WaitingAtEnd ||
           task->State == Task::Stepped;
}

// In a developer's own run: a walk that has got lost, and the button that breaks a flow off. Both freeze the game.
bool BrokenOff(Friend &flow, Task &task)
{
    // After a true result ProcessFlow leaves at once and neither steps nor starts anything more in
    // this flow.
    if (!Main::isLocal || !task.IsUnderWay())
        return false;
    if (Main::TestVersion && task.TaskType == "WALK" && task.SubType == "MOUSE" && task.State == Task::Idle &&
        !Engine::IsAnyCharacterWalking()) {
        Inventario::SetVisible(false);
        Engine::StopAllSounds();
        task.HaltOn("the walk has got lost");
        Engine::FlushLog();
        return true;
    }
    if (!Engine::AbortFlowRequested)
        return false;
    Engine::AbortFlowRequested = false;
    Engine::EndFlow(flow);
    task.HaltOn("a developer has broken off the flow");
    return true;
}

// Room scripts are written for this order: of tasks that are ready, those that stand later in the list start in this frame,
// after what they wait for, and those that stand earlier in the next.
void ProcessFlow(Friend &flow)
{
    flow.PassedFrames++;
    for (Task *task : flow.Tasks) {
        if (BrokenOff(flow, *task))
            return;
        StepTask(*task);
    }
    // Starting is a second loop, so that each task sees what all steps of this frame have done.
    // flow.State is asked anew each time, since a task just started may have ended the flow.
    for (Task *task : flow.Tasks)
        if (flow.State && IsReady(*task))
            task->Start();

    // One quiet pass is not enough: a task that finished during its start may still wait for its
    // floor, which GoesOn does not count until the next StepTask. Two quiet passes in a row, 0 to
    // 1 to 2, end the flow.
    if (std::any_of(flow.Tasks.begin(), flow.Tasks.end(), GoesOn))
        flow.conFinalizado = 0;
    else if (++flow.conFinalizado >= 2 && flow.State)
        Engine::EndFlow(flow);
}
}

void Engine::ProcessFlows()
{
    if (!curScene)
        return StopEngine("there is no room in which flows could run");
    curScene->ProcessVoices();
    if (Watchers::Process()) // one has fired: nothing else happens in this frame
        return;
    // Launched before the list is made, a delayed main flow is already stepped in this pass.
    if (!curFlowFriend)
        LaunchDelayedFriend();

    auto flows = RunningFlows(); // what they start is stepped from the next frame on
    nRunningFlows = int(flows.size());
    // An earlier flow may have ended a later one of the list, whose State is then 0.
    for (Friend *flow : flows)
        if (flow->State && !GameOver)
            ProcessFlow(*flow);
    AbortFlowRequested = false; // there was nothing to break off
}

// --- begin and end of a flow

void Engine::StartFlow(Friend *flow, Word entryTask, Item *target, bool free)
{
    if (!flow || (!free && curFlowFriend))
        return;
    if (target && target->Tipo != 'D') {
        ReleaseXMouse = Stage::Pointer().x;
        ReleaseYMouse = Stage::Pointer().y;
    }
    // While a restriction holds, a flow of any other item that the list does not match is replaced
    // by the restriction's own, started as a main flow without the entry task or target asked for.
    if (TaskItemRestriction && TaskItemRestriction->ItemName && flow->Item != TaskItemRestriction->NamedItem() &&
        !MatchEnabledItem(flow->Item->ID))
        return StartFlow(TaskItemRestriction->LaunchedFriend()); // it says why not
    // The same friend is not launched a second time by the delay.
    if (FriendToLunch && FriendToLunch->Name == flow->Name)
        FriendToLunch = nullptr;
    if (DesignView::Active)
        curScene->Movie->ClearLines();

    // Tasks of an earlier run lose their state here. StartFrame at -1 makes Finish treat calls
    // from animations still playing as leftovers.
    for (Task *task : flow->Tasks) {
        task->State = Task::Idle;
        task->StartFrame = -1;
    }
    flow->FreeFlow = free;
    flow->LastWalkTask = false;
    flow->PassedFrames = 0;
    flow->conFinalizado = 0;
    flow->StartFrame = NewVersion;
    flow->State = 1;
    // Only a main flow blocks the mouse. It is entered before its first task starts, because that
    // task may end the flow at once.
    if (!free) {
        MouseBlocked = true;
        curFlowFriend = flow;
    } else if (std::find(FreeFlows.begin(), FreeFlows.end(), flow) == FreeFlows.end())
        FreeFlows.push_back(flow);

    // For a target in the inventory StartInvTask is used in place of StartTask, unless the flow's
    // own item has Tipo 'D'. An entry task outranks both. If the carried case has no first task,
    // the flow is not ended here but by the quiet passes of ProcessFlow.
    bool carried = flow->TargetItem && flow->TargetItem->InInventory && flow->Item->Tipo != 'D';
    if (!entryTask.empty())
        flow->RunTask(entryTask);
    else if (Task *first = carried ? flow->StartInvTask : flow->StartTask)
        first->Start();
    else if (!carried) // nothing is to happen
        return EndFlow(*flow);
    if (!free && !curFlowFriend) // it was over at once
        Inventario::ProcessRollOut();
}

void Engine::LaunchDelayedFriend()
{
    if (!FriendToLunch || curFramesDelay < TotalFramesDelay)
        return;
    curFramesDelay = 0;
    StartFlow(std::exchange(FriendToLunch, nullptr)); // once, whatever comes of it
}

bool Engine::IsOver(const Friend &flow)
{
    return std::none_of(flow.Tasks.begin(), flow.Tasks.end(),
                        [](const Task *task) { return GoesOn(task) || AwaitsTerrain(*task) || IsReady(*task); });
}

void Engine::EndFlow(Friend &flow)
{
    if (&flow == curFlowFriend)
        DesignView::Refresh(true);
    SpeechPanel::CloseFor(&flow);
    flow.LastWalkTask = false;
    flow.State = 0;
    flow.conFinalizado = 2;
    for (Task *task : flow.Tasks)
        if (task->pRefreshTerrain && AwaitsTerrain(*task)) { // nobody steps it any more
            RefreshTerrain(*task);
            task->State = Task::Finished;
        }
    // A free flow takes all free flows of its name with it; a main flow removes only itself.
    std::erase_if(FreeFlows, [&](const Friend *other) { return other == &flow || (flow.FreeFlow && other->Name == flow.Name); });
    if (&flow == curFlowFriend) {
        // This must be cleared before the launch, as StartFlow refuses a main flow while another
        // is set. The mouse is freed before it too, so that a flow launched here can block it
        // again.
        curFlowFriend = nullptr;
        MouseBlocked = false;
        LaunchDelayedFriend();
    }
    Inventario::ShowRollMessage();
}

bool Engine::BelongsTo(const Task *task, const Friend *flow)
{
    return task && (!flow || task->ParentFriend->Name == flow->Name);
}

void Engine::StopFlows(Friend *flow, bool keepWalks)
{
    auto concerns = [&](const Task *task) { return BelongsTo(task, flow); };
    // A room change under way is completed first: its task ends and the new room is shown without
    // the rest of the fade.
    if (concerns(SceneChangeTask)) {
        SceneChangeTask->Finish();
        ShowNewRoom();
    }
    FullScreen::CloseFor(flow);
    SpeechPanel::CloseFor(flow);
    Conversation::CloseFor(flow);
    if (!keepWalks && IsAnyCharacterWalking())
        StopFlowWalks(flow);
    SceneMenu::CloseFor(flow);
    BarMenu::CloseFor(flow);
    Adverts::CloseFor(flow);

    // FinishStartedTasks comes before EndFlow, which leaves most tasks as they are. A delayed flow
    // that EndFlow launches is not in this copied list and goes on.
    for (Friend *ending : flow ? std::vector{flow} : RunningFlows()) {
        ending->FinishStartedTasks();
        EndFlow(*ending);
    }
}

void Engine::FinishAdTasks()
{
    for (Friend *flow : RunningFlows())
        for (Task *task : flow->Tasks)
            if (task->StartFrame > 0 && task->Kind.WaitsForAdvert)
                task->Finish();
}

bool Engine::IsFreeFlow(const Friend &flow)
{
    return std::any_of(FreeFlows.begin(), FreeFlows.end(), [&](const Friend *other) { return other->Name == flow.Name; });
}

// --- walks

bool Engine::IsAnyCharacterWalking()
{
    return std::any_of(MovieCharacters.begin(), MovieCharacters.end(),
                       [](const MovieCharacter *character) { return character->swWalking; });
}

void Engine::StopFlowWalks(Friend *flow)
{
    for (MovieCharacter *character : MovieCharacters)
        if (BelongsTo(character->WalkTask, flow))
            character->StopWalking();
}

// --- the items that a restriction leaves to the player

void Engine::AddEnabledItem(std::string_view name)
{
    if (!IsItemEnabled(name))
        ItemsEnabled.push_back(Text::Upper(name));
}

void Engine::RemoveEnabledItem(std::string_view name)
{
    // The entry is blanked and not erased, so the list keeps its length and the others their
    // places.
    std::replace(ItemsEnabled.begin(), ItemsEnabled.end(), Word(Text::Upper(name)), Word());
}

bool Engine::IsItemEnabled(std::string_view name)
{
    return std::find(ItemsEnabled.begin(), ItemsEnabled.end(), Text::Upper(name)) != ItemsEnabled.end();
}

bool Engine::MatchEnabledItem(std::string_view name)
{
    std::string wanted = Text::Upper(name);
    // Whatever follows the first percent sign is ignored: "BOTON_%" lets "boton_1" through, as its
    // capitals begin with "BOTON_", but not "boton". Without the sign the whole name must be
    // equal.
    return std::any_of(ItemsEnabled.begin(), ItemsEnabled.end(), [&](Word entry) {
        std::string_view pattern = entry;
        size_t percent = pattern.find('%');
        return percent == pattern.npos ? pattern == wanted : wanted.starts_with(pattern.substr(0, percent));
    });
}
