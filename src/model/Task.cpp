/*
 * Builds the steps of a story from what room scripts say, links them to their predecessors, and
 * looks up what their fields mean in play. Links are made by name through the parent friend, so
 * its tasks must all exist before they are resolved.
 */
#include "model/Task.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/TaskKind.h"

Task::Task(Word id, Word type, Word subType, Value value, Friend &owner, Word predecessor)
    : Object(SavedLetter), ID(id), TaskType(type), SubType(subType), Kind(TaskKind::Of(type)), val(std::move(value)),
      ParentFriend(&owner)
{
    // These two words are markers, not task names: they set the flag and leave no predecessor to
    // resolve. An empty name leaves neither.
    swStartTask = predecessor == "START" || predecessor == "START_INV";
    if (!swStartTask && !predecessor.empty())
        Predecessors.push_back({predecessor});

    // Room scripts give the one value that a type is about in the call that makes the task.
    const std::string text = val.IsNone() ? "" : val.Joined();
    // The same text goes into several fields, whatever the type; each kind uses the one it needs.
    SceneName = ActionName = InventoryOp = FriendName = text;
    VisibleValue = val;
    if (text == "POSITIVE" || text == "NEGATIVE")
        Orientation = text;

    pRefreshTerrain = Kind.ChangesFloor;
    // Runs last, so that what the kind reads can replace the defaults set above.
    if (Kind.Read)
        Kind.Read(*this, text);
}

// --- what room scripts call

void Task::AddMessage(std::string_view text)
{
    Messages.emplace_back(text);
    // Messages come in language order, counted from 1. With language 3, the text field is set at
    // the first call, left alone at the second and set again at the third.
    if (int(Messages.size()) != Engine::curLanguageIndex && Messages.size() != 1)
        return;
    if (Kind.Text)
        this->*Kind.Text = Shown(Messages);
}

TaskCondition &Task::AddCondition(Word condition, Word taskId)
{
    return Clauses.emplace_back(TaskCondition{.Condition = condition, .TaskName = taskId});
}

TaskMenuOption &Task::AddMenuOption(std::string_view label, Word taskId)
{
    return MenuOptions.emplace_back(label, taskId);
}

void Task::AddPredecessor(Word id)
{
    Predecessors.push_back({id});
}

void Task::AddOrPredecessor(Word id)
{
    OrPredecessors.push_back({id});
}

// --- when all rooms are built

bool Task::ResolvePredecessors()
{
    for (Predecessor &predecessor : Predecessors) {
        predecessor.Task = predecessor.Name.empty() ? nullptr : ParentFriend->GetTask(predecessor.Name);
        if (!predecessor.Task)
            continue;
        // Only predecessors that must all be finished are checked for this; ResolveOrPredecessors
        // just links.
        if (predecessor.Task->Kind.CallsByName) {
            HaltOn("it follows " + predecessor.Name.Text() + ", but that one starts others by name only");
            return false;
        }
    }
    return true;
}

void Task::ResolveOrPredecessors()
{
    for (Predecessor &predecessor : OrPredecessors)
        predecessor.Task = predecessor.Name.empty() ? nullptr : ParentFriend->GetTask(predecessor.Name);
}

// --- in play

void Task::ResolveSceneArgument()
{
    // A value such as "*ROOM" names a variable: the star is cut off and the variable's value
    // becomes the room. If it has none, SceneName is emptied; without a star the constructor's
    // text stays.
    if (const std::string *text = val.Text(); text && text->starts_with('*')) {
        auto room = Engine::GetVar(text->substr(1), this);
        SceneName = room ? std::optional<Word>(*room) : std::nullopt;
    }
}

::Item *Task::NamedItem()
{
    return ItemName ? Engine::FindItem(ItemName->Text(), this) : nullptr;
}

std::string Task::Resolve(const std::optional<Word> &field)
{
    return field ? Engine::ResolveTaskArgument(field->Text(), this).Joined() : "";
}

Friend *Task::LaunchedFriend()
{
    // It may hold the friend itself; otherwise it is a name, resolved first and then sought in the
    // named item.
    if (auto *known = FriendToLunch.As<Friend>())
        return known;
    const ::Item *item = NamedItem();
    return item ? item->GetFriend(Engine::ResolveTaskArgument(FriendToLunch, this).Joined()) : nullptr;
}

void Task::StartTaskByName(Word id)
{
    ParentFriend->RunTask(id);
}

bool Task::IsUnderWay() const
{
    // StartFrame is 0 in a new task and -1 before its turn in a run, so both are ruled out here.
    return StartFrame > 0 && State != Finished && !Kind.Watches;
}

// With MC it is the whole clip, without it what is seen of a thing.
bool Task::PlaysClip() const
{
    return SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDPLAYMC", "PLAY"});
}

bool Task::ShowsFrame() const
{
    return SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDPLAYMC", "GOTOANDSTOP", "GOTOANDSTOPMC"});
}

void Task::ResetSibling(Word id)
{
    // Only the state goes back; other fields, such as StartFrame, keep their values. An empty or
    // unknown name does nothing.
    if (Task *sibling = id.empty() ? nullptr : ParentFriend->GetTask(id))
        sibling->State = Idle;
}

std::string Task::Where() const
{
    return ParentFriend->Item->Where() + ", " + ParentFriend->Name.Text() + ", " + ID.Text();
}

void Task::HaltOn(std::string_view mistake) const
{
    Engine::StopEngine(Where() + ": " + std::string(mistake));
}
