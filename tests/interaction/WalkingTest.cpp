/*
 * Sends the girl and the cat across the yard, by taps and by WALK tasks of a story, and checks
 * where their feet are and which way they look. A tap starts a flow with a walk in it, Frames
 * moves both on, and swWalking falls when the walk is over. The numbers fit a floor that begins at
 * (100, 200) with cells 7 wide and 5 high: her start at (243.5, 282.5) is the middle of row 16,
 * column 20. On the level she covers about one cell a frame. Figures are drawn looking left, so a
 * negative ScaleX means that they look right.
 */
#include "Yard.h"
#include "interaction/InBetween.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include <cmath>

// The places of her feet, frame by frame, and how she walks there.
static std::string Steps(const Item &girl, int frames)
{
    // Each frame adds two characters: the first letter of the walk mode (L, F or B for Lateral,
    // Front or Back) and < when the figure is mirrored, else >. "L<L<" is two frames of walking to
    // the right.
    std::string steps;
    for (; frames > 0; frames--) {
        Yard::Frames(1);
        steps += girl.MovieCharacter->curWalkMode.Text().substr(0, 1) + (girl.mc->ScaleX() < 0 ? "<" : ">");
    }
    return steps;
}

TEST_F(Yard, ATapLeadsHerThere)
{
    Tap({264, 284});
    EXPECT_TRUE(Engine::curFlowFriend);
    // From x 243.5 to 264 is 20.5, three steps of about 7. The walk counts as going on until the
    // frame after she has arrived.
    EXPECT_EQ(Steps(*girl, 3), "L<L<L<"); // drawn looking to the left
    EXPECT_EQ(PlaceOf(*girl), (Point{264, 284}));
    EXPECT_TRUE(girl->MovieCharacter->swWalking);
    Frames(1);
    EXPECT_FALSE(girl->MovieCharacter->swWalking);
    Frames(5);
    EXPECT_EQ(girl->mc->Frame(), 98);
    EXPECT_FALSE(Engine::curFlowFriend);
    EXPECT_FALSE(girl->BaseBlocked); // she never closes the floor
}

TEST_F(Yard, ATapAtTheEdgeLeavesHerInThePicture)
{
    yard->Movie->SetX(-100); // its floor begins at the edge, and she is 20 wide
    Tap({3, 284});
    Frames(40);
    // The tap lies nearer to the edge than she may stand. The floor begins at 100 and half her
    // width is 10, so her feet stop at 110.
    EXPECT_EQ(PlaceOf(*girl), (Point{110, 284}));
}

TEST_F(Yard, StairsAreOneWalk)
{
    Tap({250, 222}); // 12 cells up and 1 aside
    // A change to Lateral for the one cell aside would break up the climb and start its label
    // anew.
    EXPECT_EQ(Steps(*girl, 12), "B>B>B>B>B>B>B>B>B>B>B>B>");
    EXPECT_EQ(girl->mc->Frame(), 46); // the label was played once
    Frames(10);
    Tap({250, 257});
    EXPECT_EQ(Steps(*girl, 2), "F>F>");
}

TEST_F(Yard, SheWalksStraightAcrossTheFloor)
{
    // The line from start to goal is the measure: half way, at x 299.25, she should be near y
    // 261.25. A deviation of 4 is allowed, less than the height of a cell.
    const Point from = PlaceOf(*girl), to{355, 240};
    Tap(to);
    Frames(2); // with the first step she sees where she goes
    for (Point at = PlaceOf(*girl); girl->MovieCharacter->swWalking; Frames(1), at = PlaceOf(*girl))
        EXPECT_NEAR(at.y, std::lerp(from.y, to.y, (at.x - from.x) / (to.x - from.x)), 4) << at.x;
    EXPECT_EQ(PlaceOf(*girl), to);
}

