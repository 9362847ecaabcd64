#pragma once

// Developers see walk ranges, bases, fronts and targets.
namespace DesignView {
inline bool Active = false;
inline bool DrawTerrainAtFlowEnd = false; // the walk map is redrawn after each main flow, not after each change
void SetActive(bool active);
void DrawTerrain();                  // the walk map of the current room as it is now, and its guides
void Refresh(bool flowEnds = false); // the floor has changed, or the main flow is over
void HideTerrain();
void ToggleTerrain();
}
