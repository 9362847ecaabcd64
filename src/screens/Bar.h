#pragma once
#include <optional>
#include <string_view>
#include <vector>

class Clip;
struct Friend;
struct Item;

// The inventory bar: 28 boxes, what is carried, and the selected thing on its way to a target.
namespace Inventario {
// --- what is carried
inline std::vector<Item *> Items; // newest first; used up things stay until they are purged
inline bool Visible = true;
inline bool Refresh = true;       // false: ShowItems does nothing
inline bool SlotsDown = false;    // one row
inline bool DisplayOwner = false; // only the things of the current character
inline int nBoxesVisible = 0;
void SetVisible(bool show);
void ShowItems(); // draws the bar anew
void MoveToFront(Item &item);
void PurgeItem(Item &item); // forgets one that is used up

// --- boxes, in the order of their registration
inline std::vector<Clip *> ShowBoxes, DragBoxes;
inline std::vector<Clip *> ShowCopies, DragCopies; // what stands in them, or none
void Prepare();
void RegisterBox(Clip &box, std::string_view row); // "UP" or "DOWN"
inline Clip *LastBoxPressed = nullptr;
inline std::optional<double> BoxRectLeft; // of the box tapped or dragged from last

// --- the selected thing
inline bool Dragging = false;
inline int BoxDragged = -1;
inline Item *ItemDragged = nullptr;
inline Item *CurTargetItem = nullptr;                                // where it would be dropped
inline Friend *CurFriend = nullptr;                                  // what that would start
inline Item *RealItemDragged = nullptr, *RealTargetItem = nullptr;   // of the last match under the pointer
inline Item *LastItemDragged = nullptr, *LastItemTargeted = nullptr; // of the last use that was started
inline Item *ItemRolled = nullptr;                                   // whose caption shows
inline int BoxUnderDrag = -1;
void OnPressInBar();                      // the end of a tap: presses the box under the pointer
void ShowRollMessage(bool force = false); // the caption of what lies under the pointer
void ProcessRollOut();                    // takes away that of what no longer does
void UnselectItem();
void ProcessMouseDown();      // uses it on what lies below
void EnforceDraggableItems(); // lets go of what may no longer be dragged

// --- between one tap and the next
inline bool FromRelease = false;
inline bool AuxRelease = false; // the tap that completes a drop is no tap on what lies below
inline bool LabelFromDragHit = false;
inline bool AnulaBoxOnPress = false;
inline bool swIgnoreNextPress = false;
}
