#pragma once
#include <string>

struct Item;
struct Scene;

// Where one can walk in each room, as it was measured from the drawings when the game was built.
namespace Engine {
inline bool UseCompiledFootprints = true; // false: they are measured now
inline bool SkipTerrainMapping = false;   // one can walk everywhere

std::string CheckFloors(); // an error line when nothing or something old was measured, or ""
void LoadTerrainMaps();
void LoadObstacleFootprints();

inline int MappingScene = 0; // the next room whose walk grid is built, from 0
bool MapFloors();            // before a new game. False: it goes on in the next frame
void MapFloor(Scene &scene); // as it begins a new game, with all that stands there
bool BlocksFloor(const Scene &scene, const Item &item);
}
