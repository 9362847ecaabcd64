/*
 * Holds the memory of the story: flags, text variables, and hints that depend on flags and the
 * inventory. Setting a flag or variable and removing a flag end in RefreshAfterStoryChange, so the
 * lists should not be changed directly. Hints are tried in the order in which they were added; one
 * counts as done when its own flag is set or one of its conditions holds.
 */
#include "model/Flags.h"
#include "interaction/Combination.h"
#include "model/FatalStop.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "shell/Log.h"
#include "tasks/Scheduler.h"
#include <algorithm>

// --- flags

void Engine::AddAction(Word name)
{
    // The watchers are asked only about a flag that is not set yet, and when they answer true it
    // is not stored. The refresh follows in either case.
    if (std::find(Actions.begin(), Actions.end(), name) == Actions.end() && !MarkEventWatchers(name))
        Actions.push_back(name);
    RefreshAfterStoryChange();
}

void Engine::RemoveAction(Word name)
{
    std::erase(Actions, name);
    RefreshAfterStoryChange();
}

void Engine::AddActions(std::string_view names)
{
    if (!names.empty())
        for (const std::string &name : Text::Split(names, ";"))
            AddAction(name);
}

void Engine::RemoveActions(std::string_view names)
{
    if (!names.empty())
        for (const std::string &name : Text::Split(names, ";"))
            RemoveAction(name);
}

bool Engine::HasAction(Word name)
{
    return !name.empty() && std::find(Actions.begin(), Actions.end(), name) != Actions.end();
}

bool Engine::CheckActionConditions(std::string_view conditions)
{
    if (conditions.empty())
        return true;
    auto clauses = Text::Split(conditions, ";");
    // All clauses must hold. In HAVE@KEY;DONTHAVE@LAMP;DOOR the last one counts as HAVE. Names are
    // put in upper case before the lookup, and a keyword other than these two is always fulfilled.
    return std::all_of(clauses.begin(), clauses.end(), [](const std::string &clause) {
        size_t at = clause.find('@');
        std::string keyword = at == clause.npos ? "HAVE" : clause.substr(0, at);
        bool isSet = HasAction(Text::Upper(at == clause.npos ? clause : clause.substr(at + 1)));
        return keyword == "HAVE" ? isSet : keyword != "DONTHAVE" || !isSet;
    });
}

// --- variables

static auto FindVar(std::string_view name)
{
    auto &vars = Engine::DynamicVars;
    // The iterator is good only until the list changes.
    return std::find_if(vars.begin(), vars.end(), [&](const Engine::DynamicVar &var) { return var.Name == name; });
}

void Engine::SetVar(const Value &name, const Value &value)
{
    std::string resolved = ResolveTaskArgument(name, nullptr, true).Joined();
    if (auto var = FindVar(resolved); var != DynamicVars.end())
        var->Value = value.Joined();
    else
        DynamicVars.push_back({resolved, value.Joined()});
    RefreshAfterStoryChange();
    RefreshVarClips(resolved);
}

std::optional<std::string> Engine::GetVar(std::string_view name, Task *task)
{
    auto idOf = [](const Item *item) { return item ? item->ID.Text() : ""; };
    const Friend *flow = task ? task->ParentFriend : nullptr;
    // These names win over stored variables. Without an item they give an empty text, while an
    // unknown variable gives nothing at all.
    if (name == "DRAGGED_ITEM")
        return idOf(flow && flow->DragItem ? flow->DragItem : Inventario::LastItemDragged);
    if (name == "TARGET" || name == "TARGET_ITEM")
        return idOf(flow ? flow->TargetItem : nullptr);
    auto var = FindVar(name);
    return var != DynamicVars.end() ? std::optional(var->Value) : std::nullopt;
}

void Engine::DeleteVar(std::string_view name)
{
    // A variable for which HasVarClips answers true stays.
    if (auto var = FindVar(name); var != DynamicVars.end() && !HasVarClips(name))
        DynamicVars.erase(var);
}

// --- hints

namespace {
constexpr std::string_view InventoryConditionPrefix = "IN_INVENTORY@";

bool MindsInventory(const Engine::Hint &hint)
{
    return Text::Contains(hint.Conditions, InventoryConditionPrefix);
}

// By something else than its own flag.
bool IsDoneOtherwise(const Engine::Hint &hint)
{
    auto clauses = Text::Split(hint.Conditions, ";");
    // One clause is enough here, unlike in CheckActionConditions: DOOR_OPEN;IN_INVENTORY@KEY is
    // done by the flag or by carrying KEY.
    return std::any_of(clauses.begin(), clauses.end(), [](const std::string &clause) {
        if (!Text::Contains(clause, InventoryConditionPrefix))
            return Engine::HasAction(clause);
        const Item *item = Engine::FindItemByID(Text::ReplaceAll(clause, InventoryConditionPrefix, ""));
        return item && item->InInventory;
    });
}
}

void Engine::AddHint(Word flag, Word conditions, Word related)
{
    // Only the test version refuses a second hint with the same flag; otherwise FindHint finds the
    // first.
    if (Main::TestVersion && FindHint(flag))
        return StopEngine("the hint " + flag.Text() + " exists twice");
    Hints.push_back({flag, conditions, related});
}

int Engine::FindHint(std::string_view flag)
{
    auto found = std::find_if(Hints.begin(), Hints.end(), [&](const Hint &hint) { return hint.Flag == flag; });
    // Counts from 1, so that 0 can mean none: the third hint is 3 and sits at Hints[2].
    return found != Hints.end() ? int(found - Hints.begin()) + 1 : 0;
}

void Engine::FindCurrentHint()
{
    for (const Hint &hint : Hints) {
        if (HasAction(hint.Flag))
            continue;
        if (!IsDoneOtherwise(hint)) {
            // The first hint that is still open wins.
            curHintIndex = int(&hint - Hints.data()) + 1;
            return;
        }
        if (MindsInventory(hint)) // the thing may be gone later
            AddAction(hint.Flag);
    }
}

void Engine::UpdateInventoryHints()
{
    for (const Hint &hint : Hints)
        if (MindsInventory(hint) && !HasAction(hint.Flag) && IsDoneOtherwise(hint))
            AddAction(hint.Flag);
}

void Engine::ShowHint()
{
    if (!curHintIndex) // everything is done
        return;
    Hint &hint = Hints[curHintIndex - 1];
    hint.Shown = true;
    hint.Views++;
    Clip *view = Stage::Root().Child("mcViewHint");
    if (Clip *hints = view ? view->Child("mcHints") : nullptr) {
        // The number of a hint is also its frame.
        hints->GoToAndStop(curHintIndex);
        if (Clip *levels = hints->ChildAt(0); levels && levels->GetKind() == Clip::Kind::Clip) {
            // Each view shows the next level until the last frame: with 3 frames, the fourth view
            // makes 4 and is cut to 3.
            hint.Views = std::min(hint.Views, levels->FrameCount());
            levels->GoToAndStop(hint.Views);
        }
    }
    // Related hints count as shown too, but their Views stay as they are.
    for (const std::string &flag : Text::Split(hint.Related, ";"))
        if (int number = FindHint(flag))
            Hints[number - 1].Shown = true;
    FlushLog();
}

bool Engine::HintShown(std::string_view flag)
{
    int number = FindHint(flag);
    return number && Hints[number - 1].Shown;
}
