/*
 * Compares clues with the puzzles they solve, by what is drawn and not by names. Where both use
 * the same outlines, their pointers are collected by place and compared as sets; where the drawing
 * differs in size, as with the hedges, clips are sampled into a grid of 256 places and the likest
 * one wins. The last test measures how far the tapped zones lie from their drawers.
 */
#include "House.h"
#include "clips/ChestCode.h"
#include "clips/Hedges.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>

// What the player reads off a clue looks the same in the puzzle. Otherwise nobody gets on.
namespace {
using Outlines = std::set<const PathSteps *>; // as they stand in their files, wherever they are drawn
using Row = std::map<double, Outlines>;       // by their place from left to right

// Walks down the parts and multiplies their matrices on the way, so tx and ty are measured from
// the outermost picture. Signs too far above or below the middle are left out.
void Add(Row &row, const Picture &picture, const Matrix &place)
{
    constexpr double nextSign = 50; // above and below the one in the middle of a wheel
    if (picture.path && std::abs(place.ty) < nextSign)
        row[place.tx].insert(picture.path->steps.get());
    for (const Picture::Part &part : picture.parts)
        Add(row, *part.picture, place * part.place);
}

// A wheel comes to rest on the last frame of what lies in it.
void Add(Row &row, const Drawing &drawing, int frame)
{
    // The place of the thing itself is not passed on, so a lone sign lands at 0, where the tests
    // look it up with at(0).
    for (const Drawing::Placed &placed : drawing.OnFrame(frame))
        if (placed.picture)
            Add(row, *placed.picture, {});
        else if (const Drawing *inside = drawing.children[placed.child].drawing)
            Add(row, *inside, inside->frameCount);
}

Row DrawnOn(const Drawing &drawing, int frame)
{
    Row row;
    Add(row, drawing, frame);
    return row;
}

// Sixteen by sixteen places of what is drawn within a box: its outline, whatever its size.
std::vector<bool> ShapeIn(const Clip &clip, const Rect &box)
{
    // The first pass finds the box around the drawn part in steps of one, the second takes the
    // middles of 16 by 16 fields in it. A shape 32 wide is asked at 1, 3, 5 and so on from its
    // left edge.
    Rect shape;
    for (double y = box.top; y < box.bottom; y++)
        for (double x = box.left; x < box.right; x++)
            if (Geometry::HitsShape(clip, {x, y}))
                shape.Add({x, y, x + 1, y + 1});
    std::vector<bool> places;
    for (double y = .5; y < 16; y++)
        for (double x = .5; x < 16; x++)
            places.push_back(
                Geometry::HitsShape(clip, {shape.left + x / 16 * shape.Width(), shape.top + y / 16 * shape.Height()}));
    return places;
}
}

TEST_F(House, TheChestShowsTheSignsOfItsWheels)
{
    const Drawing &plate = *Drawings::Find("mcClaveCofre_2100"), &wheel = *Drawings::Find("mcSimboloCofre_Graph");
    for (size_t code = 0; code < ChestCode::Codes.size(); code++) {
        // Frames count from 1, codes from 0. The row is sorted by x, so its signs come in the
        // order of the numbers in the code.
        const Row signs = DrawnOn(plate, int(code) + 1);
        const std::vector<std::string> wanted = Text::Split(std::string(ChestCode::Codes[code]), "_");
        ASSERT_EQ(signs.size(), wanted.size());
        // Walks along with the numbers; the ASSERT on the sizes keeps it from running past the
        // end.
        auto sign = signs.begin();
        for (const std::string &number : wanted) {
            // What the plate draws has to be among the outlines of the wheel's sign. The wheel may
            // draw more.
            const Outlines shown = DrawnOn(wheel, wheel.LabelFrame("S" + number)).at(0), &drawn = sign++->second;
            EXPECT_TRUE(std::includes(shown.begin(), shown.end(), drawn.begin(), drawn.end()))
                << "sign " << number << " of code " << code + 1;
        }
    }
}

