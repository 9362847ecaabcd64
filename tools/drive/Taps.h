#pragma once
#include "Script.h"

// What a finger does.
void TapHere();                          // where the pointer is: press, 3 frames, release
void TapButton(const std::string &path); // fails when it is not there
void AdvanceGame();                      // a frame; adverts that are to close themselves do so

// In a hurry: while a scene runs, the player taps whatever is said away, and closes screens.
inline bool InHurry = false;
