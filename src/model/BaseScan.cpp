/*
 * Finds the walk cells that lie under an item's base and opens or closes them. PrepareBaseScan
 * must come first: it stores in item.Scan the clip and the range of cells to test. ScanBaseRows
 * then takes a band of rows at each call, and is called until it returns true. WalkGrid is what
 * can be walked now, TerrainGrid what is floor at all.
 */
#include "model/Item.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include <algorithm>

namespace {
void Mark(Scene &scene, Item &item, Cell cell, bool block)
{
    if (item.Tipo == 'T') { // the floor itself
        if (!scene.WalkGrid.Walkable(cell)) {
            scene.WalkGrid.Set(cell, true);
            scene.TerrainGrid.Set(cell, true);
        }
    } else if (block) {
        // TerrainGrid stays as it is, so that opening the cell later can tell floor from what was
        // closed anyway.
        scene.WalkGrid.Set(cell, false);
        if (item.PerformBaseCache)
            item.BaseCache.push_back(cell);
    } else if (scene.TerrainGrid.Walkable(cell))
        scene.WalkGrid.Set(cell, true);
}
}

bool Engine::PrepareBaseScan(Scene &scene, Item &item)
{
    Clip *base = item.mc && item.Tipo != 'T' ? item.mc->Child("mcBase") : item.mc;
    if (!base || !scene.WalkRange)
        return false;
    constexpr int margin = 4; // cells
    const Rect bounds = Geometry::Bounds(*base, *scene.Movie, Geometry::Lines::LeftOut);
    // With the range starting at 100 and cells 10 wide, x = 152 gives 5.3, so column 5; as a left
    // edge, less the margin, column 1.
    auto col = [&](double x) { return int(Text::Round((x - scene.WalkRange->left + 1) / scene.CellWidth)); };
    auto row = [&](double y) { return int(Text::Round((y - scene.WalkRange->top + 1) / scene.CellHeight)); };
    auto &scan = item.Scan;
    scan.BaseMovie = base;
    scan.BaseColLeft = std::max(col(bounds.left) - margin, 0);
    scan.BaseColRight = col(bounds.right) + margin;
    scan.BaseScanRow = scan.BaseRowTop = std::max(row(bounds.top) - margin, 0);
    scan.BaseRowBottom = row(bounds.bottom) + margin;
    scan.ScanningBase = false;
    return true;
}

bool Engine::ScanBaseRows(Scene &scene, Item &item, bool block)
{
    auto &scan = item.Scan;
    // Nothing to scan counts as done, or a caller looping until true would not end.
    if (!scan.BaseMovie)
        return true;
    int top = scan.BaseScanRow;
    // The bottom row is scanned too. If BaseScanRows were 10, rows 0 to 25 would go as 0–10, 11–21
    // and 22–25.
    int bottom = std::min(top + BaseScanRows, scan.BaseRowBottom);
    scan.ScanningBase = bottom < scan.BaseRowBottom;
    scan.BaseScanRow = bottom + 1;

    const Matrix toStage = Geometry::ToStage(*scene.Movie);
    for (int row = std::max(top, 0); row <= std::min(bottom, scene.WalkGrid.Rows() - 1); row++)
        for (int col = std::max(scan.BaseColLeft, 0); col <= std::min(scan.BaseColRight, scene.WalkGrid.Cols() - 1); col++) {
            // A cell counts as covered when its middle lies on the drawn shape, however much of
            // its edge does.
            Point centre{scene.WalkRange->left + scene.CellWidth * (col + .5),
                         scene.WalkRange->top + scene.CellHeight * (row + .5)};
            if (Geometry::HitsShape(*scan.BaseMovie, toStage(centre)))
                Mark(scene, item, {row, col}, block);
        }
    return !scan.ScanningBase;
}
