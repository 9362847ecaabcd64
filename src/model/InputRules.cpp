/*
 * Switches the player's input off and on as a whole, and answers whether any restriction is in
 * force.
 */
#include "model/InputRules.h"
#include "runtime/Text.h"
#include <algorithm>

void Engine::SetAllMouseBlocks(bool blocked)
{
    // The five values fill the leading flags of InputRules in their declared order, and the lists
    // after them become empty.
    Rules = {blocked, blocked, blocked, blocked, blocked};
    MouseDisabled = blocked;
}

bool Engine::HasMouseRestrictions()
{
    return Rules.WalkBlocked || Rules.MenuSceneBlocked || Rules.InventoryBlocked || Rules.SceneDragBlocked ||
           Rules.InventoryDragBlocked || !Rules.DisabledMenuItems.empty() || !Rules.DisabledInventoryItems.empty() ||
           !Rules.DisabledSceneDragItems.empty() || !Rules.DisabledInventoryDragItems.empty();
}

void Engine::SetMouseTotal(bool blocked)
{
    MouseBlocked = MouseDisabled = Rules.MenuSceneBlocked = Rules.InventoryBlocked = Rules.WalkBlocked = blocked;
}

bool Engine::ListContains(std::string_view list, std::string_view id)
{
    if (list.empty())
        return false;
    // Whole entries are compared, so "COCO" is not found in "COCO_ROTO;PALMERA".
    auto entries = Text::Split(list, ";");
    return std::find(entries.begin(), entries.end(), id) != entries.end();
}
