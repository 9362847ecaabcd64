/*
 * Tells where in a room one can walk. Points become cells, and cells are looked up in two grids of
 * the scene: TerrainGrid, filled from stored runs, and WalkGrid, which decides whether a cell is
 * blocked now. InitWalkGrid must size both before runs are applied. IsWalkablePoint adds the drawn
 * blockers and the bases of items to the grid's answer. OpenCellCross opens cells of WalkGrid for
 * a while, and CloseOpenedCells takes that back.
 */
#include "model/WalkGrid.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include <algorithm>
#include <charconv>
#include <cmath>

std::string ToText(const Runs &runs)
{
    std::string text;
    for (int number : runs)
        text += (text.empty() ? "" : ",") + std::to_string(number);
    return text;
}

Runs ToRuns(std::string_view text)
{
    Runs runs;
    for (const std::string &part : Text::Split(text, ",")) {
        int number = 0;
        auto [stop, error] = std::from_chars(part.data(), part.data() + part.size(), number);
        // A part must be a whole positive number: 9,4x gives 9 and the closing -1, and so does
        // 9,-1.
        if (error != std::errc() || stop != part.data() + part.size() || number <= 0)
            break;
        runs.push_back(number);
    }
    runs.push_back(-1);
    return runs;
}

void CellGrid::Apply(const Runs &runs)
{
    // Of 8 cells, the runs 3, 6, -1 open 3, 4 and 5; with 3, -1 the last call of open reaches to
    // the end and opens 3 to 8.
    int last = 0;
    bool walkable = false;
    auto open = [&](int end) {
        if (walkable)
            std::fill(cells.begin() + last - 1, cells.begin() + end - 1, 1);
    };
    for (int number : runs) {
        if (number <= last || number > int(cells.size()))
            break;
        open(number);
        walkable = !walkable;
        last = number;
    }
    open(int(cells.size()) + 1);
}

Runs CellGrid::ToRuns() const
{
    Runs runs;
    // Looks in turn for a walkable and a blocked cell, starting at the one found last: 0 0 1 1 1 0
    // gives 3, 6, -1, from which Apply makes the same cells on an empty grid.
    for (auto cell = cells.begin(), end = cells.end(); (cell = std::find(cell, end, runs.size() % 2 == 0)) != end;)
        runs.push_back(int(cell - cells.begin()) + 1);
    runs.push_back(-1);
    return runs;
}

// --- a room's floor

CellGrid Scene::EmptyGrid() const
{
    if (!WalkRange)
        return {};
    // A range 99 high with cells 10 high gives 10 rows. New cells are not walkable.
    return {int(Text::Round((WalkRange->Height() + 1) / CellHeight)), int(Text::Round((WalkRange->Width() + 1) / CellWidth))};
}

Cell Scene::CellAt(Point point) const
{
    Rect range = WalkRange.value_or(Rect());
    // Rounding down, not towards zero, keeps a point just above the range out of it: 3 above, with
    // cells 10 high, is row -1 and not 0.
    return {int(std::floor((point.y - range.top) / CellHeight)), int(std::floor((point.x - range.left) / CellWidth))};
}

void Scene::InitWalkGrid()
{
    if (!WalkRange)
        return;
    WalkGrid = TerrainGrid = EmptyGrid();
    Mapped = true;
}

void Scene::ApplyTerrainRuns()
{
    TerrainGrid.Apply(TerrainGridRuns);
}

namespace {
// Drawn areas on which nobody can stand: "mcBlockWalk", and numbered ones up to the first gap.
std::vector<Clip *> WalkBlockers(const Clip &room)
{
    std::vector<Clip *> blockers;
    if (Clip *plain = room.Child("mcBlockWalk"))
        blockers.push_back(plain);
    for (int number = 1; Clip *next = room.Child("mcBlockWalk" + std::to_string(number)); number++)
        blockers.push_back(next);
    return blockers;
}
}

void Scene::HideWalkBlockers()
{
    if (DesignView::Active)
        return;
    for (Clip *blocker : WalkBlockers(*Movie)) // transparent, they still block; invisible, they would not
        blocker->SetAlpha(0);
}

