#include "Workshop.h"
#include "model/Engine.h"

namespace {
struct Depth : Workshop
{
    // Whether the girl stands in front of a thing, her feet at a point.
    bool InFront(Item &item, Point feet, bool strict = false)
    {
        Place(*girl, feet.x, feet.y);
        bool answer = item.IsInFrontOf(*girl->Block(), girl->Bounds, strict);
        EXPECT_EQ(girl->mc->X(), feet.x);
        return answer;
    }
};
}

TEST_F(Depth, OneFrontPartIsALineAcrossTheRoom)
{
    EXPECT_TRUE(InFront(*chair, {100, 350}));
    EXPECT_FALSE(InFront(*chair, {610, 349}));
    EXPECT_FALSE(InFront(*bucket, {165, 499})); // it has no front
}

// The table stands aslant: its left end is nearer.
TEST_F(Depth, SeveralFrontPartsFollowAThingThatStandsAslant)
{
    EXPECT_TRUE(table->HasFrontCompuesto);
    EXPECT_TRUE(taller->HasComplexFronts);
    EXPECT_EQ(table->ComplexFront_Type, "SLASH");
    EXPECT_DOUBLE_EQ(table->Front_m, -.125);
    EXPECT_DOUBLE_EQ(table->Front_b, 442.5);
    struct
    {
        Point feet;
        bool inFront, withoutBase;
    } cases[] = {
        {{400, 420}, true, true},   // below all of it
        {{320, 392}, true, true},   // at its left end
        {{400, 392}, false, false}, // covered by it
        {{200, 392}, true, false},  // left of it, level with the left end
        {{200, 375}, false, false}, // would run into its base
        {{200, 383}, true, false},  // would pass the left end and meet the right one
        {{600, 375}, true, true},   // right of it
        {{200, 340}, false, false}, // behind, on both sides
        {{600, 340}, false, false},
    };
    for (const auto &[feet, inFront, withoutBase] : cases) {
        EXPECT_EQ(InFront(*table, feet), inFront) << feet.x << " " << feet.y;
        Clip *base = table->mc->Child("mcBase");
        table->mc->RemoveChild(base);
        EXPECT_EQ(InFront(*table, feet), withoutBase) << feet.x << " " << feet.y << " without base";
        table->mc->AddChild(base);
    }
    table->UseComplexFrontLine = false;
    EXPECT_FALSE(InFront(*table, {600, 375}, true));
    EXPECT_TRUE(InFront(*table, {400, 420}, true));

    // Both parts end at one line from top to bottom: no slope leads through them.
    table->mc->RemoveChild(table->mc->Child("mcBase"));
    table->mc->Child("mcFront")->Child("mcDerecha")->SetX(-160);
    table->ComputeFrontLine();
    EXPECT_FALSE(InFront(*table, {600, 392}));
    EXPECT_TRUE(InFront(*table, {600, 401}));
}

TEST_F(Depth, MergesCharactersIntoTheOrderOfTheRoom)
{
    EXPECT_EQ(taller->AddSortRule("RULE_LAMPARA"), taller->DefaultSortRule);
    SortRule &rule = *taller->DefaultSortRule;
    for (const char *id : {"LAMPARA", "NADA", "MOUSE_CUARTO_TALLER", "SILLA"})
        rule.AddItem(id);
    EXPECT_EQ(rule.SortLists.size(), 3u);
    EXPECT_EQ(lamp->SortRule, &rule);

    struct
    {
        double girlY, catY;
        std::vector<bool Item::*> lampIs, catIs;
        const char *order;
    } cases[] = {
        {420, 370, {}, {}, "TAMSEL LAMPARA GATO SILLA"},
        {370, 420, {}, {}, "GATO LAMPARA TAMSEL SILLA"},
        {340, 420, {}, {}, "GATO LAMPARA SILLA TAMSEL"},
        {340, 330, {}, {}, "LAMPARA SILLA TAMSEL GATO"},
        {420, 410, {&Item::AlwaysForward}, {&Item::AlwaysForward}, "LAMPARA GATO TAMSEL SILLA"},
        {340, 330, {&Item::AlwaysBackward}, {}, "TAMSEL GATO LAMPARA SILLA"},
        {370, 330, {}, {&Item::AlwaysForward}, "GATO LAMPARA TAMSEL SILLA"},
        {370, 450, {}, {&Item::AlwaysBackward}, "LAMPARA TAMSEL SILLA GATO"},
    };
    for (const auto &[girlY, catY, lampIs, catIs, order] : cases) {
        Place(*girl, 610, girlY);
        Place(*cat, 640, catY);
        for (auto flag : lampIs)
            lamp->*flag = true;
        for (auto flag : catIs)
            cat->*flag = true;
        taller->SortDepths();
        EXPECT_EQ(Order({lamp, chair, girl, cat}), order);
        EXPECT_EQ(taller->Movie->IndexOf(taller->Movie->Child("mcMesa")), 5) << "what is not sorted stays below";
        lamp->AlwaysForward = lamp->AlwaysBackward = cat->AlwaysForward = cat->AlwaysBackward = false;
    }

    // She is in front of the chair, but the lamp, which comes after it, covers her.
    SortRule &other = *taller->AddSortRule("RULE_SILLA");
    other.AddItem("SILLA");
    other.AddItem("LAMPARA");
    taller->DefaultSortRule = &other;
    Place(*cat, 640, 330);
    for (bool ahead : {false, true}) {
        other.LookAheadOverlaps = ahead;
        Place(*girl, 610, 370);
        taller->SortDepths();
        EXPECT_EQ(Order({lamp, chair, girl, cat}), ahead ? "SILLA LAMPARA TAMSEL GATO" : "TAMSEL SILLA LAMPARA GATO");
    }
    taller->DefaultSortRule = nullptr;
    girl->mc->SetVisible(false);
    taller->SortDepths();
    EXPECT_EQ(Order({lamp, chair, girl, cat}), "GATO SILLA LAMPARA TAMSEL");
}

TEST_F(Depth, RulesExchangeTheirOwnThingsOnly)
{
    SortRule &rule = *taller->AddSortRule("RULE_TALLER");
    for (const char *id : {"MESA", "SILLA", "LAMPARA"}) // drawn the other way round
        rule.AddItem(id);
    Engine::VisibilityDisabled = true;
    rule.Process();
    EXPECT_EQ(Order({table, chair, lamp}), "LAMPARA SILLA MESA");
    Engine::VisibilityDisabled = false;

    chair->SortType = "FRONT";
    rule.Process();
    EXPECT_EQ(Order({table, chair, lamp}), "MESA SILLA LAMPARA");
    taller->Movie->SwapChildren(table->mc, chair->mc);
    rule.Process();
    EXPECT_EQ(Order({table, chair, lamp}), "SILLA MESA LAMPARA"); // she stands between them
    rule.Strict = false;
    rule.Process();
    EXPECT_EQ(Order({table, chair, lamp}), "MESA SILLA LAMPARA");

    Place(*girl, 100, 50);
    Place(*cat, 100, 120);
    Place(*table, 0, 80);
    girl->AlwaysForward = chair->AlwaysBackward = true;
    SortRule::SortList list{{cat, girl, table, chair}};
    list.Process(*taller->Movie);
    EXPECT_EQ(Order({girl, cat, table, lamp, chair}), "TAMSEL GATO MESA SILLA LAMPARA");
}
