#include "interaction/PathFinder.h"
#include <cstdlib>
#include <queue>

namespace {
struct Node
{
    int Cost = 0;   // from the start
    int Parent = 0; // number of the cell before it
    int Opened = 0; // as which one it was found, from 1; 0: not yet
    bool Closed = false;
};

struct Open
{
    int Total, Opened, Number;
    bool operator<(const Open &other) const // the cheapest comes first; of equals, the one found earlier
    {
        return Total != other.Total ? Total > other.Total : Opened > other.Opened;
    }
};
}

// The guess is too high for ways that go aslant: she prefers a straight way to the shortest one, and it is found fast.
// Corners may be cut. The scenes of the rooms are timed for these ways.
std::vector<Cell> FindPath(const CellGrid &grid, Cell start, Cell end)
{
    if (!grid.Has(start) || !grid.Walkable(end))
        return {};
    const int cols = grid.Cols();
    auto number = [&](Cell cell) { return cell.Row * cols + cell.Col; };
    std::vector<Node> nodes(size_t(grid.Rows()) * cols);
    std::priority_queue<Open> open;
    int found = 1;
    nodes[number(start)].Opened = found;
    open.push({0, found, number(start)});

    while (!open.empty() && !nodes[number(end)].Closed) {
        const int here = open.top().Number;
        open.pop();
        if (nodes[here].Closed) // it was found again, for less
            continue;
        nodes[here].Closed = true;
        for (int row = here / cols - 1; row <= here / cols + 1; row++)
            for (int col = here % cols - 1; col <= here % cols + 1; col++) {
                if (!grid.Walkable({row, col}))
                    continue;
                Node &node = nodes[number({row, col})];
                const int cost = nodes[here].Cost + (row == here / cols || col == here % cols ? 10 : 14);
                if (node.Closed || (node.Opened && cost >= node.Cost))
                    continue;
                if (!node.Opened)
                    node.Opened = ++found;
                node.Cost = cost;
                node.Parent = here;
                open.push({cost + 10 * (std::abs(row - end.Row) + std::abs(col - end.Col)), node.Opened, number({row, col})});
            }
    }

    std::vector<Cell> path;
    if (!nodes[number(end)].Closed)
        return path;
    for (int at = number(end);; at = nodes[at].Parent) {
        path.push_back({at / cols, at % cols});
        if (at == number(start))
            return path;
    }
}
