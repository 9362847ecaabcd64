#include "model/Task.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "runtime/Text.h"
#include <algorithm>

static constexpr int DelayFrameFactor = 15; // frames in a unit of a delay

Task::Task(Word id, Word type, Word subType, Value value, Friend &owner, Word predecessor)
    : Object(SavedLetter), ID(id), TaskType(type), SubType(subType), val(std::move(value)), ParentFriend(&owner)
{
    swStartTask = predecessor == "START" || predecessor == "START_INV";
    if (!swStartTask && !predecessor.empty())
        Predecessors.push_back({predecessor});

    // Room scripts give the one value that a type is about in the call that makes the task.
    const std::string text = val.IsNone() ? "" : val.Joined();
    SceneName = ActionName = InventoryOp = FriendName = text;
    VisibleValue = val;
    if (text == "POSITIVE" || text == "NEGATIVE")
        Orientation = text;

    if (type == "DELAY")
        DelayFrames = Text::ToNumber(text).value_or(0) * DelayFrameFactor;
    else if (type == "DESTROY_EVENTS")
        ItemName = text;
    else if (type == "POSITION")
        Position = text;
    else if (type == "DIALOG")
        BlockName = text;
    else if (type == "EXPRESION")
        Expresion = text;
    else if (type == "MOUSE_STATE")
        MouseValue = val;
    else if (type == "FINISH_GAME")
        EndLabel = text;
    else if (type == "ITEM") {
        ItemSubType = subType;
        GraphFrameValue = val;
        if (subType == "INFO")
            AddMessage(text);
    } else if (type == "PANEL") {
        PanelDuration = Text::ToNumber(subType).value_or(0);
        UnblockMouseOnStart = true;
        AddMessage(text);
    } else if (type == "XFILESTEXT") {
        TextoXFilesCurDelay = 0;
        DeltaAlpha = 10;
        AddMessage(text);
    } else if (type == "CHARACTER" && (subType == "ACTIVATE" || subType == "STOP_WALK" || subType == "PROXIMITY_DISABLED" ||
                                       subType == "PROXIMITY_ENABLED"))
        CharacterMovieName = text;

    InitRefreshTerrain();
}

void Task::InitRefreshTerrain()
{
    static constexpr std::string_view itemChanges[] = {"RESIZE_DIRECT", "RESIZE_TWEEN",  "GOTOANDSTOP",
                                                       "GOTOANDPLAY",   "GOTOANDPLAYMC", "GOTOANDSTOPMC",
                                                       "VISIBLE",       "SINCRO",        "RESTORE_VISUAL_PROPERTIES"};
    if (TaskType == "ITEM")
        pRefreshTerrain = std::find(std::begin(itemChanges), std::end(itemChanges), SubType) != std::end(itemChanges);
    else
        pRefreshTerrain = TaskType == "MOVE" || TaskType == "POSITION" || TaskType == "CHARACTER" || TaskType == "WALK";
    WaitTerrainUntilFinish = TaskType == "WALK";
}

// --- what room scripts call

void Task::AddMessage(std::string_view text)
{
    Messages.emplace_back(text);
    if (int(Messages.size()) != Engine::curLanguageIndex && Messages.size() != 1)
        return;
    if (TaskType == "PANEL")
        PanelText = text;
    else if (TaskType == "XFILESTEXT")
        XFilesText = text;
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
        Word type = predecessor.Task->TaskType;
        if (type == "CONDITIONAL" || type == "MENUSCENE" || type == "MENU_INVENTORY") {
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
    if (const std::string *text = val.Text(); text && text->starts_with('*')) {
        auto room = Engine::GetVar(text->substr(1), this);
        SceneName = room ? std::optional<Word>(*room) : std::nullopt;
    }
}

Friend *Task::LaunchedFriend()
{
    if (auto *known = FriendToLunch.As<Friend>())
        return known;
    const ::Item *item = ItemName ? Engine::FindItem(ItemName->Text(), this) : nullptr;
    return item ? item->GetFriend(Engine::ResolveTaskArgument(FriendToLunch, this).Joined()) : nullptr;
}

void Task::StartTaskByName(Word id)
{
    ParentFriend->RunTask(id);
}

void Task::ResetSibling(Word id)
{
    if (Task *sibling = id.empty() ? nullptr : ParentFriend->GetTask(id))
        sibling->State = Idle;
}

std::string Task::Where() const
{
    const ::Item &owner = *ParentFriend->Item;
    std::string room = owner.Scene ? owner.Scene->Name.Text() + ", " : "";
    return room + owner.ID.Text() + ", " + ParentFriend->Name.Text() + ", " + ID.Text();
}

void Task::HaltOn(std::string_view mistake) const
{
    Engine::StopEngine(Where() + ": " + std::string(mistake));
}
