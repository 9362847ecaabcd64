/*
 * Draws small SVG pictures on a stage of 800 by 500, changes clips through their setters and reads
 * pixels of what Painter::Paint returns. Draw has to come before Part and Paint, as it loads the
 * drawing and starts the stage they work on. The painter keeps its picture between calls, so a
 * colour read after a change also tests that the change was noticed. Staleness compares such an
 * updated picture with a fresh one.
 */
#include "runtime/Painter.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/TextLayout.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <random>

namespace {
class Painting : public testing::Test
{
protected:
    // The root clip holds this; behind it all is white.
    void Draw(const std::string &svg)
    {
        // The process id keeps tests that run at the same time in several processes out of each
        // other's folders.
        std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / ("painting" + std::to_string(getpid()));
        std::filesystem::create_directories(folder / "screens");
        std::ofstream(folder / "screens/root.svg")
            << R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 500"><g id="root">
            <rect width="800" height="500" fill="#fff"/>)" +
                   svg + "</g></svg>";
        // A failed ASSERT leaves Draw but not the test that called it, so later failures of that
        // test may just follow from this one.
        ASSERT_EQ(TextLayout::Open(), "");
        ASSERT_EQ(Drawings::Load(folder.string()), "");
        std::filesystem::remove_all(folder);
        Stage::Start();
    }
    Clip &Part(const char *name) { return *Stage::Root().Child(name); }
};

std::string ColourAt(int x, int y)
{
    // The mask leaves 24 bits, thus six digits and the closing zero, which fit into nine
    // characters.
    char text[9];
    std::snprintf(text, sizeof text, "%06x", Painter::Paint(800, 500).pixels[size_t(y) * 800 + x] & 0xffffff);
    return text;
}

// The largest difference of any colour in any pixel between the picture as it was kept up to date and one painted afresh.
int Staleness()
{
    // This has to be a copy, made before the paints below. The paint at another size is what makes
    // the next one at 800 by 500 start afresh.
    std::vector<uint32_t> kept = Painter::Paint(800, 500).pixels;
    Painter::Paint(400, 250);
    const std::vector<uint32_t> &fresh = Painter::Paint(800, 500).pixels;
    int most = 0;
    // Each byte is compared by itself: one step of red would count as 65536 in the whole pixel.
    for (size_t i = 0; i < kept.size(); ++i)
        for (int shift : {0, 8, 16, 24})
            most = std::max(most, std::abs(int(kept[i] >> shift & 255) - int(fresh[i] >> shift & 255)));
    return most;
}

// Red is an L, with arms 20 thick along the top and left of a square of 60. Blue covers x 30 to 70
// and y 10 to 50 on the stage, its green part x 50 to 90, and the mask is a circle of radius 10
// around (50, 30). Red and blue overlap at (40, 15), which the tests use to see which is on top.
const char *const Things = R"svg(
    <g data-name="red"><path d="M0 0H60V20H20V60H0Z" fill="#f00"/></g>
    <g data-name="blue" transform="translate(30 10)">
      <rect width="40" height="40" fill="#00f"/><rect x="20" width="40" height="40" fill="#0f0"/></g>
    <g data-name="mask" transform="translate(30 10)" display="none"><circle cx="20" cy="20" r="10" fill-opacity=".1"/></g>)svg";
}

