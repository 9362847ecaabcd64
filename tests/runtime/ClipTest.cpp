#include "TestStage.h"
#include "runtime/TextLayout.h"

namespace {
// A box from (-10, -20) to (30, 20), with a line 4 wide, and a hidden one to its right.
const std::string body = R"(<rect x="-10" y="-20" width="40" height="40" stroke="black" stroke-width="4"/>
    <g data-name="mcHidden" display="none"><rect x="40" width="10" height="10"/></g>)";

std::string InMc(const std::string &place, const std::string &inside)
{
    return "<g data-name=\"mcA\" transform=\"" + place + "\">" + inside + "</g>";
}

void ExpectBox(const Rect &box, const Rect &expected)
{
    EXPECT_NEAR(box.left, expected.left, 1e-9);
    EXPECT_NEAR(box.top, expected.top, 1e-9);
    EXPECT_NEAR(box.right, expected.right, 1e-9);
    EXPECT_NEAR(box.bottom, expected.bottom, 1e-9);
}
}

TEST(Clip, BoundsCountHiddenPartsAfterScaleMirrorAndTurn)
{
    struct
    {
        const char *place;
        Rect withLines, without;
    } cases[] = {
        {"translate(100 50)", {88, 28, 150, 72}, {90, 30, 150, 70}},
        {"translate(100 50) scale(2 1)", {76, 28, 200, 72}, {80, 30, 200, 70}},
        {"translate(100 50) scale(-1 1)", {50, 28, 112, 72}, {50, 30, 110, 70}},
        {"translate(100 50) rotate(90)", {78, 38, 122, 100}, {80, 40, 120, 100}},
    };
    for (const auto &each : cases) {
        SCOPED_TRACE(each.place);
        TestStage stage("", InMc(each.place, body));
        Clip &clip = At("mcA");
        ExpectBox(Geometry::Bounds(clip, Stage::Root()), each.withLines);
        ExpectBox(Geometry::Bounds(clip, Stage::Root(), Geometry::Lines::LeftOut), each.without);
        ExpectBox(Geometry::Bounds(clip, clip), {-12, -22, 50, 22});
        EXPECT_NEAR(clip.Width(), each.withLines.Width(), 1e-9);
    }
}

TEST(Clip, TurnedCircleKeepsItsSize)
{
    TestStage stage("", InMc("rotate(45)", R"(<circle r="10"/>)"));
    EXPECT_NEAR(At("mcA").Width(), 20, .1);
}

