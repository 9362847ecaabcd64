#pragma once
#include <string_view>

class Clip;
struct Item;
struct Scene;

// How people and things stand in a room: how large, before or behind what, and on which part of the floor.
namespace Engine {
inline bool CheckProximity = true; // characters shrink with distance
inline bool MultiCharacterMode = false, CharacterAlwaysForward = false, CharacterAlwaysBackward = false;
inline Clip *CurWalkingMovie = nullptr;

void ProcessProximity(Clip &character, bool beyondLines = false); // as large as one is there
double SizeAt(const Item &character, double y);
void SortSceneDepths();
void LightExits(); // ways out shine through the dark at the edges
// "FRONT", "BACK", "LEFT" or "RIGHT": the side on which the other clip lies, as one turns to look at it.
std::string_view FacingDirectionTo(const Clip &character, const Clip &target);

// Blocks or frees the walk cells under an item's base. Freeing lifts the bases that overlap it: restoreOthers puts them back at
// once, else RestoreWalkItemBases does.
void SetItemBaseBlocked(Scene &scene, Item &item, bool block, bool restoreOthers);
void RestoreWalkItemBases(Scene &scene);
constexpr int BaseScanRows = 5;
bool PrepareBaseScan(Scene &scene, Item &item);          // false: it has no base
bool ScanBaseRows(Scene &scene, Item &item, bool block); // some rows of its prepared scan; true: that was the last of them
}
