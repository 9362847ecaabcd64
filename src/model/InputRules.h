#pragma once
#include "model/Word.h"

// What the player may do. The stories switch parts of it off; each character can have rules of its own.
struct InputRules
{
    bool WalkBlocked = false;
    bool MenuSceneBlocked = false;
    bool InventoryBlocked = false;
    bool SceneDragBlocked = false;
    bool InventoryDragBlocked = false;

    // Item names joined by ";": exceptions to a block, and things refused without one.
    Word EnabledMenuItems, DisabledMenuItems;
    Word EnabledInventoryItems, DisabledInventoryItems;
    Word EnabledSceneDragItems, DisabledSceneDragItems;
    Word EnabledInventoryDragItems, DisabledInventoryDragItems;
};

namespace Engine {
inline InputRules Rules;          // in force now
inline bool MouseBlocked = false; // while a main flow runs
inline bool MouseDisabled = false;
inline bool MouseStateCharacterMode = false; // the current character's own rules are in force

void SetAllMouseBlocks(bool blocked); // empties all lists as well
bool HasMouseRestrictions();
void SetMouseTotal(bool blocked);                              // while an advert shows; the lists stay
bool ListContains(std::string_view list, std::string_view id); // a whole entry of a ";" list
}
