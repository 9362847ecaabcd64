#pragma once
#include "Script.h"

// "option wild TAPS SEED": somebody who taps wherever they like, so many times in each room, before they go on with the story.
// What can't be done then, because it is done already or comes too late, is passed over, once they have tried again. Such a
// player goes to where a thing is, however far that may be. "option wild 0" is the end of that.
namespace Wild {
inline std::string Doing; // the command that is begun anew when the game has been broken off
bool IsOn();
bool HasWon();                            // nothing is left to do
void Frame();                             // after each frame of play
void GoWhereItIs(const Arguments &words); // what a command names
bool HasRested();                         // nothing has gone on for a while, so nothing more will come
void Rest();                              // answers what waits, until nothing goes on any more
}
void AddWildOption(Commands &commands);
