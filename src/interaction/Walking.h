#pragma once
#include "runtime/Geometry.h"
#include <string_view>

class Clip;
struct Item;
struct MovieCharacter;
struct Scene;

// Characters on their way, and the bases of things that stand in it.
namespace Engine {
inline bool CheckProximity = true; // characters shrink with distance
inline bool MultiCharacterMode = false, CharacterAlwaysForward = false, CharacterAlwaysBackward = false;
inline bool FreeTargetPointsIfBlocked = false; // for every walk
inline Clip *CurWalkingMovie = nullptr;
inline MovieCharacter *LastActiveMovieChar = nullptr; // of the room left last
constexpr int BaseScanRows = 5;

// Sends a character to a point of the current room, for its WalkTask. False: there is no way, or it walks already.
bool ProcessTerrainClick(Point to, MovieCharacter &character);
void ProcessWalkingCharacters();
void StopWalkingCharacter(MovieCharacter &character);             // where it is; its task ends
void ProcessProximity(Clip &character, bool beyondLines = false); // as large as one is there
void SortSceneDepths();
// "FRONT", "BACK", "LEFT" or "RIGHT": the side on which the other clip lies, as one turns to look at it.
std::string_view FacingDirectionTo(const Clip &character, const Clip &target);

// Blocks or frees the walk cells under an item's base. Freeing lifts the bases that overlap it: restoreOthers puts them back at
// once, else RestoreWalkItemBases does.
void SetItemBaseBlocked(Scene &scene, Item &item, bool block, bool restoreOthers);
void RestoreWalkItemBases(Scene &scene);
bool PrepareBaseScan(Scene &scene, Item &item);          // false: it has no base
bool ScanBaseRows(Scene &scene, Item &item, bool block); // some rows of its prepared scan; true: that was the last of them
}
