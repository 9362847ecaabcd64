/*
 * Closes and opens the floor under the box and the barrel and compares the walk grid with a
 * picture after each step. The picture comes from Cells(): six rows of ten, an X for each closed
 * cell, showing only a part of the grid. What a call does depends on the calls before it, through
 * the flags and the scanned base that a thing keeps, so the order of the lines matters.
 */
#include "Yard.h"

TEST_F(Yard, AThingTakenAwayOpensItsFloorButNotThatOfOthers)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../.XXXXX..../.XXXXXXX../.XXXXXXX../.....XXX../..........");

    // The box covers columns 1 to 5 of rows 1 to 3, the barrel columns 5 to 7 of rows 2 to 4. They
    // share column 5 in rows 2 and 3, and these two cells must stay closed when only the box is
    // opened.
    Engine::SetItemBaseBlocked(*yard, *box, false, true);
    EXPECT_EQ(Cells(), "........../........../.....XXX../.....XXX../.....XXX../..........");
    EXPECT_FALSE(box->BaseBlocked);
    EXPECT_TRUE(barrel->BaseBlocked);

    yard->TerrainGrid.Set({5, 7}, false); // where there is no floor, none is opened
    // Grid cell {5, 7} is row 4, column 5 of the picture, which begins at grid cell {1, 2}. It is
    // the one cell under the barrel that stays closed.
    Engine::SetItemBaseBlocked(*yard, *barrel, false, true);
    EXPECT_EQ(Cells(), "........../........../........../........../.....X..../..........");
}

TEST_F(Yard, BasesStayLiftedUntilTheyAreRestored)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    // With false as the last argument the barrel's floor stays open as well, although only the box
    // was named. RestoreWalkItemBases then closes the barrel's cells but not those of the box,
    // which no longer blocks.
    Engine::SetItemBaseBlocked(*yard, *box, false, false);
    EXPECT_EQ(Cells(), "........../........../........../........../........../..........");
    Engine::RestoreWalkItemBases(*yard);
    EXPECT_EQ(Cells(), "........../........../.....XXX../.....XXX../.....XXX../..........");
    EXPECT_FALSE(barrel->CheckingWalkItemBases || box->CheckingWalkItemBases);
}

TEST_F(Yard, AThingThatHasMovedClosesTheFloorWhereItStandsNow)
{
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    barrel->mc->SetX(114);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true); // nobody has said that it moved
    EXPECT_EQ(Cells(), "........../........../.....XXX../.....XXX../.....XXX../..........");
    // The cells of the last scan are used until this flag asks for a new one. Then the old cells
    // open and the new ones close: from x 149 to 114 is five columns to the left.
    barrel->ReScanBase = true;
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../........../XXX......./XXX......./XXX......./..........");

    barrel->mc->SetX(-10); // partly beyond the floor
    barrel->mc->SetY(195);
    barrel->ReScanBase = true;
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../........../........../........../........../..........");
}

TEST_F(Yard, SomeThingsNeverCloseAnything)
{
    box->AlwaysWalkable = true;
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    EXPECT_EQ(Cells(), "........../........../........../........../........../..........");
    EXPECT_FALSE(box->BaseBlocked);
}