TEST(Clip, HitTestsMindShapesAndEdges)
{
    TestStage stage("", InMc("translate(100 100)", R"(<path d="M0 0h20v20h-20z M5 5v10h10v-10z"/>
        <g data-name="mcHidden" display="none"><rect x="40" width="10" height="10"/></g>
        <g data-name="mcFaint" opacity="0"><rect x="60" width="10" height="10" fill-opacity="0"/></g>)"));
    Clip &clip = At("mcA");
    struct
    {
        Point at;
        bool inBox, inShape;
    } cases[] = {
        {{100, 100}, true, true},  {{99.9, 100}, false, false}, {{119.9, 119.9}, true, true},
        {{110, 110}, true, false}, // the hole
        {{145, 105}, true, false}, // a hidden part has its box
        {{165, 105}, true, true},  {{170, 105}, false, false},  {{165, 120}, false, false},
    };
    for (bool visible : {true, false}) {
        clip.SetVisible(visible);
        clip.SetAlpha(visible);
        for (const auto &each : cases) {
            SCOPED_TRACE(each.at.x);
            EXPECT_EQ(Geometry::HitsBox(clip, each.at), each.inBox);
            EXPECT_EQ(Geometry::HitsShape(clip, each.at), each.inShape);
        }
    }
    EXPECT_TRUE(Geometry::HitsShape(At("mcA.mcHidden"), {145, 105}));
}

TEST(Clip, BoxesThatOnlyTouchDoNotMeetAndEmptyOnesNever)
{
    TestStage stage("", R"-(<g data-name="mcA" transform="scale(2)"><g data-name="mcIn"><rect width="5" height="5"/></g></g>
        <g data-name="mcB"><rect width="5" height="5"/></g><g data-name="mcNone"/>)-");
    Clip &inner = At("mcA.mcIn"), &other = At("mcB"), &none = At("mcNone");
    other.SetX(10);
    EXPECT_FALSE(Geometry::BoxesMeet(inner, other));
    other.SetX(9.9);
    EXPECT_TRUE(Geometry::BoxesMeet(inner, other));
    none.SetX(3);
    EXPECT_FALSE(Geometry::BoxesMeet(none, inner));
    EXPECT_FALSE(Geometry::HitsBox(none, {3, 0}));
    EXPECT_EQ(Geometry::Bounds(none, Stage::Root()), (Rect{3, 0, 3, 0}));
}

TEST(Clip, PointsConvertThroughMirroredScaledAndHiddenClips)
{
    TestStage stage("", InMc("translate(200 100) rotate(30) scale(-2 .5)",
                             R"-(<g data-name="mcIn" transform="translate(7 8)" display="none"/>)-") +
                            R"-(<g data-name="mcB" transform="translate(-5 0) scale(3)"/>)-");
    Point there = Geometry::Convert({11, 12}, At("mcA.mcIn"), At("mcB"));
    Point back = Geometry::Convert(there, At("mcB"), At("mcA.mcIn"));
    EXPECT_NEAR(back.x, 11, 1e-9);
    EXPECT_NEAR(back.y, 12, 1e-9);
    EXPECT_EQ(Geometry::ToStage(At("mcB"), {1, 1}), (Point{-2, 3}));
}

TEST(Clip, SizeIsTakenFromTheUnscaledDrawing)
{
    TestStage stage("", InMc("scale(-1 1)", R"(<rect width="40" height="30"/>)") + R"(<g data-name="mcNone"/>)");
    Clip &clip = At("mcA");
    for (double width : {0., 1., 80.}) {
        clip.SetWidth(width);
        EXPECT_EQ(clip.Width(), width);
        EXPECT_EQ(clip.Height(), 30); // also while it is 0 wide
        EXPECT_EQ(clip.ScaleY(), 1);
    }
    EXPECT_EQ(clip.ScaleX(), -2); // still mirrored
    Clip &none = At("mcNone");
    none.SetWidth(50);
    EXPECT_EQ(none.Width(), 0);
    EXPECT_EQ(none.ScaleX(), 1);
}

TEST(Clip, PlacementReadsBackExactlyAndFadesEndExactly)
{
    TestStage stage("", "");
    Clip &clip = Stage::Root();
    clip.SetX(0.1 + 0.2);
    clip.SetRotation(-725.3);
    EXPECT_EQ(clip.X(), 0.1 + 0.2);
    EXPECT_EQ(clip.Rotation(), -725.3);
    for (int steps : {3, 7, 30}) {
        clip.SetAlpha(1);
        for (int i = 0; i < steps; ++i)
            clip.SetAlpha(clip.Alpha() - 1. / steps);
        EXPECT_EQ(clip.Alpha(), 0);
    }
    clip.SetAlpha(-.3);
    EXPECT_EQ(clip.Alpha(), -.3);
}

TEST(Clip, ChildrenMoveWhileTheOthersKeepTheirOrder)
{
    TestStage stage("", R"(<g data-name="a"/><g data-name="b"/><g data-name="c"/><g data-name="d"/>)");
    Clip &root = Stage::Root();
    root.MoveChild(&At("a"), 2);
    EXPECT_EQ(stage.Tell(), "root@1(b@1 c@1 a@1 d@1)");
    root.MoveChild(&At("d"), 0);
    EXPECT_EQ(stage.Tell(), "root@1(d@1 b@1 c@1 a@1)");
    root.SwapChildren(&At("d"), &At("a"));
    EXPECT_EQ(stage.Tell(), "root@1(a@1 b@1 c@1 d@1)");
    At("b").AddChild(&At("a")); // leaves its old place
    EXPECT_EQ(stage.Tell(), "root@1(b@1(a@1) c@1 d@1)");
    At("b.a").AddChild(&At("b")); // into itself: no
    EXPECT_EQ(stage.Tell(), "root@1(b@1(a@1) c@1 d@1)");
    EXPECT_EQ(root.IndexOf(&At("b.a")), -1);
    EXPECT_FALSE(root.ChildAt(3));
}

TEST(Clip, RevisionGrowsWithWhatCanBeSeen)
{
    TestStage stage(
        "",
        R"(<g data-name="mcRoom"><g data-name="mcSeen"/><g data-name="mcHidden" display="none"><g data-name="mcIn" data-frames="2"><g data-at="2"><rect width="1" height="1"/></g></g></g></g>)",
        "");
    Clip &root = Stage::Root(), &seen = At("mcRoom.mcSeen"), &hidden = At("mcRoom.mcHidden");
    auto changes = [&](auto act) {
        uint64_t before = root.Revision();
        act();
        return root.Revision() != before;
    };
    EXPECT_TRUE(changes([&] { seen.SetX(5); }));
    EXPECT_FALSE(changes([&] { seen.SetX(5); }));
    EXPECT_FALSE(changes([&] { hidden.SetX(5); }));
    EXPECT_FALSE(changes([&] { Stage::AdvanceFrame(); }));
    seen.SetMask(&hidden);
    EXPECT_TRUE(changes([&] { hidden.SetX(6); }));
    EXPECT_TRUE(changes([&] { Stage::AdvanceFrame(); }));
    seen.SetMask(nullptr);
    EXPECT_FALSE(changes([&] { hidden.SetX(7); }));
    EXPECT_TRUE(changes([&] { hidden.SetVisible(true); }));
    EXPECT_TRUE(changes([&] { hidden.SetVisible(false); }));
    EXPECT_TRUE(changes([&] { seen.SetAlpha(0); }));
    EXPECT_FALSE(changes([&] { seen.SetX(9); }));
}

TEST(Clip, MaskServesOneClipAtATime)
{
    TestStage stage("", R"(<g data-name="a"/><g data-name="b"/><g data-name="c"/>)");
    Clip &a = At("a"), &b = At("b"), &mask = At("c");
    a.SetMask(&mask);
    b.SetMask(&mask);
    EXPECT_FALSE(a.Mask());
    EXPECT_EQ(b.Mask(), &mask);
    EXPECT_EQ(mask.Masks(), &b);
    b.SetMask(&a);
    EXPECT_FALSE(mask.Masks());
}

TEST(Clip, LinesDrawnByCodeCountInBoundsAndHits)
{
    TestStage stage("", R"(<g data-name="mcLayer"/>)");
    Clip &layer = At("mcLayer");
    layer.BeginFill(0xffffcc);
    layer.LineStyle(2, 0);
    layer.MoveTo(20, 0);
    layer.LineTo(104, 0);
    layer.CurveTo(124, 0, 124, 20);
    layer.LineTo(124, 60);
    layer.LineTo(0, 60);
    layer.LineTo(0, 20);
    layer.CurveTo(0, 0, 20, 0);
    layer.EndFill();
    EXPECT_EQ(Geometry::Bounds(layer, Stage::Root()), (Rect{-1, -1, 125, 61}));
    EXPECT_TRUE(Geometry::HitsShape(layer, {60, 30}));
    EXPECT_FALSE(Geometry::HitsShape(layer, {1, 1})); // outside the round corner
    layer.ClearLines();
    EXPECT_EQ(layer.Width(), 0);
}

TEST(Clip, ValuesTellUnsetFromNone)
{
    TestStage stage("", "");
    Clip &clip = Stage::Root();
    clip.Set("Task", 5);
    clip.Set("Task", Value());
    clip.Set("IsPlaying", false);
    EXPECT_TRUE(clip.Get("Task").IsNone());
    EXPECT_TRUE(clip.Get("task").IsNone());
    EXPECT_EQ(clip.Get("IsPlaying"), Value(false));
    EXPECT_EQ(clip.ValueNames(), (std::vector<std::string>{"Task", "IsPlaying"})); // a saved game clears the task too
}

TEST(Clip, TextFieldsGrowWithTheirText)
{
    ASSERT_EQ(TextLayout::Open(), "");
    TestStage stage("", R"(<text data-name="txtPopUp" data-box="10 5 200 24">Hola</text>)");
    Clip &field = At("txtPopUp");
    EXPECT_EQ(field.X(), 10);
    EXPECT_EQ(field.Width(), 200); // before any text is set
    field.SetWidth(150);
    EXPECT_EQ(field.Width(), 150);
    EXPECT_EQ(field.ScaleX(), 1);

    field.SetTextGrows(true);
    field.SetText("uno dos tres cuatro cinco");
    field.SetWidth(60);
    double high = field.Height();
    EXPECT_EQ(field.Width(), 60);
    field.SetWidth(400);
    EXPECT_LT(field.Height(), high);
    field.SetTextWrap(false);
    double wide = field.Width();
    field.SetWidth(10);
    EXPECT_EQ(field.Width(), wide);
    field.AppendText(" seis");
    EXPECT_GT(field.Width(), wide);
    EXPECT_EQ(field.FieldText(), "uno dos tres cuatro cinco seis");
    EXPECT_EQ(field.X(), 10);
}

TEST(Clip, LongTextsArePaged)
{
    ASSERT_EQ(TextLayout::Open(), "");
    TestStage stage("", R"(<text data-name="txtLog" data-box="0 0 300 100">Log</text>)");
    Clip &log = At("txtLog");
    double lineHeight = TextLayout::Measure("x", 16).lineHeight;
    log.SetHeight(lineHeight * 4.5);
    log.SetText("1\r\n2\r3\n4\n5\n6\n7\n8\n9\n10");
    EXPECT_EQ(log.LineAt({5, 5}), 1);
    EXPECT_EQ(log.LineAt({5, lineHeight * 4.2}), 5);
    EXPECT_EQ(log.LineAt({5, lineHeight * 4.6}), 0); // below the field
    log.SetFirstLine(99);
    EXPECT_EQ(log.TextField()->firstLine, 7);
    EXPECT_EQ(log.LineAt({5, lineHeight * 3.5}), 10);
    EXPECT_EQ(log.LineAt({5, lineHeight * 4.2}), 0); // behind the last one
    log.SetFirstLine(-3);
    EXPECT_EQ(log.TextField()->firstLine, 1);
}
