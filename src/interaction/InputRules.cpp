#include "interaction/InputRules.h"

void Engine::SetAllMouseBlocks(bool blocked)
{
    WalkBlocked = MenuSceneBlocked = InventoryBlocked = MouseDisabled = SceneDragBlocked = InventoryDragBlocked = blocked;
    EnabledMenuItems = DisabledMenuItems = DraggableItems = NotDraggableItems = EnabledSceneDragItems = DisabledSceneDragItems =
        EnabledInventoryDragItems = DisabledInventoryDragItems = Word();
}

void Engine::ApplyInputRules(const InputRules &rules)
{
    WalkBlocked = rules.WalkBlocked;
    MenuSceneBlocked = rules.MenuSceneBlocked;
    InventoryBlocked = rules.InventoryBlocked;
    SceneDragBlocked = rules.SceneDragBlocked;
    InventoryDragBlocked = rules.InventoryDragBlocked;
    EnabledMenuItems = rules.EnabledMenuItems;
    DisabledMenuItems = rules.DisabledMenuItems;
    DraggableItems = rules.EnabledInventoryItems;
    NotDraggableItems = rules.DisabledInventoryItems;
    EnabledSceneDragItems = rules.EnabledSceneDragItems;
    DisabledSceneDragItems = rules.DisabledSceneDragItems;
    EnabledInventoryDragItems = rules.EnabledInventoryDragItems;
    DisabledInventoryDragItems = rules.DisabledInventoryDragItems;
}