TEST_F(Yard, SteeplyUpTheFloorSheIsSeenFromBehindAllTheWay)
{
    Tap({280, 215});
    const std::string steps = Steps(*girl, 13);
    // Finds the first character that is neither B nor >, so one sideways or mirrored frame
    // anywhere is enough to fail.
    EXPECT_EQ(steps.find_first_not_of("B>"), std::string::npos) << steps;
    Frames(3);
    EXPECT_EQ(PlaceOf(*girl), (Point{280, 215}));
}

TEST_F(Yard, HalfUpAndHalfAsideSheIsSeenInOneWay)
{
    // The goal is 50 to the left and 50 up, just where the choice between Lateral and Back could
    // tip over from step to step.
    Tap({193.5, 232.5});
    EXPECT_EQ(Steps(*girl, 8), "L>L>L>L>L>L>L>L>");
}

TEST_F(Yard, RoundACornerSheNeverLooksBack)
{
    // This puts her in row 2, just above the lane. Rows 3 to 12 stay open in column 20 only, so
    // she has to go straight down before she can turn to the left.
    girl->mc->SetY(212.5);
    for (int row = 3; row < 13; row++) // a lane down to the lower part of the yard
        for (int column = 0; column < 40; column++)
            if (column != 20)
                yard->WalkGrid.Set({row, column}, false);
    Tap({130, 266});
    const std::string steps = Steps(*girl, 20);
    EXPECT_EQ(steps.substr(0, 4), "F>F>");
    // With two characters a frame, place 36 begins the 19th of the 20 frames.
    EXPECT_EQ(steps.substr(36), "L>L>");
    EXPECT_EQ(steps.find('B'), std::string::npos) << steps;
}

TEST_F(Yard, SheSetsOutTheOtherWayOnceSheHasTurned)
{
    Tap({330, 284});
    Frames(20);
    Tap({250, 284});
    Frames(1);
    // She has arrived and stands before the second tap. Turning from right to left, she shows her
    // front first and keeps her place through the second frame; only the third takes her to the
    // left.
    const Point turning = PlaceOf(*girl);
    EXPECT_EQ(girl->mc->Frame(), 97); // from the front
    Frames(1);
    EXPECT_EQ(PlaceOf(*girl), turning);
    Frames(1);
    EXPECT_LT(PlaceOf(*girl).x, turning.x);
    Frames(20);
    EXPECT_EQ(PlaceOf(*girl), (Point{250, 284}));
}

TEST_F(Yard, AQuarterTurnIsSeenHalfWayAndNobodyWaitsForIt)
{
    const struct
    {
        const char *from, *to;
        // What is seen one frame after the turn begins, and what two frames after. The side view
        // is 98 for LEFT and RIGHT alike, as RIGHT is the same picture mirrored.
        int between, after;
    } turns[] = {{"LEFT", "FRONT", 1040, 97},
                 {"RIGHT", "FRONT", 1041, 97},
                 {"RIGHT", "BACK", 1043, 99},
                 {"BACK", "RIGHT", 1042, 98},
                 {"FRONT", "BACK", 98, 98}}; // half a turn takes longer
    for (const auto &turn : turns) {
        yard->SetStandFrame(turn.from, girl);
        // Lets the turn to the starting side run out, so that only the next one is measured.
        Frames(5);
        yard->SetStandFrame(turn.to, girl);
        Frames(1);
        EXPECT_EQ(girl->mc->Frame(), turn.between) << turn.from << turn.to;
        Frames(1);
        EXPECT_EQ(girl->mc->Frame(), turn.after) << turn.from << turn.to;
    }
    Frames(5);
    const Point from = PlaceOf(*girl);
    // She stands with her back to us after the last turn. 70 is ten steps of 7, and she arrives
    // after 1 + 9 frames although the first shows the quarter turn: it costs no time.
    Tap({from.x - 70, from.y});
    Frames(1);
    EXPECT_EQ(girl->mc->Frame(), 1042);
    Frames(9);
    EXPECT_EQ(PlaceOf(*girl), (Point{from.x - 70, from.y}));
}