TEST_F(House, TheGardenersPlanShowsTheHedges)
{
    constexpr double wide = 52.5, high = 63, tail = 2, boxOfLeaves = -25;
    Clip::OnArrival = nullptr; // the sheet would go to the plan of this game
    Clip &sheet = *Clip::Make("mcHojaAnimales_2096"), &hedge = *Clip::Make("mcAnimal_Graph");
    std::vector<std::vector<bool>> animals;
    while (animals.size() < 8) {
        // The animals stand on frames 2 to 9, so animal 1 gets index 0 from frame 2.
        hedge.GoToAndStop(int(animals.size()) + 2);
        animals.push_back(ShapeIn(hedge, {-60, -130, 60, boxOfLeaves}));
    }
    for (size_t plan = 0; plan < Hedges::Plans.size(); plan++) {
        sheet.GoToAndStop(int(plan) + 1);
        std::string read;
        for (int place = 0; place < 8; place++) {
            // Eight places of 52.5 side by side, each cut by 2 at both sides so that a neighbour's
            // tail doesn't count. Place 1 runs from 54.5 to 103.
            const std::vector<bool> drawn = ShapeIn(sheet, {place * wide + tail, 0, (place + 1) * wide - tail, high});
            auto differences = [&](const std::vector<bool> &animal) {
                // Adds 1 for each of the 256 places where the two differ, so 0 means the same
                // shape.
                return std::inner_product(drawn.begin(), drawn.end(), animal.begin(), 0, std::plus<>(), std::not_equal_to<>());
            };
            const auto likest = std::min_element(animals.begin(), animals.end(), [&](const auto &one, const auto &other) {
                return differences(one) < differences(other);
            });
            // Indices count from 0 and the plans from 1.
            read += std::to_string(likest - animals.begin() + 1);
        }
        EXPECT_EQ(read, Hedges::Plans[plan]);
    }
}

// One to three fingers, and an arrow that points left from every other hand.
TEST_F(House, PaintedHandsTellTheTurnsOfTheBox)
{
    std::vector<const Drawing *> hands;
    for (const char *name : {"mcManoArbol_1621", "mcManoArbol2_1618", "mcManoArbol3_1620", "mcManoArbol4_1623",
                             "mcManoArbol5_1619", "mcManoArbol6_1622"})
        hands.push_back(Drawings::Find(name));
    auto shared = [&](size_t one, int fingers, size_t other, int otherFingers) {
        // Fingers are frames 1 to 3 of a hand. Outlines are the same if both drawings point to the
        // same steps.
        const Outlines a = DrawnOn(*hands[one], fingers).at(0), b = DrawnOn(*hands[other], otherFingers).at(0);
        return std::count_if(a.begin(), a.end(), [&](const PathSteps *outline) { return b.count(outline); });
    };
    // Different numbers of fingers and different arrows: what these two still share is the bare
    // hand, the measure for the rest.
    const auto fist = shared(0, 1, 1, 2);
    for (size_t hand = 1; hand < hands.size(); hand++)
        for (int turns = 1; turns <= 3; turns++)
            for (int others = 1; others <= 3; others++)
                EXPECT_EQ(shared(0, turns, hand, others), fist + (turns == others) + (hand % 2 == 0))
                    << "hand " << hand + 1 << " for " << others;
}

TEST_F(House, ArchivistsDrawersAreTappedWhereTheyOpen)
{
    const Clip &room = *Engine::FindScene("CUARTO_PAPELERO")->Movie;
    for (int drawer = 1; drawer <= 16; drawer++) {
        const Clip &front = *room.Child("mcArchivo" + std::to_string(drawer)),
                   &zone = *room.Child("mcAuxArchivero" + std::to_string(drawer));
        // The distance is taken between the origins of the two clips, not between their middles.
        EXPECT_LT(std::hypot(front.X() - zone.X(), front.Y() - zone.Y()), 20) << "drawer " << drawer;
    }
}
