#pragma once

struct Friend;
struct Item;

// Using one thing on another. A tap uses the room's mouse item.
namespace Inventario {
void TryCombination(Item *used, Item *target, Friend *way, bool fromClick);
bool ProcessRelease(); // breaks off her walk to a tapped place. False: something else goes on, and the tap is lost
bool CanDropOn(const Item &target);
}
