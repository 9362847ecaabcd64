#pragma once
#include "model/WalkGrid.h"

// The cells of a way over a walk grid, its end first. None when the end is closed or cannot be reached; the start may be closed.
std::vector<Cell> FindPath(const CellGrid &grid, Cell start, Cell end);