TEST_F(Painting, FollowsOrderPlaceAndOpacity)
{
    Draw(Things);
    EXPECT_EQ(ColourAt(40, 15), "0000ff");
    // Being painted last does not change the order of the children: once it is taken back, blue is
    // on top again.
    Part("red").SetPaintedLast(true);
    EXPECT_EQ(ColourAt(40, 15), "ff0000") << "over all, though it lies below";
    Part("red").SetPaintedLast(false);
    EXPECT_EQ(ColourAt(40, 15), "0000ff");
    Stage::Root().SwapChildren(&Part("red"), &Part("blue"));
    EXPECT_EQ(ColourAt(40, 15), "ff0000");

    EXPECT_EQ(ColourAt(10, 50), "ff0000");
    // With a scale of -1 and x at 60, a point of red lands at 60 minus its own x. So (10, 50)
    // shows the empty inside of the L, and (50, 55) its left arm.
    Part("red").SetScaleX(-1);
    Part("red").SetX(60);
    EXPECT_EQ(ColourAt(10, 50), "ffffff") << "mirrored";
    EXPECT_EQ(ColourAt(50, 55), "ff0000");

    // Half green over white is 7fff7f. Were blue and green faded one by one, the blue below would
    // show through and give about 3fbf7f.
    Part("blue").SetAlpha(.5);
    EXPECT_EQ(ColourAt(60, 40), "7fff7f") << "a faint clip is faint as one: what it hides does not shine through";
    Part("blue").SetVisible(false);
    EXPECT_EQ(ColourAt(60, 40), "ffffff");
}

TEST_F(Painting, FaintShapesAreFaintAsOne)
{
    // The line is 20 wide and centred on the edge, so its inner half covers the fill from x 10 to
    // 20. Fading fill and line separately would give about 3f there instead of 7f. In the second
    // shape both opacities multiply to .25, which leaves 191 of 255, or bf.
    Draw(R"svg(<rect x="10" y="10" width="80" height="80" stroke="#000" stroke-width="20" opacity=".5"/>
        <rect x="200" width="90" height="90" fill-opacity=".5" opacity=".5"/>)svg");
    EXPECT_EQ(ColourAt(50, 50), "7f7f7f");
    EXPECT_EQ(ColourAt(15, 50), "7f7f7f") << "where its line lies on it";
    EXPECT_EQ(ColourAt(245, 50), "bfbfbf");
}

TEST_F(Painting, WhatIsScaledToNothingHidesNothingElse)
{
    // A scale of 0 has no inverse, so nothing can be mapped back into the inner group. After the
    // move the black square lies exactly under the red one, which must still be painted over it.
    Draw(R"svg(<g data-name="leaves"><rect width="10" height="10"/><g transform="scale(0)"><rect width="10" height="10"/></g></g>
        <g data-name="red"><rect x="20" width="10" height="10" fill="#f00"/></g>)svg");
    EXPECT_EQ(ColourAt(5, 5), "000000");
    Part("leaves").SetX(20); // moving, they are painted straight into the picture
    EXPECT_EQ(ColourAt(25, 5), "ff0000");
}

TEST_F(Painting, ClipPathsOfNamedClipsMoveAlong)
{
    // The circle is centred on the clip's own origin and has to follow it. The point (65, 65) is
    // inside the square but about 21 from the centre, outside the radius of 10.
    Draw(R"svg(<clipPath id="hole"><circle r="10"/></clipPath>
        <g data-name="blue" transform="translate(50 50)" clip-path="url(#hole)">
          <rect x="-20" y="-20" width="40" height="40" fill="#00f"/></g>)svg");
    EXPECT_EQ(ColourAt(50, 50), "0000ff");
    EXPECT_EQ(ColourAt(65, 65), "ffffff");
    Part("blue").SetX(150);
    EXPECT_EQ(ColourAt(150, 50), "0000ff");
    EXPECT_EQ(ColourAt(165, 65), "ffffff");
}

TEST_F(Painting, MasksWorkWhileHiddenAndMoveOnTheirOwn)
{
    Draw(Things);
    Part("blue").SetMask(&Part("mask"));
    EXPECT_EQ(ColourAt(45, 30), "0000ff") << "inside, however faint the mask is drawn";
    EXPECT_EQ(ColourAt(35, 45), "ffffff") << "outside";
    // Blue stays where it is and the circle's centre goes to (30, 30), so (45, 30) is now 15 away
    // and cut off.
    Part("mask").SetX(10);
    EXPECT_EQ(ColourAt(45, 30), "ffffff");
    Part("mask").SetVisible(true);
    EXPECT_EQ(ColourAt(25, 30), "ffffff") << "a mask is not drawn itself";
    // Once it masks nothing, the circle is drawn like any other clip: black at .1 over white
    // leaves 230, or e6.
    Part("blue").SetMask(nullptr);
    EXPECT_EQ(ColourAt(35, 45), "0000ff");
    EXPECT_EQ(ColourAt(25, 30), "e6e6e6");
}

