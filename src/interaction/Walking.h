#pragma once
#include "runtime/Geometry.h"

struct MovieCharacter;

// Characters on their way.
namespace Engine {
inline bool FreeTargetPointsIfBlocked = false;        // for every walk
inline MovieCharacter *LastActiveMovieChar = nullptr; // of the room left last

// Sends a character to a point of the current room, for its WalkTask. False: there is no way, or it walks already.
bool ProcessTerrainClick(Point to, MovieCharacter &character);
void ProcessWalkingCharacters();
void StopWalkingCharacter(MovieCharacter &character); // where it is; its task ends
}