bool Scene::IsWalkablePoint(Point stage, bool checkBlockers) const
{
    if (Main::FastTesting)
        return true;
    auto covered = [&](const Clip *clip) { return clip && Geometry::HitsShape(*clip, stage); };
    if (checkBlockers)
        for (const Clip *blocker : WalkBlockers(*Movie))
            if (blocker->Visible() && covered(blocker))
                return false;
    // CurCharacterItem is passed over, or its own base could block it where it stands.
    for (const Item *item : Items)
        if (item != CurCharacterItem && item->BaseBlocked && !item->AlwaysWalkable && item->BlockWalkOnBase && item->mc &&
            item->mc->Visible() && covered(item->mc->Child("mcBase")))
            return false;
    return !IsCellBlocked(Geometry::FromStage(*Movie, stage));
}

bool Scene::IsCellBlocked(Point point) const
{
    return !Engine::IsWalkableCell(WalkGrid, CellAt(point));
}

// Frees the row and the column through a blocked cell, as far as the terrain allows. The list is
// emptied first, so an earlier cross must be closed before, or its cells stay open. Returns false
// for a cell outside the grid or one that is free already.
bool Scene::OpenCellCross(Point point)
{
    Cell centre = CellAt(point);
    if (Main::FastTesting || !WalkGrid.Has(centre) || WalkGrid.Walkable(centre))
        return false;
    OpenedCells.clear();
    auto open = [&](Cell cell) {
        if (WalkGrid.Walkable(cell) || !TerrainGrid.Walkable(cell))
            return;
        WalkGrid.Set(cell, true);
        OpenedCells.push_back(cell);
    };
    for (int row = 0; row < WalkGrid.Rows(); row++)
        open({row, centre.Col});
    for (int col = 0; col < WalkGrid.Cols(); col++)
        open({centre.Row, col});
    return true;
}

void Scene::CloseOpenedCells()
{
    // Cells that were free before the cross are not in the list and stay free.
    for (Cell cell : OpenedCells)
        WalkGrid.Set(cell, false);
    OpenedCells.clear();
}

// --- pictures of it for developers: X is blocked, 1 is free

namespace {
// Tells what stands for a cell: is it walkable, the character's, the marked one?
template <class Show> std::string DrawGrid(const Scene &scene, const CellGrid &grid, std::optional<Point> mark, Show show)
{
    std::optional<Cell> character, marked;
    if (scene.Personaje)
        character = scene.CellAt({scene.Personaje->X(), scene.Personaje->Y()});
    if (mark)
        marked = scene.CellAt(*mark);
    std::string picture;
    for (int row = 0; row < grid.Rows(); row++) {
        for (int col = 0; col < grid.Cols(); col++) {
            Cell cell{row, col};
            bool walkable = grid.Walkable(cell);
            // On free ground the character alone is marked, when there is one.
            picture += show(walkable, cell == character, cell == marked && !(walkable && character));
        }
        picture += '\r';
    }
    return picture;
}
}

std::string Scene::DumpWalkGrid(std::optional<Point> mark) const
{
    return DrawGrid(*this, WalkGrid, mark, [](bool walkable, bool character, bool marked) {
        return character || marked ? (walkable ? "▒" : "■") : (walkable ? "1" : "X");
    });
}

std::string Scene::DumpTerrainGrid(std::optional<Point> mark) const
{
    return DrawGrid(*this, TerrainGrid, mark, [](bool walkable, bool character, bool marked) {
        // The marks stand in front of the 1 or X, so a row with a mark is longer than one without.
        std::string before = character ? (walkable ? "▒" : "■") : "";
        return before + (marked ? (walkable ? "O" : "Ø") : "") + (walkable ? "1" : "X");
    });
}

// --- the current room's

bool Engine::IsWalkableCell(const CellGrid &grid, Cell cell)
{
    // The two switches also let cells outside the grid pass.
    return SkipTerrainMapping || Main::FastTesting || grid.Walkable(cell);
}

Cell Engine::PointToCell(Point point)
{
    return curScene->CellAt(point);
}

Point Engine::CellToPoint(double row, double col)
{
    Rect range = curScene->WalkRange.value_or(Rect());
    // With the left edge at 100 and cells 10 wide, column 3 gives 135, and 3.5 gives 140, the
    // border to column 4.
    return {range.left + (col + .5) * curScene->CellWidth, range.top + (row + .5) * curScene->CellHeight};
}

void Engine::AddTerrainMap(std::string_view room, Runs walk, Runs terrain)
{
    // Stores the runs without applying them; a room that is not found is skipped.
    if (Scene *scene = FindScene(room)) {
        scene->WalkGridRuns = std::move(walk);
        scene->TerrainGridRuns = std::move(terrain);
    }
}

void Engine::AddItemBaseCache(std::string_view name, std::string_view cells)
{
    if (Item *item = FindItem(name))
        item->DecodeBaseCache(cells);
}
