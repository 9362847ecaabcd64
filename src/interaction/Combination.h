#pragma once

struct Friend;
struct Item;

// Using one thing on another. A tap uses the room's mouse item.
namespace Inventario {
void TryCombination(Item *used, Item *target, Friend *way, bool fromClick);
bool ProcessRelease(); // breaks off her walk to a tapped place. False: something else goes on, and the tap is lost
bool CanDropOn(const Item &target);

struct Use
{
    Item *used = nullptr, *target = nullptr;
    Friend *way = nullptr; // none: nothing comes of it
};
Use FindUse(Item &chosen);            // of the chosen thing on what lies under the pointer
void UseOnWhatIsTapped(Item &chosen); // the second tap

inline Item *LastItemDragged = nullptr, *LastItemTargeted = nullptr; // of the last use that was started
inline Item *RealTargetItem = nullptr;                               // what the last thing from the bar was used on
inline bool FromRelease = false;                                     // the last use was a tap

// --- between the two halves of a tap
inline bool AuxRelease = false;        // it has used a chosen thing, and is no tap on what lies below
inline bool swIgnoreNextPress = false; // its end means nothing at all
}