TEST_F(Yard, WhoIsLargerThanTheirWalkWasDrawnForTakesLongerSteps)
{
    girl->MovieCharacter->WalkSize = .5;
    const Point from = PlaceOf(*girl);
    // 112 would take 16 frames at 7 a frame. With WalkSize at .5 she is still walking after 6 and
    // there after 10, so the steps are longer but she does not jump.
    Tap({from.x - 112, from.y});
    Frames(6);
    EXPECT_TRUE(girl->MovieCharacter->swWalking);
    Frames(4);
    EXPECT_EQ(PlaceOf(*girl), (Point{from.x - 112, from.y}));
}

TEST_F(Yard, WhoComesFromAfarGrowsCalmly)
{
    // The two clips tie a size to a height in the picture: 1 at y 290 and .2 at y 205. On a
    // straight line between them y 207 gives about .22 and y 287 about .97, which fits the bounds
    // below.
    for (auto [y, size] : {std::pair(290., 1.), {205., .2}}) {
        Clip *copy = girl->ProximityClips.emplace_back(Clip::MakeEmpty());
        copy->SetY(y);
        copy->SetScaleX(size);
        copy->SetScaleY(size);
    }
    Tap({243, 207});
    Frames(200);
    ASSERT_LT(girl->mc->ScaleY(), .25);
    Tap({243, 287});
    Frames(1);
    // The comma plays a frame before each look at swWalking, so before is always the size one
    // frame earlier. No frame may enlarge her by 7 percent or more.
    for (double before = girl->mc->ScaleY(); Frames(1), girl->MovieCharacter->swWalking; before = girl->mc->ScaleY())
        EXPECT_LT(girl->mc->ScaleY(), before * 1.07);
    EXPECT_GT(girl->mc->ScaleY(), .9);
}

TEST_F(Yard, AWayThatADamagedGameLeadsOutOfTheWorldEnds)
{
    Tap({350, 284});
    // The tap has already filled Path, so a point in it can be spoilt in the middle of the walk.
    // She must still reach the goal within the 40 frames instead of walking towards that point.
    girl->MovieCharacter->Path[girl->MovieCharacter->curWalking / 2].x = 1e8;
    Frames(40);
    EXPECT_EQ(PlaceOf(*girl), (Point{350, 284}));
}

TEST_F(Yard, ATapElsewhereTurnsHerRound)
{
    Tap({350, 284});
    Frames(5);
    Point there = PlaceOf(*girl);
    Tap({250, 284});
    // The tap alone does not move her. As she is already walking, the very next frame looks the
    // other way, without the pause that she makes when she turns from standing.
    EXPECT_EQ(PlaceOf(*girl), there);
    EXPECT_EQ(Steps(*girl, 1), "L>");
    Frames(20);
    EXPECT_EQ(PlaceOf(*girl), (Point{250, 284}));
    EXPECT_FALSE(Engine::curFlowFriend);
}

TEST_F(Yard, SheMayStopAnywhereOnHerWay)
{
    // The cell spans x 317 to 324 and y 235 to 240. The straight line to the goal passes x 320.5
    // at about y 236, right through it, so she has to swerve.
    yard->WalkGrid.Set({7, 31}, false); // a post, and her way leads close by it
    Tap({364, 210});
    for (Frames(1); girl->MovieCharacter->swWalking; Frames(1))
        EXPECT_FALSE(yard->IsCellBlocked(PlaceOf(*girl)));
    EXPECT_EQ(PlaceOf(*girl), (Point{364, 210}));
}

TEST_F(Yard, AStoryMayLetHerWalkBackwards)
{
    for (Word facing : {"BACK", "LEFT"}) {
        girl->mc->SetX(200);
        Do(
            "WALK", "TARGET", "",
            [&](Task &task) {
                // Without this she would be at the exit at once, and there would be no walk to
                // look at.
                task.swInstantWalk = false;
                task.WalkFacing = facing;
            },
            exit);
        Frames(5);
        // She goes to the right in both rounds, so neither look is the one that her direction
        // would give.
        EXPECT_GT(PlaceOf(*girl).x, 200);
        EXPECT_EQ(girl->MovieCharacter->curWalkMode, facing == "BACK" ? "Back" : "Lateral");
        // Flow and walk are both ended here, so that the second round starts from rest.
        Engine::StopFlows();
        girl->MovieCharacter->StopWalking();
    }
}

