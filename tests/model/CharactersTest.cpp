/*
 * Checks what happens to characters and things when they change place: their size by distance, who
 * covers whom, and moves ordered by a story. The size tests call ProcessProximity directly, the
 * depth tests sort the room after placing somebody, and the others run tasks through Do and let
 * frames pass. Expected values follow from the positions in the yard's SVG text.
 */
#include "interaction/Yard.h"
#include "model/Engine.h"

// --- distance

TEST_F(Yard, PeopleShrinkTowardsTheBack)
{
    Clip &front = *Clip::MakeEmpty(), &back = *Clip::MakeEmpty();
    front.SetY(400);
    back.SetY(200);
    yard->ProximityLineFront = &front;
    yard->ProximityLineBottom = &back;
    yard->WalkStep = 20;
    girl->StartXScale = girl->StartYScale = 2;
    // Going from one line to the other changes the size by WalkStep percent of the starting one,
    // here 0.4. From 450, before the front line, she shrinks: halfway, at 300, she has 2 - 0.2 =
    // 1.8. From 250 she grows, counted from the back line: at 300 she has 2.2. On the side where
    // she began the size is held at 2. Past the other line nothing changes, unless beyond is set,
    // which holds the size reached at that line.
    struct
    {
        double startY, y;
        bool beyond;
        double scale; // 9: as it was
    } cases[] = {
        {450, 400, false, 2},   {450, 480, false, 2},   {450, 300, false, 1.8}, {450, 200, false, 1.6},
        {450, 150, false, 9},   {450, 150, true, 1.6},  {250, 100, false, 2},   {250, 200, false, 2},
        {250, 300, false, 2.2}, {250, 400, false, 2.4}, {250, 450, false, 9},   {250, 450, true, 2.4},
    };
    for (const auto &each : cases) {
        girl->StartY = each.startY;
        girl->mc->SetY(each.y);
        girl->mc->SetScaleX(-9);
        girl->mc->SetScaleY(9);
        Engine::ProcessProximity(*girl->mc, each.beyond);
        EXPECT_DOUBLE_EQ(girl->mc->ScaleY(), each.scale) << each.startY << " " << each.y;
        EXPECT_DOUBLE_EQ(girl->mc->ScaleX(), -each.scale); // she looks to where she looked
    }
    // Taken as it is, 160 percent would give 2 - 3.2, a negative size that turns her upside down.
    // The size has to stay above zero.
    yard->WalkStep = 160; // some rooms are as deep as that
    girl->StartY = 450;
    girl->mc->SetY(200);
    Engine::ProcessProximity(*girl->mc);
    EXPECT_GT(girl->mc->ScaleY(), 0);
    EXPECT_LT(girl->mc->ScaleX(), 0);
    girl->mc->SetScaleY(2.4);
    // The way between the lines is now 0 and cannot be divided by, so her size stays.
    back.SetY(400); // no distance between them
    Engine::ProcessProximity(*girl->mc, true);
    EXPECT_DOUBLE_EQ(girl->mc->ScaleY(), 2.4);

    // Between two copies the scales are mixed by distance: at 250, halfway, ScaleY is 3 and ScaleX
    // is 2 with her own sign, thus 1 - 3 = -2. Outside them the nearer copy's size holds.
    Clip &near = *Clip::MakeEmpty(), &far = *Clip::MakeEmpty(); // copies of her tell her size
    near.SetY(300), near.SetScaleX(3), near.SetScaleY(4);
    far.SetY(200), far.SetScaleX(1), far.SetScaleY(2);
    girl->ProximityClips = {&near, &far};
    for (auto [y, scale] : {std::pair(350, 4.), {300, 4.}, {250, 3.}, {200, 2.}, {100, 2.}}) {
        girl->mc->SetY(y);
        Engine::ProcessProximity(*girl->mc);
        EXPECT_DOUBLE_EQ(girl->mc->ScaleY(), scale) << y;
        EXPECT_DOUBLE_EQ(girl->mc->ScaleX(), 1 - scale);
    }
    girl->MovieCharacter->ProcessProximity = false;
    // Here the copies would give 4, but she keeps the 2 from the last round.
    girl->mc->SetY(300);
    Engine::ProcessProximity(*girl->mc);
    EXPECT_DOUBLE_EQ(girl->mc->ScaleY(), 2);
}

// --- depth

namespace {
struct Depths : Yard
{
    // The topmost first.
    std::string Order() const
    {
        std::string names;
        // The last child is drawn on top, so the walk goes backwards.
        for (int i = yard->Movie->ChildCount() - 1; i >= 0; i--)
            for (const Item *item : {box, barrel, girl, cat})
                if (item->mc == yard->Movie->ChildAt(i))
                    names += (names.empty() ? "" : " ") + item->ID.Text();
        return names;
    }
    void Stand(Item &item, double x, double y)
    {
        item.mc->SetX(x);
        item.mc->SetY(y);
        Engine::SortSceneDepths();
        EXPECT_EQ(yard->Movie->Children().back()->Name(), "mcCerca") << "is in front of everybody";
    }
};
}

