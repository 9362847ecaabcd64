#pragma once
#include "Script.h"
#include "model/Word.h"

struct Friend;
struct Item;

// What a finger does.
void TapHere();                          // where the pointer is: press, 3 frames, release
void TapButton(const std::string &path); // fails when it is not there
bool PointAt(const Item &item);          // where a tap reaches it, in the room or in its box in the bar; false: nowhere
bool IsPointerOnButton();                // that opens the menu or the hints, or quits
bool LeadsTo(const Friend *story, Word room, int further = 3); // whether it changes to that room, itself or by what it launches
void AdvanceGame();                                            // a frame; adverts that are to close themselves do so

// In a hurry: while a scene runs, the player taps whatever is said away, and closes screens.
inline bool InHurry = false;
