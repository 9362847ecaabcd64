#pragma once

struct Item;

// What the heroine says to uses of one thing on another that lead nowhere.
namespace Engine {
struct FailedComboCounter
{
    Item *LastItem = nullptr, *LastTarget = nullptr;
    Item *DropItem = nullptr, *CurTargetItem = nullptr; // being counted
    int nRepeats = 0, MaxRepeats = 1;                   // of the same thing on the same target
    int nFailures = 0, MinFailures = 4;                 // before she says something
    void Process(Item *, Item *, bool) {}
};
inline FailedComboCounter ComboCounter;
inline bool swCountFailedCombos = false, swComboMessages = false;
}
