/*
 * Writes rooms, items, sorting rules and tasks as text, mostly leaving out what has its usual
 * value, so that a listing shows what the scripts have set. Contents puts a room together from the
 * Of functions and Ways, which indents an item's ways of use and their tasks beneath it. Values
 * become text through AsText, and a table of fields pairs the name of each listed task field with
 * a function that reads it. The pointers followed without a check, such as a room's Movie and a
 * task's ParentFriend, must be set.
 */
#include "rooms/Listing.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"

namespace {
// The choice falls at compile time, so a type needs to fit only its own branch. A null clip gives
// an empty text, and whatever is neither Word nor clip goes through Value.
template <class T> std::string AsText(const T &value)
{
    if constexpr (std::is_same_v<T, Word>)
        return value.Text();
    else if constexpr (std::is_same_v<T, Clip *>)
        return value ? value->Name() : "";
    else
        return Value(value).Joined();
}
// Chosen for optionals because it is the closer match. It keeps "unset" apart from a value that is
// set but empty, so a script that sets an empty name still shows up in the listing.
template <class T> std::string AsText(const std::optional<T> &value)
{
    return value ? AsText(*value) : "unset";
}

struct Field
{
    const char *Name;
    // A plain function pointer, which a lambda can become only if it captures nothing.
    std::string (*Get)(const Task &task);
};
// The member is a template argument for that reason: the lambda knows it without capturing it, and
// each member gets a function of its own.
template <auto Member> constexpr Field Listed(const char *name)
{
    return {name, [](const Task &task) { return AsText(task.*Member); }};
}

// What room scripts may set.
#define FIELD(name) Listed<&Task::name>(#name)
// The order here is the order in a listing. A task field that is not in this table is not
// compared, so a new one that scripts may set needs its line here.
const Field fields[] = {
    FIELD(ItemName),
    FIELD(CharacterName),
    FIELD(CharacterMovieName),
    FIELD(TargetMovieCharacter),
    FIELD(MovieName),
    FIELD(FrameLabel),
    FIELD(SyncMode),
    FIELD(Position),
    FIELD(FramesAtEnd),
    FIELD(SceneName),
    FIELD(MoveMode),
    FIELD(TargetMovieName),
    FIELD(TweenFrames),
    FIELD(ZoomFrames),
    FIELD(AlphaMode),
    FIELD(FromAlpha),
    FIELD(ToAlpha),
    FIELD(RotationDelta),
    FIELD(swInstantWalk),
    FIELD(swFade),
    FIELD(swStartScene),
    FIELD(swKeepMusic),
    FIELD(DeltaX),
    FIELD(DeltaY),
    FIELD(ExtraWidth),
    FIELD(PanelAlign),
    FIELD(AdjustPanelPosition),
    FIELD(ClickSkips),
    FIELD(BlockSkip),
    FIELD(swDialogsLocked),
    FIELD(SoundName),
    FIELD(SoundLoops),
    FIELD(swStopMusic),
    FIELD(FramesIfNoSound),
    FIELD(FriendToLunch),
    FIELD(EnableAction),
    FIELD(DisableAction),
    FIELD(PauseAction),
    FIELD(swOwnSceneOnly),
    FIELD(swFlowRestricted),
    FIELD(SuspendFlowsList),
    FIELD(TimerSeconds),
    FIELD(mcTimer),
    FIELD(HitMovieName),
    FIELD(MenuEyeTask),
    FIELD(MenuMouthTask),
    FIELD(MenuHandTask),
    FIELD(VarValue),
    FIELD(FunctionPath),
    FIELD(TimeoutFrames),
    FIELD(WalkBlocked),
    FIELD(MenuSceneBlocked),
    FIELD(InventoryBlocked),
    FIELD(SceneDragBlocked),
    FIELD(InventoryDragBlocked),
    FIELD(EnabledMenuItems),
    FIELD(DisabledMenuItems),
    FIELD(EnabledInventoryItems),
    FIELD(DisabledInventoryItems),
    FIELD(EnabledSceneDragItems),
    FIELD(DisabledSceneDragItems),
    FIELD(EnabledInventoryDragItems),
    FIELD(DisabledInventoryDragItems),
};
#undef FIELD

// The separator goes before each name but the first: A and B with " and " give "A and B", and an
// empty list gives an empty text.
std::string Join(const std::vector<Task::Predecessor> &predecessors, const char *separator)
{
    std::string text;
    for (const Task::Predecessor &one : predecessors)
        text += (text.empty() ? "" : separator) + one.Name.Text();
    return text;
}
}

