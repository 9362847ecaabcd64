/*
 * Checks that things can be tapped with a finger: that their touch areas are large and without
 * holes, that a tap a little beside the middle still finds the thing, and that the buttons over
 * the room don't cover areas of things. The first two tests go through the rooms with their floors
 * loaded, the last needs the house alone. Bounds are taken in the coordinates of the room and
 * turned into those of the stage before asking for a hit.
 */
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "rooms/House.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <utility>
#include <vector>

// Fingers are thick, and aim at the middle of a ring, not at its rim.
namespace {
constexpr int Step = 3; // between the places looked at

const Clip *TouchPart(const Item &item)
{
    // An area drawn for touch goes before the picture. Null if the thing has neither.
    const Clip *touch = item.mc->Child("mcGraphTouch");
    return touch ? touch : item.mc->Child("mcGraph");
}

// How many of the places within its outline let a tap through.
int CountHoles(const Clip &part, const Clip &room)
{
    // Looks at a grid of places, fills the open ones from a corner and counts the open ones that
    // the filling didn't reach. Those are shut in by the outline.
    const Rect box = Geometry::Bounds(part, room);
    const Matrix toStage = Geometry::ToStage(room);
    // The extra columns and rows leave a rim around the box: 30 wide gives 13 columns, from 3 left
    // of it to 3 right of it. Through this rim the filling can get around the part.
    const int width = int((box.right - box.left) / Step) + 3, height = int((box.bottom - box.top) / Step) + 3;
    std::vector<char> open(size_t(width) * size_t(height));
    auto at = [&](int x, int y) -> char & { return open[size_t(y) * size_t(width) + size_t(x)]; };
    int holes = 0;
    // Each open place counts as a hole at first; the filling below takes back those that lie
    // outside.
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            holes += at(x, y) = !Geometry::HitsShape(part, toStage({box.left + (x - 1) * Step, box.top + (y - 1) * Step}));
    // A stack of its own instead of recursion, as the outside can hold many places.
    for (std::vector<std::pair<int, int>> outside{{0, 0}}; !outside.empty();) {
        auto [x, y] = outside.back();
        outside.pop_back();
        // The limits are tested before at(), which would otherwise read outside the grid. The
        // exchange closes the place, so it is taken back once, however often it is pushed.
        if (x < 0 || y < 0 || x >= width || y >= height || !std::exchange(at(x, y), false))
            continue;
        holes--;
        for (auto [right, down] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            outside.push_back({x + right, y + down});
    }
    return holes;
}
}

TEST(FingersTest, FindEveryThing)
{
    ASSERT_EQ(LoadWithFloors(), "");
    constexpr double finger = 44;
    for (Scene *room : Engine::Scenes)
        for (const Item *item : room->Items) {
            const Clip *part = item->mc ? TouchPart(*item) : nullptr;
            // Characters are left out, and so are things whose way has no steps, since a tap on
            // them does nothing.
            const bool isTapped = part && !item->IsCharacter && item->MouseFriend && !item->MouseFriend->Tasks.empty();
            if (!isTapped)
                continue;
            const Rect box = Geometry::Bounds(*part, *room->Movie);
            const double width = box.right - box.left, height = box.bottom - box.top;
            if (width <= 0)
                continue; // to be seen later only
            const std::string mend = item->Where() + ": it needs a larger mcGraphTouch, without holes";
            EXPECT_GE(std::min(width, height), finger) << mend;
            // Up to three places may be shut in, so a thin gap between strokes is let through.
            EXPECT_LT(CountHoles(*part, *room->Movie), 4) << mend;
            if (item->mc->HasLabel("Inventory")) {
                // HitsShape wants a point of the stage, while the box was measured in the room.
                const Point middle = Geometry::ToStage(*room->Movie)(box.Centre());
                EXPECT_TRUE(Geometry::HitsShape(*part, middle)) << mend;
            }
        }
}

// Whoever aims at a thing hits it, though the finger lands a little beside its middle.
TEST(FingersTest, HitWhatTheyAimAt)
{
    ASSERT_EQ(LoadWithFloors(), "");
    constexpr double beside = 12;
    int taps = 0, hits = 0;
    std::string missed;
    for (Scene *room : Engine::Scenes) {
        // FindTappedItem isn't told a room, so the current one has to be set before the taps.
        Engine::curScene = room;
        for (const Item *item : room->Items) {
            const Clip *seen = item->mc && item->HasMouseEvents && !item->IsCharacter ? item->mc->Child("mcGraph") : nullptr;
            if (!seen || !item->mc->Visible())
                continue;
            const Point middle = Geometry::Bounds(*seen, *room->Movie).Centre();
            // Eight directions, 45 degrees apart, at 12 from the middle.
            for (double angle = 0; angle < 2 * M_PI; angle += M_PI / 4) {
                const Point at{middle.x + beside * std::cos(angle), middle.y + beside * std::sin(angle)};
                Stage::MovePointer(Geometry::ToStage(*room->Movie)(at));
                taps++;
                if (Engine::FindTappedItem() == item)
                    hits++;
                else
                    missed += room->Name.Text() + ", " + item->ID.Text() + "\n";
            }
        }
    }
    // With no taps at all the next line would read 0 >= 0 and pass.
    EXPECT_GT(taps, 0);
    // One in ten may miss, since things overlap. Of 80 taps 72 have to hit; multiplying first
    // keeps the whole numbers exact enough.
    EXPECT_GE(hits, taps * 9 / 10) << missed;
}

// The options and the lantern lie over the room: a tap on them uses nothing there.
TEST(FingersTest, UseNothingUnderAButton)
{
    ASSERT_EQ(Main::LoadHouse(), "");
    constexpr double reach = 8;
    for (const char *name : {"mcSetupGame", "mcHintButton"}) {
        const Rect button = Geometry::Bounds(*Stage::Root().Child(name), Stage::Top());
        // The button grown by 8 on each side, for a finger that lands beside it.
        const Rect fingers{button.left - reach, button.top - reach, button.right + reach, button.bottom + reach};
        for (const Item *item : Engine::Items) {
            // Things without a room, a clip or an mcDrag give null and pass.
            const Clip *area = item->Scene && item->mc ? item->mc->Child("mcDrag") : nullptr;
            EXPECT_FALSE(area && fingers.Overlaps(Geometry::Bounds(*area, *item->Scene->Movie))) << item->Where() << ", " << name;
        }
    }
}
