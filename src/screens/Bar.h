#pragma once
#include "model/Word.h"
#include <optional>
#include <vector>

class Clip;
struct Item;

// The bar: what she carries, in 28 boxes. A tap on a box chooses its thing, and the next tap uses that
// (interaction/Combination.h).
namespace Inventario {
struct Box
{
    Clip *Movie = nullptr;
    ::Item *Item = nullptr; // none: it is empty
    Clip *Copy = nullptr;   // of the thing's clip, as it is drawn for the bar
};
inline std::vector<Box> Boxes;
void Prepare(); // while loading
void Restore(); // after a saved game has brought its state

// --- what is carried
inline std::vector<Item *> Items; // newest first; used up things stay until they are purged
inline bool DisplayOwner = false; // only the things of the current character show
inline bool Refresh = true;       // false: the boxes stay as they are
void AddItem(Item &item, bool moveToFront = true, std::optional<Word> owner = {});
void RemoveItem(Item &item);
void RemoveAllItems();
void MoveToFront(Item &item);
void PurgeItem(Item &item); // forgets one that is used up
void ShowItems();           // fills the boxes anew
Clip *CopyOf(const Item &item);

inline bool Visible = true, SlotsDown = false; // one row
void SetVisible(bool show);
void SetSlotsDown(bool down);

// --- the chosen thing
inline Item *ItemDragged = nullptr;
inline int BoxDragged = -1;               // its box; -1: nothing is chosen
inline std::optional<double> BoxRectLeft; // of the box tapped last
void SelectItem(Item *item);
void StartBoxDrag(const Clip *box, bool forced); // chooses what is in it, or begins its own use. Forced: chooses it in any case
void CancelSelection();
void ObeyRules(); // a blocked bar lets go of its menu, and of what may no longer be chosen

// --- taps
bool IsUnderPointer();
int BoxUnderPointer();                    // that holds something; -1: none
void ProcessMouseDown();                  // the beginning of a tap uses the chosen thing
void OnPressInBar();                      // the end of one chooses what is in the box
void Hush();                              // this tap has chosen nothing: what lies there is not named, as if it were chosen
void ShowRollMessage(bool force = false); // the caption of what lies under the pointer now
void FollowPointer();                     // names what lies under the mouse, and no longer than it does
void ProcessRollOut();                    // and away with that of what no longer does
}
