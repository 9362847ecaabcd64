#pragma once
#include "model/Word.h"

// What the player may do while a character is led, or from a step of a story on. interaction/InputRules.h has those in force.
struct InputRules
{
    bool WalkBlocked = false;
    bool MenuSceneBlocked = false;
    bool InventoryBlocked = false;
    bool SceneDragBlocked = false;
    bool InventoryDragBlocked = false;
    Word EnabledMenuItems, DisabledMenuItems;
    Word EnabledInventoryItems, DisabledInventoryItems;
    Word EnabledSceneDragItems, DisabledSceneDragItems;
    Word EnabledInventoryDragItems, DisabledInventoryDragItems;
};
