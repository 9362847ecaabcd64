#include "interaction/Combination.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "model/TaskKind.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/SceneMenu.h"
#include "tasks/Scheduler.h"
#include "text/Remarks.h"
#include <cmath>
#include <limits>

// Every use of one thing on another begins here, and a tap is one too.

static bool IsFloor(const Item &item)
{
    return item.mc && item.mc->Name() == "mcWalkRange";
}

// A flow that only takes her to a tapped place, or that says of itself that it may be broken off.
static bool CanBreakOff(const Friend &flow)
{
    if (flow.Name != Engine::curScene->MouseItem->ID || !flow.TargetItem || !IsFloor(*flow.TargetItem))
        return false;
    bool walks = false, mayStop = false, goesOn = false;
    for (const Task *task : flow.Tasks) {
        if (task->State == Task::Idle || task->Kind.Watches)
            continue;
        bool isOver = task->State == Task::Finished;
        if (task->TaskType == "WALK" && !isOver) {
            walks = true;
            if (task->CanStop)
                (*task->CanStop ? mayStop : goesOn) = true;
        } else if (task->Kind.OnlyDecides != isOver) // it has still to decide, or something has come of it
            goesOn = true;
    }
    return walks && (mayStop || !goesOn);
}

bool Inventario::ProcessRelease()
{
    if (Engine::curFlowFriend && CanBreakOff(*Engine::curFlowFriend))
        Engine::StopFlows(Engine::curFlowFriend);
    return !Engine::curFlowFriend;
}

void Inventario::TryCombination(Item *used, Item *target, Friend *way, bool fromClick)
{
    FromRelease = fromClick;
    if (!target || (IsFloor(*target) && Engine::Rules.WalkBlocked))
        return;
    if (Engine::curFlowFriend && (SceneMenu::PressBeside() || BarMenu::PressBeside() || SceneMenu::Opener || !ProcessRelease()))
        return;
    if (!fromClick && !CanDropOn(*target))
        return;
    LastItemDragged = used;
    LastItemTargeted = target;
    if (!way)
        return;
    if (used)
        way->DragItem = used;
    way->TargetItem = target;
    if (target->InInventory) // asked before the flow begins: it may take or give the thing
        swIgnoreNextPress = true;
    Engine::StartFlow(way, {}, target);
}

bool Inventario::CanDropOn(const Item &target)
{
    using namespace Engine;
    const bool carried = target.InInventory;
    if (carried ? Rules.InventoryDragBlocked : Rules.SceneDragBlocked) {
        if (ListContains(carried ? Rules.EnabledInventoryDragItems : Rules.EnabledSceneDragItems, target.ID))
            return true;
    } else if (carried && target.MouseBlocked)
        return false;
    else if (!target.MouseBlocked && (carried || !target.DropBlocked) &&
             !ListContains(carried ? Rules.DisabledInventoryDragItems : Rules.DisabledSceneDragItems, target.ID))
        return true;
    if (Main::Quillmoor)
        AuxRelease = false;
    return false;
}

// --- what the chosen thing can do here

namespace {
using Inventario::Use;

// Whichever of the two was chosen first. What either says about the other comes before what it says about anything.
Use FindUseInBar(Item &chosen, Item &tapped)
{
    for (const DragCombination &use : chosen.DragCombinations)
        if (use.TargetItem == &tapped && use.Way->StartInvTask)
            return {&chosen, &tapped, use.Way};
    for (const Word &name : {tapped.ID, Word("ANY")})
        for (Friend *way : chosen.Friends)
            if (way->Name == name && way->StartInvTask && way->InvEnabled)
                return {Main::Quillmoor ? &chosen : &tapped, &chosen, way};
    Friend *any = tapped.AnyFriend;
    return any && any->StartInvTask ? Use{&chosen, &tapped, any} : Use{};
}

// Where a carried thing can be let go. None: not here.
const Clip *DropArea(const Item &item)
{
    const bool isThere = item.Scene == Engine::curScene && !item.InInventory && item.mc && item.mc->Visible();
    return isThere && item.Tipo != 'T' ? item.mc->Child("mcDrag") : nullptr;
}

bool IsNearFinger(const Clip &area)
{
    constexpr double reach = 8;
    const Point finger = Stage::Pointer();
    return Rect{finger.x - reach, finger.y - reach, finger.x + reach, finger.y + reach}.Overlaps(
        Geometry::Bounds(area, Stage::Top()));
}

// A finger that misses by a little still finds the only thing that would do. Among several the tap must lie on one, and the one
// whose middle is nearest counts.
Use FindUseInRoom(Item &chosen)
{
    std::vector<Use> all;
    for (const DragCombination &use : chosen.DragCombinations)
        if (use.Way->StartTask)
            all.push_back({&chosen, use.TargetItem, use.Way});
    for (Item *item : Engine::curScene->Items)
        if (item->AnyFriend && item->AnyFriend->StartTask)
            all.push_back({&chosen, item, item->AnyFriend});

    const Point finger = Stage::Pointer();
    std::erase_if(all, [&](const Use &use) {
        const Clip *area = DropArea(*use.target);
        return !area || !IsNearFinger(*area);
    });
    if (all.size() == 1)
        return all[0];

    Use nearest;
    double least = std::numeric_limits<double>::infinity();
    for (const Use &use : all) {
        const Clip &area = *DropArea(*use.target);
        const Point origin = Geometry::ToStage(area, {});
        const double distance = std::hypot(origin.x - finger.x, origin.y - finger.y);
        if (distance < least && Geometry::HitsBox(area, finger)) {
            nearest = use;
            least = distance;
        }
    }
    return nearest;
}

// For what a use that leads nowhere was meant: the topmost thing there.
Item *FindDropTarget()
{
    const Clip &room = *Engine::curScene->Movie;
    Item *topmost = nullptr;
    for (Item *item : Engine::curScene->Items)
        if (const Clip *area = DropArea(*item); area && item != Engine::curScene->CurCharacterItem && IsNearFinger(*area) &&
                                                (!topmost || room.IndexOf(topmost->mc) < room.IndexOf(item->mc)))
            topmost = item;
    return topmost;
}
}

Use Inventario::FindUse(Item &chosen)
{
    const int box = BoxUnderPointer();
    if (box >= 0)
        return box == BoxDragged ? Use{} : FindUseInBar(chosen, *Boxes[box].Item);
    return IsUnderPointer() ? Use{} : FindUseInRoom(chosen);
}

void Inventario::UseOnWhatIsTapped(Item &chosen)
{
    const int box = BoxUnderPointer();
    Item *tapped = box >= 0 ? Boxes[box].Item : nullptr;
    Use use = FindUse(chosen);
    if (use.way || (!IsUnderPointer() && !Main::Quillmoor))
        AuxRelease = true;
    if (use.way)
        RealTargetItem = tapped ? tapped : use.target;
    if (Engine::swCountFailedCombos) {
        const bool failed = !use.way;
        if (failed) // there is an answer to that, too
            use = {&chosen, tapped || IsUnderPointer() ? tapped : FindDropTarget(), Engine::NoFriendHandle};
        if (use.target)
            Engine::ComboCounter.Process(use.used, use.target, failed);
    }
    TryCombination(use.used, use.target, use.way, false);
}
