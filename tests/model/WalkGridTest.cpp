/*
 * Checks how the cells of a floor are opened, stored as text and asked whether one can stand
 * there. The first tests use bare grids and runs; those on Floor use Workshop's room, whose
 * constructor has measured the things before the runs are applied. A room keeps one grid for the
 * terrain and one for walking, and its things can block a cell that both leave open.
 */
#include "Workshop.h"
#include "model/Main.h"

// "11-": two walkable cells and one that is not; rows are parted by "/".
static std::string Draw(const CellGrid &grid)
{
    std::string picture;
    for (int row = 0; row < grid.Rows(); row++)
        for (int col = 0; col <= grid.Cols(); col++)
            picture += col == grid.Cols() ? '/' : grid.Walkable({row, col}) ? '1' : '-';
    return picture;
}

TEST(CellGrid, OpensWhatItsRunsDescribe)
{
    // Cells count from 1, row by row, and numbers come in pairs: the first opens, the second
    // closes before itself. {3, 5, -1} opens 3 and 4, the end of row one and the start of row two.
    // A run that is still open at -1, or at a number that doesn't rise, reaches to the last cell.
    struct
    {
        Runs runs;
        const char *picture;
    } cases[] = {
        {{-1}, "---/---/"},
        {{1, -1}, "111/111/"},
        {{3, 5, -1}, "--1/1--/"},
        {{2, -1}, "-11/111/"},
        {{4, 2, 6, -1}, "---/111/"}, // out of order: nothing after it counts
        {{}, "---/---/"},
        {{2, 4}, "-11/---/"},
        {{0, 2, -1}, "---/---/"},
        {{7, 8, -1}, "---/---/"},
        {{6, 7, -1}, "---/--1/"},
        {{2, 2, 3, -1}, "-11/111/"},
        {{-5, 1, -1}, "---/---/"},
        {{2, 2000000000, -1}, "-11/111/"},
    };
    for (const auto &[runs, picture] : cases) {
        CellGrid grid(2, 3);
        grid.Apply(runs);
        EXPECT_EQ(Draw(grid), picture) << testing::PrintToString(runs);
        // ToRuns need not give back the same numbers, but what it gives has to open the same cells
        // in a fresh grid.
        CellGrid again(2, 3);
        again.Apply(grid.ToRuns());
        EXPECT_EQ(Draw(again), picture);
    }
    CellGrid grid(2, 3);
    EXPECT_EQ(grid.ToRuns(), Runs{-1});
    // Runs add up: cell 1 from here and cells 3 and 4 from the next call leave 2 and 5 closed,
    // hence 1,2,3,5,-1.
    grid.Apply({1, 2, -1});
    grid.Apply({3, 5, -1}); // closes none
    EXPECT_EQ(Draw(grid), "1-1/1--/");
    EXPECT_EQ(grid.ToRuns(), (Runs{1, 2, 3, 5, -1}));
    // A grid without cells has to take runs too.
    CellGrid().Apply({1, -1});
}

TEST(CellGrid, KeepsItsRunsAsText)
{
    for (const Runs &runs : {Runs{-1}, Runs{1, -1}, Runs{9, 47, -1}})
        EXPECT_EQ(ToRuns(ToText(runs)), runs);
    EXPECT_EQ(ToText({9, 47, -1}), "9,47,-1");
    // Reading stops at the first piece that is no plain number, doesn't fit or doesn't rise, and
    // -1 closes what was read. A space spoils its piece, and so 50 is lost in two of these.
    for (const char *broken : {"9,47", "9,47,", "9,47,x", "9,47, 50", "9,47,50 ", "9,47,99999999999", "9,47,0,50"})
        EXPECT_EQ(ToRuns(broken), (Runs{9, 47, -1})) << broken;
    EXPECT_EQ(ToRuns(""), Runs{-1});
}

namespace {
struct Floor : Workshop
{
    Floor()
    {
        // Walk runs come first, terrain runs second: 1 to 40 are four rows of ten, so row 4 is
        // closed for walking while its terrain is open.
        Engine::AddTerrainMap("CUARTO_TALLER", {1, 41, -1}, {1, -1}); // the last row is blocked by things
        Engine::AddTerrainMap("CUARTO_NINGUNO", {1, -1}, {1, -1});
        taller->InitWalkGrid();
        taller->ApplyTerrainRuns();
        taller->WalkGrid.Apply(taller->WalkGridRuns);
    }
    // In the middle of a cell.
    static Point At(int row, int col) { return Engine::CellToPoint(row, col); }
};
}

TEST_F(Floor, IsAsLargeAsItsWalkRange)
{
    EXPECT_EQ(taller->WalkGrid.Rows(), 5);
    EXPECT_EQ(taller->WalkGrid.Cols(), 10);
    // Left of the floor the column becomes -1 and isn't rounded up to 0, or points outside would
    // count as cells of the first column.
    EXPECT_EQ(Engine::PointToCell({99, 324.9}), (Cell{4, -1}));
    EXPECT_EQ(At(1, 2), (Point{117.5, 307.5}));
}

