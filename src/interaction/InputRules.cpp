/*
 * Keeps what the player may do in shared flags and ";" lists, and moves them as one InputRules
 * value. GetInputRules takes a copy and ApplyInputRules puts one back, overwriting everything the
 * value holds. MouseBlocked and MouseDisabled are not part of it, so a caller who restores rules
 * sets these two separately.
 */
#include "interaction/InputRules.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include <algorithm>

void Engine::SetAllMouseBlocks(bool blocked)
{
    // Five values fill the five flags; the lists after them stay empty and so wipe the current
    // ones.
    ApplyInputRules({blocked, blocked, blocked, blocked, blocked});
    MouseDisabled = blocked;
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

InputRules Engine::GetInputRules()
{
    // Filled by position: the order must be that of the members in InputRules.
    return {WalkBlocked,
            MenuSceneBlocked,
            InventoryBlocked,
            SceneDragBlocked,
            InventoryDragBlocked,
            EnabledMenuItems,
            DisabledMenuItems,
            DraggableItems,
            NotDraggableItems,
            EnabledSceneDragItems,
            DisabledSceneDragItems,
            EnabledInventoryDragItems,
            DisabledInventoryDragItems};
}

void Engine::ApplyInventoryBlock()
{
    // ApplyInputRules only copies values, so closing the menu needs this call after it.
    if (!InventoryBlocked)
        return;
    BarMenu::Close();
    Inventario::EnforceDraggableItems();
}

bool Engine::HasMouseRestrictions()
{
    // The enabled lists don't count: they only make exceptions to a block.
    return WalkBlocked || MenuSceneBlocked || InventoryBlocked || SceneDragBlocked || InventoryDragBlocked ||
           !DisabledMenuItems.empty() || !NotDraggableItems.empty() || !DisabledSceneDragItems.empty() ||
           !DisabledInventoryDragItems.empty();
}

void Engine::SetMouseTotal(bool blocked)
{
    MouseBlocked = MouseDisabled = MenuSceneBlocked = InventoryBlocked = WalkBlocked = blocked;
}

bool Engine::ListContains(std::string_view list, std::string_view id)
{
    // An empty list holds no entry, not even an empty id.
    if (list.empty())
        return false;
    // Whole entries are compared: "KEY" is not found in "KEYRING;LAMP", but "LAMP" is.
    auto entries = Text::Split(list, ";");
    return std::find(entries.begin(), entries.end(), id) != entries.end();
}
