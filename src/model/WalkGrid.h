#pragma once
#include "runtime/Geometry.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Cell
{
    int Row = 0, Col = 0;
    bool operator==(const Cell &) const = default;
};

// A grid as it is stored: the numbers of the cells, counted from 1 row by row, at which walkable and not walkable change places.
// It begins not walkable and ends with -1.
using Runs = std::vector<int>;
std::string ToText(const Runs &runs); // "9,47,-1"
Runs ToRuns(std::string_view text);   // up to what is no cell's number

// Small cells over a room's floor; one can walk on some.
class CellGrid
{
public:
    CellGrid() = default;
    CellGrid(int rows, int cols) : rows(rows), cols(cols), cells(size_t(rows) * cols) {}

    int Rows() const { return rows; }
    int Cols() const { return cols; }
    bool Has(Cell cell) const { return cell.Row >= 0 && cell.Row < rows && cell.Col >= 0 && cell.Col < cols; }
    bool Walkable(Cell cell) const { return Has(cell) && cells[size_t(cell.Row) * cols + cell.Col]; }
    void Set(Cell cell, bool walkable) // a cell of the grid
    {
        cells[size_t(cell.Row) * cols + cell.Col] = walkable;
    }

    void Apply(const Runs &runs); // opens cells, closes none; what is out of order ends it
    Runs ToRuns() const;

private:
    int rows = 0, cols = 0;
    std::vector<uint8_t> cells;
};

namespace Engine {
bool IsWalkableCell(const CellGrid &grid, Cell cell); // all of them while developers skip the floor

// In the coordinates of the current room's clip. The cell may lie outside the grid.
Cell PointToCell(Point point);
Point CellToPoint(double row, double col); // its centre; fractions lie between two

void AddTerrainMap(std::string_view room, Runs walk, Runs terrain); // measured maps, while loading
void AddItemBaseCache(std::string_view item, std::string_view cells);
}
