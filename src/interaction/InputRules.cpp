#include "interaction/InputRules.h"

void Engine::SetAllMouseBlocks(bool blocked)
{
    WalkBlocked = MenuSceneBlocked = InventoryBlocked = MouseDisabled = SceneDragBlocked = InventoryDragBlocked = blocked;
    EnabledMenuItems = DisabledMenuItems = DraggableItems = NotDraggableItems = EnabledSceneDragItems = DisabledSceneDragItems =
        EnabledInventoryDragItems = DisabledInventoryDragItems = Word();
}