TEST_F(Yard, AStoryMaySendHerRoundACornerInOneWalk)
{
    Do("WALK", "MOVIE", "", [](Task &task) {
        task.MovieName = "mcFlechaDerecha.mcTarget";
        task.PassedMovieName = "mcGato";
    });
    // Larger than any distance in the yard, so the first frame replaces it. The smallest distance
    // shows that she really came by the cat, not only that she reached the goal.
    double nearest = 1000;
    for (Frames(1); girl->MovieCharacter->swWalking; Frames(1))
        nearest = std::min(nearest, std::hypot(girl->mc->X() - cat->mc->X(), girl->mc->Y() - cat->mc->Y()));
    EXPECT_LT(nearest, 5);
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
}

TEST_F(Yard, AWalkOfAStoryIsNotBrokenOff)
{
    Task &walk = Do("WALK", "TARGET", "", {}, exit);
    ASSERT_EQ(walk.State, Task::FinishedBeforeTerrain); // an exit is reached at once
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
    Frames(9);
    girl->mc->SetX(200);
    // The same exit again, now walked step by step, so that the tap below falls in the middle of
    // the walk. The flow must stay the same one, and she still ends at the exit.
    Do(
        "WALK", "TARGET", "", [](Task &task) { task.swInstantWalk = false; }, exit);
    Frames(3);
    Friend *story = Engine::curFlowFriend;
    Tap({250, 284});
    EXPECT_EQ(Engine::curFlowFriend, story);
    Frames(30);
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
}

TEST_F(Yard, NothingHangsWhereNobodyCanWalk)
{
    Engine::SetItemBaseBlocked(*yard, *box, true, true);
    Tap({130, 217}); // on the box
    EXPECT_FALSE(Engine::curFlowFriend);
    // Closes column 30 from top to bottom, x 310 to 317. The arrow's target at x 330 lies behind
    // it too, which makes it out of reach below.
    for (int row = 0; row < 20; row++)
        yard->WalkGrid.Set({row, 30}, false);
    Tap({360, 284}); // beyond the wall
    EXPECT_FALSE(Engine::curFlowFriend);
    EXPECT_FALSE(girl->MovieCharacter->swWalking || girl->MovieCharacter->WalkTask);

    struct
    {
        const char *guide;
        bool stops;
    } cases[] = {{"mcFlechaDerecha.mcTarget", true}, {"mcGuiaPared", true}, {"mcNada", true}, {"mcGuiaPared", false}};
    for (auto [guide, stops] : cases) {
        // An action left from an earlier round would pass for one of this round.
        Engine::RemoveAction("NOT_WALKABLE");
        Task &walk = Do("WALK", "MOVIE", "", [&](Task &task) {
            task.MovieName = guide;
            task.swStopFlowIfUnreachable = stops;
            task.FreeTargetPointIfBlocked = false;
        });
        EXPECT_NE(walk.State, Task::Running) << guide;
        EXPECT_FALSE(girl->MovieCharacter->WalkTask);
        // With swStopFlowIfUnreachable the story ends on the spot. Without it the story goes on,
        // and the action NOT_WALKABLE tells its later steps that she did not get there.
        EXPECT_EQ(Engine::curFlowFriend == nullptr, stops);
        EXPECT_EQ(Engine::HasAction("NOT_WALKABLE"), !stops);
        Frames(5);
        EXPECT_FALSE(Engine::curFlowFriend);
    }
    // None of the attempts may have moved her from her start.
    EXPECT_EQ(PlaceOf(*girl), (Point{243.5, 282.5}));
}

