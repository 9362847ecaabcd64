/*
 * Builds the list of tasks that make up one way of using an item, and acts on that list as a
 * whole. AddTask translates the type words, creates the task and notes whether it is a first step.
 * PrepareTasks comes after all tasks are added, since a task may name a predecessor that is added
 * later. The other methods search the list, start a task by name, or finish or pause what is under
 * way.
 */
#include "model/Friend.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/Clip.h"
#include <algorithm>

namespace {
// Rooms may write these type words too.
struct Alias
{
    std::string_view type;
    std::optional<std::string_view> subType; // none: any
    std::string_view realType;
    std::optional<std::string_view> realSubType; // none: as written
};
// The order matters: the INV row with a subtype must come before the INV row for any, which would
// otherwise rename the type first and keep the special row from matching.
constexpr Alias aliases[] = {
    {"INV", "SLOTS_VISIBLE", "INVENTORY", "VISIBLE"},
    {"INV", {}, "INVENTORY", {}},
    {"MENUINV", {}, "MENU_INVENTORY", {}},
    {"MOVIE_ITEM", {}, "ITEM", {}},
    {"CHANGE_SCENE_SOUND", {}, "SCENE", "CHANGE_MUSIC"},
    {"SCENE", "", "SCENE", "CHANGE"},
    {"TALK", "DIALOG", "DIALOG", ""},
    {"RESUME_SCENE_SOUND", "", "SCENE", "RESUME_MUSIC"},
    {"CHAR_DIRECTION", "", "POSITION", {}},
    {"ITEM_PROPERTY", {}, "ITEM", {}},
    {"CHANGE_SCENE", {}, "FINISH_GAME", {}},
};
}

Task *Friend::AddTask(Word id, Word type, Word subType, Value value, Word predecessor)
{
    // The loop goes on after a match, so later rows see the translated words. CHANGE_SCENE_SOUND
    // becomes SCENE with CHANGE_MUSIC, and the later SCENE row leaves it alone because its subtype
    // is no longer empty.
    for (const Alias &alias : aliases)
        if (type == alias.type && (!alias.subType || subType == *alias.subType)) {
            type = alias.realType;
            if (alias.realSubType)
                subType = *alias.realSubType;
        }

    Task *task = Engine::NewTask(*this, id, type, subType, std::move(value), predecessor);
    Tasks.push_back(task);
    // There is one first step for the room and one for the carried item. A second one is reported
    // and does not replace the first, though it stays in the list.
    if (predecessor == "START" || predecessor == "START_INV") {
        Task *&first = predecessor == "START" ? StartTask : StartInvTask;
        if (first)
            Engine::ReportBuildError(Item->ID.Text() + ", " + Name.Text() + ": " + id.Text() + " is a second first step beside " +
                                     first->ID.Text());
        else
            first = task;
    }
    // Enlist is optional and runs last, when the task is already in the list and the first steps
    // are set.
    if (task->Kind.Enlist)
        task->Kind.Enlist(*task);
    return task;
}

Task *Friend::GetTask(Word id) const
{
    auto found = std::find_if(Tasks.begin(), Tasks.end(), [&](const Task *task) { return task->ID == id; });
    return found != Tasks.end() ? *found : nullptr;
}

bool Friend::HasTask(Word type, std::optional<Word> subType) const
{
    return std::any_of(Tasks.begin(), Tasks.end(),
                       [&](const Task *task) { return task->TaskType == type && (!subType || task->SubType == *subType); });
}

// A name that no task has is passed over silently.
void Friend::RunTask(Word id)
{
    if (Task *task = GetTask(id))
        task->Start();
}

bool Friend::PrepareTasks()
{
    for (Task *task : Tasks) {
        if (!task->ResolvePredecessors())
            return false;
        // Both kinds of predecessors are resolved before Prepare, so that it finds them in place.
        // The first failure ends the loop and leaves the later tasks unprepared.
        task->ResolveOrPredecessors();
        if (task->Kind.Prepare && !task->Kind.Prepare(*task))
            return false;
    }
    return true;
}

void Friend::FinishStartedTasks()
{
    for (Task *task : Tasks)
        if (task->IsUnderWay())
            task->Finish();
}

void Friend::PauseAnimations(bool stop)
{
    // Only a clip marked as playing, of a task that has begun and not finished, is touched.
    // Resuming therefore does not set clips going that were already at rest before the pause.
    for (const Task *task : Tasks) {
        Clip *clip = task->AniMovieTarget;
        if (task->State == Task::Idle || task->State == Task::Finished || !task->PlaysClip() || !clip ||
            !clip->Get("IsPlaying").IsTrue())
            continue;
        if (stop) // it still counts as playing: that is how it is found again
            clip->Stop();
        else
            clip->Play();
    }
}
