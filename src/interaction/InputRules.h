#pragma once
#include "model/InputRules.h"

// What the player may do now. The stories switch parts of it off; each character can have rules of its own.
namespace Engine {
inline bool MouseBlocked = false; // while a main flow runs
inline bool MouseDisabled = false;
inline bool WalkBlocked = false;
inline bool MenuSceneBlocked = false;
inline bool InventoryBlocked = false;
inline bool SceneDragBlocked = false;
inline bool InventoryDragBlocked = false;

// Item names joined by ";": exceptions to a block, and things refused without one.
inline Word EnabledMenuItems, DisabledMenuItems;
inline Word DraggableItems, NotDraggableItems;
inline Word EnabledSceneDragItems, DisabledSceneDragItems;
inline Word EnabledInventoryDragItems, DisabledInventoryDragItems;

inline bool MouseStateCharacterMode = false; // the current character's own rules are in force

void SetAllMouseBlocks(bool blocked); // empties all lists as well
bool HasMouseRestrictions();
void SetMouseTotal(bool blocked);                              // while an advert shows; the lists stay
bool ListContains(std::string_view list, std::string_view id); // a whole entry of a ";" list

void ApplyInputRules(const InputRules &rules); // they are in force from now on
InputRules GetInputRules();                    // that are
void ApplyInventoryBlock();                    // a blocked bar lets go of its menu and of what is dragged
}