TEST_F(Depths, SheIsHiddenByWhatSheStandsBehind)
{
    EXPECT_EQ(Order(), "GATO TAMSEL BARRIL CAJA");
    // Her feet at y 212 are above the box's front strip, y 223 to 225, so the box covers her. At
    // 240 she is past it.
    Stand(*girl, 130, 212); // behind the box: not yet at its front
    EXPECT_EQ(Order(), "CAJA GATO TAMSEL BARRIL");
    Stand(*girl, 130, 240);
    EXPECT_EQ(Order(), "TAMSEL GATO CAJA BARRIL");
    Stand(*girl, 300, 212); // touches nothing: all stays as it is
    EXPECT_EQ(Order(), "TAMSEL GATO CAJA BARRIL");

    // While this is set the sort leaves the order alone, although the box should cover her here. A
    // box that is not visible causes no change either.
    Engine::VisibilityDisabled = true;
    Stand(*girl, 130, 212);
    EXPECT_EQ(Order(), "TAMSEL GATO CAJA BARRIL");
    Engine::VisibilityDisabled = false;
    box->mc->SetVisible(false);
    Engine::SortSceneDepths();
    EXPECT_EQ(Order(), "TAMSEL GATO CAJA BARRIL");
    box->mc->SetVisible(true);
    box->AlwaysForward = true;
    Stand(*girl, 130, 240);
    EXPECT_EQ(Order().substr(0, 4), "CAJA");
    // This outranks the box's own AlwaysForward.
    Engine::CharacterAlwaysForward = true;
    Engine::SortSceneDepths();
    EXPECT_EQ(Order().substr(0, 6), "TAMSEL");
}

TEST_F(Depths, ThingsOfARuleKeepTheirOrder)
{
    SortRule &rule = *yard->AddSortRule("RULE_CAJA");
    // What is added to a rule first ends up on top.
    rule.AddItem("BARRIL");
    rule.AddItem("CAJA");
    Stand(*girl, 130, 212); // behind the box, and so the barrel's side is asked too
    EXPECT_EQ(Order(), "BARRIL CAJA GATO TAMSEL");
    // She does not touch the barrel: she reaches to x 140 and it begins at 149. It still takes its
    // side from the box, or the two would be torn apart.
    EXPECT_EQ(barrel->SortType, "BACK");
}

TEST_F(Depths, AllStandBetweenTheThingsOfEveryRule)
{
    yard->SortByRules = true;
    yard->SortByDefaultRule = false;
    SortRule &rule = *yard->AddSortRule("RULE_BARRIL");
    rule.AddItem("BARRIL");
    rule.AddItem("CAJA");
    Stand(*cat, 140, 212);  // behind both
    // The box's front ends at y 225 and the barrel's begins at 228, so 226 lies between them.
    Stand(*girl, 150, 226); // before the box, behind the barrel's front
    EXPECT_EQ(Order(), "BARRIL TAMSEL CAJA GATO");
    EXPECT_TRUE(Engine::MultiCharacterMode);
    Stand(*cat, 150, 240);
    EXPECT_EQ(Order(), "GATO BARRIL TAMSEL CAJA");
    cat->AlwaysBackward = girl->AlwaysForward = true;
    Engine::SortSceneDepths();
    // Only the first 18 characters are compared, which leaves out the cat at the back.
    EXPECT_EQ(Order().substr(0, 18), "TAMSEL BARRIL CAJA");
}

// --- moving without walking