std::string Listing::Of(const Scene &room)
{
    std::string text =
        room.Name.Text() + " " + room.Movie->Name() + " " + room.AmbientalSound.Text() + "; WalkStep " + AsText(room.WalkStep);
    // Name, value and usual value; only a setting that differs is written. SortByRules is the one
    // that is usually false. The first entry spells out the tuple, which gives the braces after it
    // their type.
    for (auto [name, value, usual] : {std::tuple("ReleaseNearBases", room.ReleaseNearBases, true),
                                      {"FreeTargetPointIfBlocked", room.FreeTargetPointIfBlocked, true},
                                      {"SortByRules", room.SortByRules, false},
                                      {"SortByDefaultRule", room.SortByDefaultRule, true},
                                      {"SortAtStart", room.SortAtStart, true}})
        if (value != usual)
            text += std::string("; ") + name + " " + AsText(value);
    return text;
}

std::string Listing::Of(const Item &item)
{
    std::string text = item.ID.Text() + " " + item.Tipo;
    if (item.mc)
        text += " " + item.mc->Name();
    if (!item.Caption().empty())
        text += " \"" + item.Caption() + "\"";
    if (item.MouseEventsDisabled)
        text += ", no taps";
    // An item may have no clip, so that is tested before its visibility.
    if (item.mc && !item.mc->Visible())
        text += ", hidden";
    for (auto [name, value] : {std::pair("AlwaysBackward", item.AlwaysBackward),
                               {"AlwaysForward", item.AlwaysForward},
                               {"AlwaysWalkable", item.AlwaysWalkable},
                               {"HitFrontVisibility", item.HitFrontVisibility}})
        if (value)
            text += std::string(", ") + name;
    for (const ClipCondition &part : item.PartConditions) {
        // Keeps what follows the last dot or slash: "mcCabeza.mcGorro" becomes "mcGorro". Without
        // either, find_last_of gives npos, adding 1 makes it 0, and the whole path stays.
        text += ", " + part.PartPath.substr(part.PartPath.find_last_of("./") + 1) + " while";
        for (const ClipCondition::Clause &clause : part.Clauses)
            text += " " + clause.Type.Text() + "@" + clause.Name.Text();
    }
    return text;
}

std::string Listing::Of(const Task &task)
{
    std::string text = task.ID.Text() + ": " + task.TaskType.Text();
    if (!task.SubType.empty())
        text += " " + task.SubType.Text();
    if (std::string what = task.val.Joined(); !what.empty())
        text += " \"" + what + "\"";

    const Friend &way = *task.ParentFriend;
    // Being a start task is not enough for START: it must be the very one that its way of use
    // holds as StartTask. Any other is START_INV.
    if (task.swStartTask)
        text += &task == way.StartTask ? ", START" : ", START_INV";
    // With A and B as Predecessors and C as an OrPredecessor, this and the next step give ", after
    // A and B or C".
    if (!task.Predecessors.empty())
        text += ", after " + Join(task.Predecessors, " and ");
    if (!task.OrPredecessors.empty())
        text += " or " + Join(task.OrPredecessors, " or ");
    for (const TaskCondition &clause : task.Clauses)
        text += "; " + clause.Condition.Text() + " -> " + clause.TaskName.Text();
    for (const TaskMenuOption &option : task.MenuOptions)
        text += "; " + option.Label + " -> " + option.TaskName.Text();

    // A fresh task of the same type and value to compare with, so what the constructor derives
    // from these counts as usual too. The values are compared as text, and only fields that read
    // differently are listed.
    const Task usual(task.ID, task.TaskType, task.SubType, task.val, *task.ParentFriend, "");
    for (const Field &field : fields)
        if (std::string value = field.Get(task); value != field.Get(usual))
            text += std::string("; ") + field.Name + " " + value;
    return text;
}

std::string Listing::Of(const SortRule &rule)
{
    std::string text = rule.Name.Text() + ":";
    for (const Item *item : rule.Items)
        text += " " + item->ID.Text();
    return text;
}

std::string Listing::Ways(const Item &item)
{
    // Every line begins with its line break, so the result can follow the item's own line
    // directly, and an item without ways adds nothing.
    std::string text;
    for (const Friend *way : item.Friends) {
        text += "\n  " + way->Name.Text();
        for (const Task *task : way->Tasks)
            text += "\n    " + Of(*task);
    }
    return text;
}

std::string Listing::Contents(const Scene &room)
{
    std::string text = Of(room);
    for (const Item *item : room.Items)
        text += "\n" + Of(*item) + Ways(*item);
    for (const SortRule *rule : room.SortRules)
        text += "\n" + Of(*rule);
    return text;
}