TEST_F(Painting, AGlowLiesOutsideTheShape)
{
    Draw(Things);
    // Blue ends at y 50. The high strength makes the glow solid just below that edge, while 10
    // pixels below it nothing is left.
    Part("blue").AddGlow({.rgb = 0xff00ff, .blurX = 8, .blurY = 8, .strength = 20});
    EXPECT_EQ(ColourAt(45, 30), "0000ff");
    EXPECT_EQ(ColourAt(45, 51), "ff00ff");
    EXPECT_EQ(ColourAt(45, 60), "ffffff");
    // The glow lay outside the shape itself, so the area to repaint must include it, or a magenta
    // rim would remain.
    Part("blue").RemoveFilters();
    EXPECT_EQ(ColourAt(45, 51), "ffffff");
}

TEST_F(Painting, WideGradientsAreWhereTheyBelong)
{
    // Without further attributes the gradient fills the ellipse's own box, before the rotation.
    // Halfway along the long axis is 200 at 30 degrees, or (173, 100) from the centre; halfway
    // along the short one is 100 at a right angle to it, or (-50, 87).
    Draw(R"svg(<radialGradient id="light"><stop stop-color="#f00"/><stop offset="1" stop-color="#00f"/></radialGradient>
        <g transform="rotate(30 400 250)"><ellipse cx="400" cy="250" rx="400" ry="200" fill="url(#light)"/></g>
        <g data-name="thing"><rect width="90" height="90"/></g>)svg");
    auto differs = [](int x, int y, int red, int blue) {
        const uint32_t pixel = Painter::Paint(800, 500).pixels[size_t(y) * 800 + x];
        return std::max({std::abs(int(pixel >> 16 & 255) - red), int(pixel >> 8 & 255), std::abs(int(pixel & 255) - blue)});
    };
    EXPECT_LE(differs(400, 250, 255, 0), 8) << "in the middle";
    EXPECT_LE(differs(573, 350, 128, 128), 3) << "halfway along";
    EXPECT_LE(differs(350, 337, 128, 128), 3) << "halfway across";
    EXPECT_EQ(ColourAt(700, 60), "ffffff") << "outside";
    Part("thing").SetX(301); // what it has hidden is painted anew, alone
    Part("thing").SetY(202);
    Painter::Paint(800, 500);
    // The thing was painted over the gradient, so the uncovered part is filled in by itself and
    // must meet its surroundings without a visible seam.
    Part("thing").SetX(0);
    EXPECT_LE(Staleness(), 1);
}

TEST_F(Painting, TheStageLiesBetweenBlackBars)
{
    Draw("");
    // The stage is halved to 400 by 250, which leaves 200 rows, 100 above and 100 below. ToStage
    // undoes the same steps: (225 - 100) / .5 is 250.
    const Image &image = Painter::Paint(400, 450);
    EXPECT_EQ(image.pixels[99 * 400], 0xff000000);
    EXPECT_EQ(image.pixels[100 * 400], 0xffffffff);
    EXPECT_EQ(image.pixels[349 * 400 + 399], 0xffffffff);
    EXPECT_EQ(image.pixels[350 * 400 + 399], 0xff000000);
    EXPECT_EQ(Painter::ToStage(400, 450, {200, 225}), (Point{400, 250}));
}

TEST_F(Painting, PaintsOnlyWhatHasChanged)
{
    Draw(Things);
    Painter::Paint(800, 500);
    EXPECT_FALSE(Painter::Changed(800, 500));
    Painter::Paint(800, 500);
    EXPECT_TRUE(Painter::Repainted().empty());

    Part("red").SetX(300);
    EXPECT_TRUE(Painter::Changed(800, 500));
    Painter::Paint(800, 500);
    ASSERT_EQ(Painter::Repainted().size(), 2u) << "where it was and where it is";
    for (const Rect &area : Painter::Repainted())
        EXPECT_LT(area.Width() * area.Height(), 70 * 70);
}

