#include "interaction/Combination.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "interaction/InputRules.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/SceneMenu.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"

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
        if (task->State == Task::Idle || task->TaskType == "CHECK_EVENT")
            continue;
        bool decides = task->TaskType == "CONDITIONAL" || task->TaskType == "DUMMY";
        bool isOver = task->State == Task::Finished;
        if (task->TaskType == "WALK" && !isOver) {
            walks = true;
            if (task->CanStopState == 2)
                (task->swCanStop ? mayStop : goesOn) = true;
        } else if (decides != isOver) // it has still to decide, or something has come of it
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
    if (!target || (IsFloor(*target) && Engine::WalkBlocked))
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
    if (carried ? InventoryDragBlocked : SceneDragBlocked) {
        if (ListContains(carried ? EnabledInventoryDragItems : EnabledSceneDragItems, target.ID))
            return true;
    } else if (carried && target.MouseBlocked)
        return false;
    else if (!target.MouseBlocked && (carried || !target.DropBlocked) &&
             !ListContains(carried ? DisabledInventoryDragItems : DisabledSceneDragItems, target.ID))
        return true;
    if (Main::Quillmoor)
        AuxRelease = false;
    return false;
}
