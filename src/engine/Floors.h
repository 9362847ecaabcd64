#pragma once

// Where one can walk in each room: maps that were measured from the drawings, or else the drawings themselves.
namespace Engine {
inline bool UseCompiledFootprints = true; // false: the drawings in any case
inline bool SkipTerrainMapping = false;   // one can walk everywhere

void LoadTerrainMaps();
void LoadObstacleFootprints();

inline int MappingScene = 0; // the next room whose walk grid is built, from 0
bool MapFloors();            // before a new game. False: it goes on in the next frame
}
