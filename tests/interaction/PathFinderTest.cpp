/*
 * Checks FindPath in two ways: against small floors drawn as text, and against a plain search that
 * must choose the very same cells. Walk turns a picture into a CellGrid, asks for the way and
 * draws it back as stars. FindPathSlowly keeps its open entries in a simple list, so its choice
 * among equally dear ways is easy to follow; the last test runs both searches on 300 random
 * floors.
 */
#include "interaction/PathFinder.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <random>

namespace {
// "S" and "E" are where the way begins and ends, "X" is closed; "s" and "e" are closed too.
std::string Walk(std::string picture)
{
    // The slash takes a place in the string but not in the grid, hence cols + 1 below: with four
    // columns, place 7 is row 1, column 2. A picture needs at least one slash, since the width is
    // read from the first.
    int cols = int(picture.find('/'));
    auto cell = [&](size_t at) { return Cell{int(at) / (cols + 1), int(at) % (cols + 1)}; };
    CellGrid grid(int(std::count(picture.begin(), picture.end(), '/')) + 1, cols);
    for (size_t i = 0; i < picture.size(); i++)
        if (picture[i] != '/')
            grid.Set(cell(i), !strchr("Xse", picture[i]));
    auto path = FindPath(grid, cell(picture.find_first_of("Ss")), cell(picture.find_first_of("Ee")));
    if (path.empty())
        return "none";
    for (Cell at : path)
        if (char &mark = picture[at.Row * (cols + 1) + at.Col]; mark == '.')
            mark = '*';
    return picture;
}

// The search as a plain list: the last entry that is not dearer than those behind it is the next. Slow, and easy to follow.
std::vector<Cell> FindPathSlowly(const CellGrid &grid, Cell start, Cell end)
{
    struct Node
    {
        Cell at, parent;
        int cost, guess;
        bool closed = false;
    };
    std::vector<Node> nodes{{start, start, 0, 0}};
    std::vector<size_t> open{0};
    auto find = [&](Cell cell) {
        return std::find_if(nodes.begin(), nodes.end(), [&](const Node &node) { return node.at == cell; });
    };
    while (!open.empty() && grid.Walkable(end)) {
        // The loop runs from the back, and <= lets an earlier entry replace an equal one: of the
        // sums 30, 20, 20 it takes the first 20.
        size_t best = open.size() - 1;
        for (size_t i = open.size(); i-- > 0;)
            if (nodes[open[i]].cost + nodes[open[i]].guess <= nodes[open[best]].cost + nodes[open[best]].guess)
                best = i;
        size_t here = open[best];
        // The rest must keep its order, because the choice between equals depends on it.
        open.erase(open.begin() + long(best));
        nodes[here].closed = true;
        if (nodes[here].at == end) {
            std::vector<Cell> path;
            // Follows the parents back, so the end comes first and the start last. FindPath has to
            // return its cells in the same order to be equal.
            for (Cell at = end; path.push_back(at), !(at == start);)
                at = find(at)->parent;
            return path;
        }
        for (int row = -1; row <= 1; row++)
            for (int col = -1; col <= 1; col++) {
                Cell next{nodes[here].at.Row + row, nodes[here].at.Col + col};
                // A slanting step costs 14, a straight one 10. The cell itself comes by too, with
                // row and col both 0, but it is closed already and neither branch below touches
                // it.
                int cost = nodes[here].cost + (row && col ? 14 : 10);
                if (!grid.Walkable(next))
                    continue;
                if (auto known = find(next); known == nodes.end()) {
                    open.push_back(nodes.size());
                    // The guess adds rows and columns, which makes 20 for a slanting neighbour
                    // that costs 14. It can be too high, so the way found need not be the
                    // cheapest; comparing cells instead of costs holds both searches to the same
                    // choice.
                    nodes.push_back({next, nodes[here].at, cost, 10 * (abs(next.Row - end.Row) + abs(next.Col - end.Col))});
                } else if (!known->closed && cost < known->cost) {
                    known->cost = cost;
                    known->parent = nodes[here].at;
                }
            }
    }
    return {};
}
}

TEST(PathFinder, GoesRoundWhatIsClosed)
{
    // A way may slip slantwise between two closed cells. A closed end is never reached, but a
    // closed start may be left.
    const char *cases[][2] = {
        {"S..E/..../....", "S**E/..../...."}, {"S.X./.XE./....", "S*X./.XE./...."}, // between two closed cells
        {"S.X./..X./..XE", "none"},           {"S.XE/..X./....", "S.XE/.*X*/..*."},
        {"S..e/..../....", "none"},           {"s..E/X.../....", "s**E/X.../...."},
    };
    for (auto [floor, way] : cases)
        EXPECT_EQ(Walk(floor), way);
    CellGrid grid(2, 3);
    grid.Apply({1, -1});
    // A way includes both its ends, so going nowhere is one cell, while an end outside the grid
    // gives an empty way.
    EXPECT_EQ(FindPath(grid, {1, 1}, {1, 1}).size(), 1u);
    EXPECT_TRUE(FindPath(grid, {0, 0}, {0, 3}).empty());
    EXPECT_TRUE(FindPath(grid, {-1, 0}, {0, 2}).empty());
    EXPECT_TRUE(FindPath(CellGrid(), {0, 0}, {0, 0}).empty());
}

TEST(PathFinder, ChoosesAmongEqualWaysLikeThePlainSearch)
{
    std::mt19937 random(7);
    for (int round = 0; round < 300; round++) {
        CellGrid grid(12, 15);
        // The share of closed cells rises with the round and starts again after 50: round 120
        // closes about 20 in 100. Start and end may fall on closed cells or on each other.
        for (int i = 0; i < 180; i++)
            grid.Set({i / 15, i % 15}, random() % 100 >= unsigned(round % 50));
        Cell start{int(random() % 12), int(random() % 15)}, end{int(random() % 12), int(random() % 15)};
        EXPECT_EQ(FindPath(grid, start, end), FindPathSlowly(grid, start, end)) << "round " << round;
    }
}