TEST_F(Floor, TellsWhereOneCanStand)
{
    taller->Movie->SetX(-50); // points are those of the stage
    taller->Movie->SetVisible(false);
    bucket->BaseBlocked = true;
    // The room now stands 50 to the left, so its own points need the same shift to become points
    // of the stage.
    auto walkable = [&](Point at, bool blockers = true) { return taller->IsWalkablePoint({at.x - 50, at.y}, blockers); };
    EXPECT_TRUE(walkable(At(2, 5)));
    EXPECT_FALSE(walkable(At(4, 5)));
    EXPECT_FALSE(walkable(At(5, 5)));
    EXPECT_FALSE(walkable(At(2, -1)));

    EXPECT_FALSE(walkable(At(0, 0))); // mcBlockWalk, transparent as it is
    EXPECT_FALSE(walkable(At(0, 1)));
    EXPECT_TRUE(walkable(At(0, 3))); // the third, without a second
    EXPECT_TRUE(walkable(At(0, 0), false));
    taller->Movie->Child("mcBlockWalk")->SetVisible(false);
    EXPECT_TRUE(walkable(At(0, 0)));

    // The grid is open here now, so what still blocks is the bucket's base.
    taller->WalkGrid.Set({4, 9}, true);
    EXPECT_FALSE(walkable(At(4, 9)));
    for (bool Item::*field : {&Item::BlockWalkOnBase, &Item::BaseBlocked, &Item::AlwaysWalkable}) {
        // Flipping one flag is enough to free the cell, and flipping it back restores the block
        // for the next round.
        bucket->*field = !(bucket->*field);
        EXPECT_TRUE(walkable(At(4, 9)));
        bucket->*field = !(bucket->*field);
    }
    // The thing that is the current character doesn't stand in its own way.
    taller->CurCharacterItem = bucket;
    EXPECT_TRUE(walkable(At(4, 9)));

    Main::FastTesting = true;
    EXPECT_TRUE(walkable(At(4, 5)));
    EXPECT_FALSE(taller->IsCellBlocked(At(4, 5)));
}

TEST_F(Floor, OpensACrossForAWalkOntoBlockedGround)
{
    // With closed terrain this cell has to stay shut when the cross opens the rest of its row.
    taller->TerrainGrid.Set({4, 0}, false);
    std::string before = Draw(taller->WalkGrid);
    EXPECT_FALSE(taller->OpenCellCross(At(2, 3)));
    EXPECT_FALSE(taller->OpenCellCross(At(9, 3)));
    EXPECT_EQ(Draw(taller->WalkGrid), before);

    // Closed by hand, so that the column of the cross has something to open as well.
    taller->WalkGrid.Set({1, 3}, false);
    EXPECT_TRUE(taller->IsCellBlocked(At(4, 3)));
    EXPECT_TRUE(taller->OpenCellCross(At(4, 3)));
    EXPECT_EQ(Draw(taller->WalkGrid), "1111111111/1111111111/1111111111/1111111111/-111111111/");
    taller->CloseOpenedCells();
    // CloseOpenedCells shuts what the cross opened, and that includes this cell, so it is set
    // again before comparing.
    taller->WalkGrid.Set({1, 3}, true);
    EXPECT_EQ(Draw(taller->WalkGrid), before);
}

TEST_F(Floor, IsDrawnForDevelopers)
{
    // The mark takes three bytes in UTF-8: 1 + 3 + 8 + 1 for the line end makes 13.
    EXPECT_EQ(taller->DumpWalkGrid(At(0, 1)).substr(0, 13), "1▒11111111\r");
    girl->mc->SetX(At(4, 0).x);
    girl->mc->SetY(At(4, 0).y);
    taller->Personaje = girl->mc;
    // Once there is a Personaje, her cell is marked and the point given is not.
    EXPECT_EQ(taller->DumpWalkGrid(At(0, 1)), "1111111111\r1111111111\r1111111111\r1111111111\r■XXXXXXXXX\r");
    taller->TerrainGrid.Set({4, 1}, false);
    // Marks stand before the sign of their cell here: ▒1 is hers, ØX the closed one that was asked
    // for.
    EXPECT_EQ(taller->DumpTerrainGrid(At(4, 1)), "1111111111\r1111111111\r1111111111\r1111111111\r▒1ØX11111111\r");
}

// --- the cells under things

TEST_F(Floor, KeepsTheCellsUnderAThingAsText)
{
    // A piece reads row;column;count. Counts below 1 become 1, columns are cut to 0 to 9, and a
    // piece with other than three whole numbers is dropped. From column -2000000000, 2000000001
    // cells end at column 0, which is the one that remains.
    struct
    {
        const char *text;
        std::vector<Cell> cells;
        const char *written;
    } cases[] = {
        {"0;7;3|1;6;2", {{0, 7}, {0, 8}, {0, 9}, {1, 6}, {1, 7}}, "0;7;3|1;6;2"},
        {"2;3;1|3;4;1", {{2, 3}, {3, 4}}, "2;3;1|3;4;1"},
        {"2;3;0", {{2, 3}}, "2;3;1"},
        {"2;3;-4", {{2, 3}}, "2;3;1"},
        {"", {{2, 3}}, "2;3;1"}, // keeps what there was
        {"1;8;2000000000", {{1, 8}, {1, 9}}, "1;8;2"},
        {"1;-2000000000;2000000001", {{1, 0}}, "1;0;1"},
        {"1;1|x|;;|1;2;3;4|1;2;3x| 1;2;3|99999999999;1;1|3;3;1", {{3, 3}}, "3;3;1"},
        {"5;1;1|-1;1;1|0;10;1", {}, ""},
    };
    for (const auto &[text, cells, written] : cases) {
        // Set before the call, so that false afterwards can come from the call alone. The cases
        // share the bucket: the empty text expects the cell that the case before it left.
        bucket->BaseCached = true;
        Engine::AddItemBaseCache("CUBO", text);
        EXPECT_EQ(bucket->BaseCache, cells) << text;
        EXPECT_EQ(bucket->BaseCached, !cells.empty()) << text; // else its base is measured again
        EXPECT_EQ(bucket->EncodeBaseCache(), written);
    }
    // The last case left BaseCached false, and without it even a good text isn't written back.
    Engine::AddItemBaseCache("CUBO", "2;3;1");
    EXPECT_EQ(bucket->EncodeBaseCache(), "");
    Engine::AddItemBaseCache("NADA", "2;3;1");
}