TEST_F(Yard, SheGetsAwayFromWhereNobodyCanStand)
{
    girl->mc->SetX(500); // beyond the floor
    Tap({264, 284});
    Frames(4);
    EXPECT_FALSE(Engine::curFlowFriend || girl->MovieCharacter->WalkTask);
    // A story reacts otherwise than a tap: the walk ends without being reached on foot, but the
    // flow stays alive.
    Task &walk = Do("WALK", "TARGET", "", {}, exit);
    EXPECT_NE(walk.State, Task::Running);
    EXPECT_TRUE(Engine::curFlowFriend); // and the next step takes her to another room
}

TEST_F(Yard, OthersStandOnClosedFloorAndGetAway)
{
    Engine::SetItemBaseBlocked(*yard, *cat, true, true);
    EXPECT_TRUE(yard->IsCellBlocked(PlaceOf(*cat)));
    // Taken while the cat closes the floor at its first place, to be compared once it is back
    // there.
    std::string before = yard->DumpWalkGrid();
    auto walk = [&](const char *guide) {
        Do("WALK", "MOVIE", "", [&](Task &task) {
            task.CharacterMovieName = "mcGato";
            task.MovieName = guide;
        });
        Frames(40);
    };
    walk("mcBarril");
    EXPECT_EQ(PlaceOf(*cat), (Point{149, 215}));
    // The closed floor has gone with the cat: it blocks at the barrel, and its old place is open
    // again.
    EXPECT_TRUE(cat->BaseBlocked);
    EXPECT_FALSE(yard->IsCellBlocked({348.5, 212.5}));
    cat->mc->SetX(348.5), cat->mc->SetY(212.5), cat->ReScanBase = true;
    Engine::SetItemBaseBlocked(*yard, *cat, true, true);
    EXPECT_EQ(yard->DumpWalkGrid(), before); // nothing is left behind
}

TEST_F(Yard, TwoWhoMeetLookAtEachOther)
{
    // Puts the girl back at her start, sends her to the cat and plays enough frames for the story
    // to end. The answer is the side on which she was to stand; prepare can change the task before
    // it starts.
    auto meet = [&](const std::function<void(Task &)> &prepare) -> std::string {
        girl->mc->SetX(243.5), girl->mc->SetY(282.5);
        Do("WALK", "CHARACTER", "", [&](Task &task) {
            task.TargetMovieCharacter = "mcGato";
            prepare(task);
        });
        Frames(60);
        EXPECT_FALSE(Engine::curFlowFriend);
        return girl->FaceToFaceAction.Text();
    };
    cat->mc->SetX(200), cat->mc->SetY(250);
    EXPECT_EQ(meet([](Task &) {}), "WALK_CHARACTER_RIGHT");
    // She stops 42 beside the cat: 200 + 42 on its right.
    EXPECT_EQ(PlaceOf(*girl), (Point{242, 250}));
    EXPECT_GT(girl->mc->ScaleX(), 0); // to the left, as drawn
    EXPECT_LT(cat->mc->ScaleX(), 0);
    EXPECT_TRUE(Engine::HasAction("WALK_CHARACTER_RIGHT"));

    // Column 20 covers x 240 to 247 and with it the place at 242, so she takes the left one at 200
    // - 42 = 158. Her own start lies in that column as well and must not hold her there.
    for (int row = 0; row < 20; row++)
        yard->WalkGrid.Set({row, 20}, false); // no room on the right
    EXPECT_EQ(meet([](Task &) {}), "WALK_CHARACTER_LEFT");
    EXPECT_EQ(PlaceOf(*girl), (Point{158, 250}));
    EXPECT_LT(girl->mc->ScaleX(), 0);
    // The action of the earlier meeting has to go, or a story would find two sides at once.
    EXPECT_FALSE(Engine::HasAction("WALK_CHARACTER_RIGHT"));

    auto upOrDown = [](Task &task) {
        task.swTryHorizontal = false;
        task.swTryVertical = true;
        task.MovieName = "mcGraph"; // as high as the other: both places are one
    };
    EXPECT_EQ(meet(upOrDown), "WALK_CHARACTER_DOWN");
    // With neither direction to try, FaceToFaceAction keeps its old text while the action itself
    // is removed. The two still turn to each other, though she has not moved.
    auto toGuide = [](Task &task) { task.swTryHorizontal = false; };
    EXPECT_EQ(meet(toGuide), "WALK_CHARACTER_DOWN"); // as before: no side was chosen
    EXPECT_FALSE(Engine::HasAction("WALK_CHARACTER_DOWN"));
    EXPECT_EQ(PlaceOf(*girl), (Point{243.5, 282.5})); // there is no way to the guide
    EXPECT_GT(girl->mc->ScaleX(), 0);
    EXPECT_LT(cat->mc->ScaleX(), 0);

    Engine::AddAction("WALK_CHARACTER_LEFT");
    meet([](Task &task) { task.TargetMovieCharacter = "mcNadie"; });
    EXPECT_FALSE(Engine::HasAction("WALK_CHARACTER_LEFT")); // of an earlier walk
}