TEST_F(Yard, ThingsAreMovedAtOnceOrInSteps)
{
    Engine::SetItemBaseBlocked(*yard, *barrel, true, true);
    auto move = [&](const char *what, const std::function<void(Task &)> &prepare) -> Task & {
        // Gives the story before this one time to end.
        Frames(8);
        return Do("MOVE", what, "", prepare);
    };
    move("ITEM", [](Task &task) {
        task.ItemName = "BARRIL";
        task.TargetMovieName = "mcFlechaDerecha";
        task.OffsetY = 5;
        task.swKeepX = true;
    });
    // The target's y is 250 and OffsetY adds 5, while swKeepX leaves x at 149.
    EXPECT_EQ(PlaceOf(*barrel), (Point{149, 255})); // its mcTarget lies 30 to the left
    // These are pixels, not cells. The old place opens at once, the new one closes some frames
    // later.
    EXPECT_FALSE(yard->IsCellBlocked({155, 222}));
    Frames(4);
    EXPECT_TRUE(yard->IsCellBlocked({155, 262}));

    Task &tween = move("ITEM", [](Task &task) {
        task.ItemName = "BARRIL";
        task.MoveMode = "TWEEN";
        task.DistanceX = 10;
        task.TweenFrames = 5;
    });
    std::string places;
    // The first step is taken as the story starts, so 151 is noted before a frame has passed. Each
    // step is 10 / 5 = 2 pixels.
    for (; tween.State == Task::Stepped; Frames(1))
        places += std::to_string(int(barrel->mc->X())) + " ";
    EXPECT_EQ(places + std::to_string(int(barrel->mc->X())), "151 153 155 157 159");

    move("ITEM", [](Task &task) {
        task.ItemName = "BARRIL";
        task.MoveMode = "TWEEN";
        task.DistanceX = 60;
        task.TweenFrames = 6;
    });
    // Fewer than the six the tween needs, so it is still under way when it is stopped.
    Frames(3);
    Engine::StopFlows(); // a trap breaks it off: what was moving stands where it is
    EXPECT_TRUE(yard->IsCellBlocked({barrel->mc->X() + 6, 262}));
    EXPECT_FALSE(barrel->mc->Get("Moving").IsTrue());

    Task &none = move("ITEM", [](Task &task) {
        task.ItemName = "BARRIL";
        task.MoveMode = "TWEEN";
        // With no frames to spread the way over, the barrel must arrive at once.
        task.TweenFrames = 0;
        task.TargetMovieName = "mcGuiaPared";
    });
    EXPECT_EQ(barrel->mc->X(), 700);
    Frames(1);
    EXPECT_NE(none.State, Task::Stepped);

    // Without a name the character being led moves: 243.5 + 30 is 273.5.
    move("CHARACTER", [](Task &task) { task.DeltaX = 30; });
    EXPECT_EQ(PlaceOf(*girl), (Point{273.5, 282.5}));
    move("CHARACTER", [](Task &task) {
        task.CharacterMovieName = "mcGato";
        task.DistanceX = -20;
        task.Position = "RIGHT";
    });
    EXPECT_EQ(PlaceOf(*cat), (Point{328.5, 212.5}));
    EXPECT_TRUE(cat->mc->ScaleX() < 0 && girl->mc->ScaleX() > 0); // the cat has turned
    Task &lost = move("MOVIE", [](Task &task) { task.MovieName = "mcNada"; });
    Frames(2);
    // A clip that does not exist must not hold up the story.
    EXPECT_EQ(lost.State, Task::Finished);
}

TEST_F(Yard, SheTakesAPlaceAtTheThingOfTheStory)
{
    Friend *flow = exit->AddFriend("LLEGA");
    Task *move = flow->AddTask("PASO", "MOVE", "CHARACTER", "", "START");
    move->TargetName = "TARGET";
    Engine::StartFlow(flow);
    // The arrow stands at 360 and its mcTarget 30 to the left. From there she looks right towards
    // it, which is a negative ScaleX.
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
    EXPECT_EQ(move->Position, "RIGHT");
    EXPECT_EQ(girl->mc->Frame(), 98);
    EXPECT_LT(girl->mc->ScaleX(), 0);
}

// --- who is led, and how one walks

TEST_F(Yard, CharactersChangeTheirWays)
{
    auto change = [&](const char *what, const char *value, const char *who = "mcTamsel") {
        Frames(8);
        Do("CHARACTER", what, value, [&](Task &task) { task.CharacterMovieName = who; });
        EXPECT_FALSE(Engine::GameOver) << what;
    };
    change("WALK_ALIAS", "Corre");
    Frames(8);
    // Straight below her, so she walks to the front. With the alias that is Walk_Front@Corre,
    // frame 1025, and not Walk_Front, frame 18.
    Tap({243.5, 297});
    Frames(1);
    EXPECT_EQ(girl->mc->Frame(), 1025);
    change("STOP_WALK", "mcTamsel");
    change("ALWAYS_FORWARD", "START");
    // The flag reaches her items in both rooms, as each room has an item of its own for her.
    EXPECT_TRUE(Engine::CharacterAlwaysForward && girl->AlwaysForward && street->CurCharacterItem->AlwaysForward);
    change("ALWAYS_FORWARD", "STOP");
    EXPECT_FALSE(Engine::CharacterAlwaysForward || girl->AlwaysForward);
    change("PROXIMITY_DISABLED", "mcTamsel");
    EXPECT_FALSE(girl->MovieCharacter->ProcessProximity);

    change("ACTIVATE", "mcGato", "mcGato");
    EXPECT_EQ(yard->CurCharacterItem, cat);
    EXPECT_FALSE(street->CurCharacterItem);           // there is no cat
    EXPECT_TRUE(yard->IsCellBlocked(PlaceOf(*girl))); // now she stands in its way
    change("ACTIVATE", "mcTamsel");
    EXPECT_EQ(yard->CurCharacterItem, girl);
    EXPECT_FALSE(yard->IsCellBlocked(PlaceOf(*girl)));

    change("CHANGE_SCENE", "CUARTO_CALLE");
    EXPECT_EQ(girl->MovieCharacter->CurrentScene, street);
    EXPECT_FALSE(girl->mc->Visible());
    // Brings her back, so her clip in the yard shows again.
    change("CHANGE_SCENE", "");
    EXPECT_TRUE(girl->mc->Visible());
}
