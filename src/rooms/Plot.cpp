/*
 * Works out from the links between tasks what has already happened when a given task runs, and
 * from that in which room it runs. AddWhatLedTo follows the links backwards, Before puts the
 * result in the order of the script, and RoomOf goes through it for changes of room. The last two
 * functions answer small questions about names. Nothing here changes a task.
 */
#include "rooms/Plot.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include <algorithm>
#include <set>

namespace {
using Tasks = std::set<const Task *>;

bool Calls(const Task &task, Word name)
{
    auto names = [&](const auto &list) {
        return std::any_of(list.begin(), list.end(), [&](const auto &one) { return one.TaskName == name; });
    };
    return names(task.Clauses) || names(task.MenuOptions) || name == task.MenuEyeTask || name == task.MenuHandTask ||
           name == task.MenuMouthTask;
}

void AddWhatLedTo(const Task &task, Tasks &before)
{
    auto add = [&](const Task *one) {
        // Only a task that is new to the set is followed further, which ends the recursion where
        // tasks lead back to each other.
        if (one && before.insert(one).second)
            AddWhatLedTo(*one, before);
    };
    for (const auto *list : {&task.Predecessors, &task.OrPredecessors})
        for (const Task::Predecessor &predecessor : *list)
            add(predecessor.Task);
    // Clauses and menus name their targets without a link back, so the callers have to be searched
    // for among the tasks of the same way of use.
    for (const Task *other : task.ParentFriend->Tasks)
        if (Calls(*other, task.ID))
            add(other);
}
}

// Also beside those that led to it.
std::vector<const Task *> Plot::Before(const Task &task)
{
    Tasks led;
    AddWhatLedTo(task, led);
    std::vector<const Task *> before;
    for (const Task *other : task.ParentFriend->Tasks) {
        // Tasks listed after this one are left out, even if a loop makes them lead to it.
        if (other == &task)
            break;
        auto isOver = [&](const Task::Predecessor &one) { return led.count(one.Task); };
        // A side branch counts once all its Predecessors led here. The test for empty is needed
        // because all_of is true of an empty list, which would let in every task without
        // predecessors.
        if (led.count(other) ||
            (!other->Predecessors.empty() && std::all_of(other->Predecessors.begin(), other->Predecessors.end(), isOver)))
            before.push_back(other);
    }
    return before;
}

bool Plot::ChangesRoom(const Task &task)
{
    return task.TaskType == "SCENE" && task.SubType.Text().starts_with("CHANGE") && task.SubType != "CHANGE_MUSIC";
}

Scene *Plot::RoomOf(const Task &task)
{
    Scene *room = task.ParentFriend->Item->Scene;
    // The last change wins. One that is not a plain CHANGE makes the room unknown, so callers must
    // expect null, until a later CHANGE names a room again.
    for (const Task *before : Before(task))
        if (ChangesRoom(*before))
            room = before->SubType == "CHANGE" ? Engine::FindScene(before->SceneName.value_or("").Text()) : nullptr;
    return room;
}

bool Plot::IsKnown(Word path)
{
    return !path.empty() && path.Text().find_first_of("<*") == std::string::npos;
}

Item *Plot::ItemIn(const Scene &room, std::optional<Word> name)
{
    // Only this name depends on the room given; others are looked up by ID alone. No name gives
    // null.
    if (name == Word("CURRENT_CHARACTER"))
        return room.CurCharacterItem;
    return name ? Engine::FindItemByID(name->Text()) : nullptr;
}