// The meeting with the parts exchanged: the cat walks and the girl is the goal. The frames are
// played here, so the caller sees the end of the walk.
static void WalkCatToGirl(Yard &yard)
{
    yard.Do("WALK", "CHARACTER", "", [](Task &task) {
        task.CharacterMovieName = "mcGato";
        task.TargetMovieCharacter = "mcTamsel";
    });
    yard.Frames(60);
}

// On floor that it closes itself.
TEST_F(Yard, WhoStandsBesideTheOtherAlreadyStaysThere)
{
    // 243.5 + 42 is exactly the meeting place on her right, so the cat has nowhere to go.
    cat->mc->SetX(285.5), cat->mc->SetY(282.5);
    Engine::SetItemBaseBlocked(*yard, *cat, true, true);
    WalkCatToGirl(*this);
    EXPECT_EQ(PlaceOf(*cat), (Point{285.5, 282.5}));
    EXPECT_TRUE(yard->IsCellBlocked(PlaceOf(*cat)));
}

// It stands so close to the barrel that its way out may lead over it.
TEST_F(Yard, NobodyMeetsAnotherInABarrel)
{
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    cat->mc->SetX(178), cat->mc->SetY(222);
    // The places beside her are x 160 and x 244. The first lies within the barrel, which covers x
    // 149 to 170 and y 215 to 230, so only the second is left.
    girl->mc->SetX(202), girl->mc->SetY(222);
    Engine::SetItemBaseBlocked(*yard, *cat, true, true);
    WalkCatToGirl(*this);
    EXPECT_EQ(PlaceOf(*cat), (Point{244, 222}));
}

TEST_F(Yard, ABlockedPartnerKeepsNobodyWaiting)
{
    for (int row = 0; row < 20; row++)
        yard->WalkGrid.Set({row, 25}, false); // between them
    Task &walk = Do("WALK", "CHARACTER", "", [](Task &task) { task.TargetMovieCharacter = "mcGato"; });
    // Nobody can get through column 25, so the task gives up at once instead of waiting for a walk
    // that cannot begin.
    EXPECT_EQ(walk.State, Task::FinishedBeforeTerrain);
    EXPECT_TRUE(Engine::curFlowFriend); // the story goes on
    EXPECT_FALSE(Engine::GameOver);
}

TEST_F(Yard, WhatSheTakesOrPutsDownIsSeenOnceOnItsWay)
{
    const int things = yard->Movie->ChildCount();
    // The first round lets the frames run out, the second ends both movements at once with Finish.
    // The result must be the same.
    for (bool isSaved : {false, true}) {
        InBetween::PutDown(*box->mc);
        InBetween::Take(*barrel->mc);
        EXPECT_EQ(box->Graph()->Alpha(), 0);
        // One more clip for each of the two things while they are on their way. The box itself is
        // transparent meanwhile, or it would be seen twice.
        EXPECT_EQ(yard->Movie->ChildCount(), things + 2);
        isSaved ? InBetween::Finish() : Frames(5);
        EXPECT_EQ(box->Graph()->Alpha(), 1);
        EXPECT_EQ(yard->Movie->ChildCount(), things);
    }
}
