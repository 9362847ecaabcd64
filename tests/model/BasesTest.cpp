/*
 * Checks how things that stand on the floor close its cells and give them back. The tests block or
 * lift the bases of the two boxes and compare the grid, drawn as text by Cells(), with the picture
 * expected. The boxes share column 7 in rows 3 and 4, which shows whether lifting one respects the
 * other.
 */
#include "interaction/Yard.h"
#include "model/DesignView.h"
#include "model/Engine.h"

// Columns 2 to 11 of rows 1 to 6, where the boxes stand: "X" is closed.
static std::string Cells()
{
    // Rows are parted by "/", and the first character of each is column 2. The box fills columns 3
    // to 7 of rows 2 to 4, since (121 - 100) / 7 is 3 and its right edge, 156, is where column 8
    // begins.
    std::string picture;
    for (int row = 1; row <= 6; row++) {
        for (int col = 2; col <= 11; col++)
            picture += Engine::curScene->WalkGrid.Walkable({row, col}) ? '.' : 'X';
        picture += row < 6 ? "/" : "";
    }
    return picture;
}

TEST_F(Yard, AThingTakenAwayOpensItsFloorButNotThatOfOthers)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../.XXXXX..../.XXXXXXX../.XXXXXXX../.....XXX../..........");

    // The shared cells stay closed, as the barrel still stands there.
    Engine::SetItemBaseBlocked(*yard, *box, false, true);
    EXPECT_EQ(Cells(), "........../........../.....XXX../.....XXX../.....XXX../..........");
    EXPECT_FALSE(box->BaseBlocked);
    EXPECT_TRUE(barrel->BaseBlocked);

    yard->TerrainGrid.Set({5, 7}, false); // where there is no floor, none is opened
    Engine::SetItemBaseBlocked(*yard, *barrel, false, true);
    EXPECT_EQ(Cells(), "........../........../........../........../.....X..../..........");
}

TEST_F(Yard, AThingThatAStoryHidesOpensItsFloor)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    auto show = [&](bool visible) {
        Do("ITEM", "VISIBLE", visible, [](Task &task) { task.ItemName = "CAJA"; });
        // The floor follows the story within these frames.
        Frames(5);
    };
    show(false);
    EXPECT_EQ(Cells(), "........../........../.....XXX../.....XXX../.....XXX../..........");
    show(true);
    EXPECT_EQ(Cells(), "........../.XXXXX..../.XXXXXXX../.XXXXXXX../.....XXX../..........");
}

TEST_F(Yard, BasesStayLiftedUntilTheyAreRestored)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    // With false as the last argument the barrel's cells open as well and stay open, although
    // nobody lifted the barrel. RestoreWalkItemBases then closes what is still blocked, and leaves
    // neither thing marked as being checked.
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
    // Without this flag the cells found earlier are used again. With it the old ones open and new
    // ones are found: x 114 gives columns 2 to 4.
    barrel->ReScanBase = true;
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../........../XXX......./XXX......./XXX......./..........");

    barrel->mc->SetX(-10); // partly beyond the floor
    barrel->mc->SetY(195);
    barrel->ReScanBase = true;
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    EXPECT_EQ(Cells(), "........../........../........../........../........../..........");
}

TEST_F(Yard, DevelopersSeeTheFloor)
{
    const Clip &room = *yard->Movie, &guide = *room.Child("mcGuiaPared");
    const int children = room.ChildCount();
    // Drawing twice must leave one extra child, not two.
    for (int times = 0; times < 2; times++)
        DesignView::DrawTerrain();
    EXPECT_EQ(room.ChildCount(), children + 1);
    // The drawing covers whole cells, 40 times 7 by 20 times 5 pixels, so it is one pixel wider
    // and higher than mcWalkRange.
    EXPECT_EQ(Geometry::Bounds(*room.ChildAt(children), room, Geometry::Lines::LeftOut), (Rect{100, 200, 380, 300}));
    Tap({264, 284}); // it is in nobody's way
    EXPECT_TRUE(girl->MovieCharacter->swWalking && guide.Visible());
    DesignView::HideTerrain();
    EXPECT_EQ(room.ChildCount(), children);
    EXPECT_FALSE(guide.Visible());
}

TEST_F(Yard, SomeThingsNeverCloseAnything)
{
    box->AlwaysWalkable = true;
    // The request is ignored, so BaseBlocked stays false too.
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    EXPECT_EQ(Cells(), "........../........../........../........../........../..........");
    EXPECT_FALSE(box->BaseBlocked);
}
