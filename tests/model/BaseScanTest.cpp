/*
 * Checks the scan that closes or opens the cells under a thing's base, a few rows with each call.
 * The fixture lays floor on rows 0 to 2 only, so the stone, which also covers row 3, stands half
 * beyond it. Scan repeats the call until it reports the end.
 */
#include "SmallHouse.h"
#include "model/Standing.h"

namespace {
struct BaseScan : SmallHouse
{
    Item *stone = Engine::AddItem("mcPiedra", "PIEDRA", 'W');

    BaseScan() // the stone's base covers columns 4 to 7 and rows 2 and 3 of cells of 10 x 5 pixels
    {
        sala->WalkRange = Rect{240, 380, 400, 480};
        sala->CellWidth = 10, sala->CellHeight = 5;
        sala->WalkGrid = sala->TerrainGrid = CellGrid(20, 16);
        for (int row = 0; row < 3; row++)
            for (int col = 0; col < 16; col++) {
                sala->WalkGrid.Set({row, col}, true);
                sala->TerrainGrid.Set({row, col}, true);
            }
    }

    int Scan(bool block)
    {
        stone->Scan.BaseMovie = stone->mc->Child("mcBase");
        stone->Scan.BaseScanRow = -2, stone->Scan.BaseRowBottom = 10; // 13 rows, partly outside
        stone->Scan.BaseColLeft = -1, stone->Scan.BaseColRight = 99;
        // The call that returns true counts too: rows -2 to 10 take three calls.
        int steps = 1;
        while (!Engine::ScanBaseRows(*sala, *stone, block))
            steps++;
        return steps;
    }
};
}

TEST_F(BaseScan, ClosesTheCellsUnderAThingAndOpensThoseOfTheFloor)
{
    EXPECT_EQ(Scan(true), 3);
    // Four columns by two rows, the floorless row included.
    EXPECT_EQ(stone->BaseCache.size(), 8u);
    EXPECT_EQ(stone->BaseCache.front(), (Cell{2, 4}));
    EXPECT_FALSE(sala->WalkGrid.Walkable({2, 7}));
    EXPECT_TRUE(sala->WalkGrid.Walkable({2, 8}));

    Scan(false);
    EXPECT_TRUE(sala->WalkGrid.Walkable({2, 7}));
    EXPECT_FALSE(sala->WalkGrid.Walkable({3, 7})); // no floor there
}

TEST_F(BaseScan, IsOverAtOnceWithoutABase)
{
    // Callers repeat until true, so a thing without BaseMovie must not answer false.
    EXPECT_TRUE(Engine::ScanBaseRows(*sala, *stone, true));
}