TEST_F(Painting, WordsChangeWithTheLanguage)
{
    Draw(R"(<g data-name="sign"><text x="10" y="60" font-size="50">III</text></g>
            <text data-name="txtName" data-box="10 100 300 60" font-size="50">III</text>)");
    // Counts dark pixels in a square of 80 at the left edge, from row top down. One letter instead
    // of three must leave less than half of them, though no setter of a clip was called.
    auto black = [](int top) {
        const Image &image = Painter::Paint(800, 500);
        auto first = image.pixels.begin() + top * 800;
        return std::count_if(first, first + 80 * 800, [](uint32_t pixel) { return (pixel & 255) < 100; });
    };
    auto sign = black(10), name = black(100);
    EXPECT_GT(sign, 200);
    EXPECT_GT(name, 200);
    TextLayout::WordsToShow = [](const std::string &, const std::string &) { return std::string("I"); };
    EXPECT_LT(black(10), sign / 2);
    EXPECT_LT(black(100), name / 2);
}

// Moves, hides, fades, masks and reorders at random: what is kept must never show in the picture.
TEST_F(Painting, KeepsNoStalePictures)
{
    std::string things;
    // The circles are 120 wide and 70 apart, so neighbours overlap. Their colours run from 100 to
    // 876, three digits each, which makes a valid short colour.
    for (int i = 0; i < 9; ++i)
        things += "<g data-name=\"t" + std::to_string(i) + "\" transform=\"translate(" + std::to_string(60 + i * 70) +
                  " 200)\"><circle r=\"60\" fill=\"#" + std::to_string(100 + i * 97) +
                  "\"/><g data-name=\"in\"><rect width=\"50\" height=\"90\" fill-opacity=\".6\"/></g></g>";
    Draw(things + R"(<g data-name="curtain" display="none"><rect width="800" height="500" fill="#246"/></g>)");
    // The seed is fixed and the remainder is taken by hand, so each run goes through the same
    // steps and a failing step can be repeated.
    std::mt19937 random(7);
    auto upTo = [&](int end) { return int(random() % unsigned(end)); };
    for (int step = 0; step < 200; ++step) {
        Clip &clip = Part(("t" + std::to_string(upTo(9))).c_str());
        switch (upTo(10)) {
        case 0:
            clip.SetX(upTo(800));
            break;
        case 1:
            clip.SetAlpha(upTo(3) / 2.);
            break;
        case 2:
            clip.SetVisible(!clip.Visible());
            break;
        case 3:
            Stage::Root().MoveChild(&clip, 1 + upTo(9));
            break;
        case 4:
            clip.Child("in")->SetRotation(upTo(360));
            break;
        case 5:
            // The mask is any of the nine, so it may be the clip itself or one that has a mask of
            // its own.
            clip.SetMask(clip.Mask() ? nullptr : &Part(("t" + std::to_string(upTo(9))).c_str()));
            break;
        case 6:
            clip.Filter() ? clip.RemoveFilters() : clip.AddGlow({.rgb = 0xffff00});
            break;
        case 7:
            clip.ClearLines();
            clip.BeginFill(unsigned(upTo(1 << 24)));
            clip.LineTo(upTo(100), 0);
            clip.LineTo(0, -100);
            break;
        case 8: // what lies behind it goes on, unseen
            Part("curtain").SetVisible(!Part("curtain").Visible());
            break;
        default: // nothing: what rests is kept
            Painter::Paint(800, 500);
            Painter::Paint(800, 500);
        }
        // Staleness ends with a fresh paint and so wipes out what was kept. Checking at every
        // fifth step lets the changes of several steps pile up in between.
        if (step % 5 == 4)
            ASSERT_LE(Staleness(), 4) << "after step " << step;
        else
            Painter::Paint(800, 500);
    }
}
