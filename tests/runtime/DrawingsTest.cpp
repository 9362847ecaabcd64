#include "runtime/Drawing.h"
#include <cmath>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <sstream>

namespace {
using Files = std::map<std::string, std::string>;

// A folder of drawings that goes when the test ends. What has no <svg> gets one round it.
std::string LoadFiles(const Files &files)
{
    std::string folder = std::filesystem::temp_directory_path() / "drawings-XXXXXX";
    if (!mkdtemp(folder.data()))
        return "no folder";
    for (const auto &[name, text] : files) {
        std::filesystem::path path = std::filesystem::path(folder) / name;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << (text.find("<svg") == text.npos ? "<svg xmlns='http://www.w3.org/2000/svg'>" + text + "</svg>"
                                                               : text);
    }
    std::string mistakes = Drawings::Load(folder);
    if (mistakes.empty())
        mistakes = Drawings::Check();
    std::filesystem::remove_all(folder);
    return mistakes;
}

// The clip "mcTest" with these attributes, this inside, and defs beside it.
std::string LoadClip(const std::string &attributes, const std::string &inside, const std::string &defs = "")
{
    return LoadFiles(
        {{"mcTest.svg", "<defs>" + defs + "</defs><g id='mcTest' data-class='mcTest' " + attributes + ">" + inside + "</g>"}});
}

// "mcA(10,5 x2,1 turn90 alpha.5 hidden)" for a child with all that its place says, "#" for plain drawing.
std::string Shown(const Drawing &drawing, int frame)
{
    std::ostringstream line;
    for (const Drawing::Placed &placed : drawing.OnFrame(frame)) {
        const Placement &place = placed.place;
        const Drawing::Child &child = drawing.children[placed.child];
        line << (line.tellp() > 0 ? " " : "") << (child.kind == Drawing::Kind::Shape ? "#" : child.name);
        std::ostringstream how;
        if (place.x || place.y)
            how << " " << place.x << "," << place.y;
        if (place.scaleX != 1 || place.scaleY != 1)
            how << " x" << place.scaleX << "," << place.scaleY;
        if (place.rotation)
            how << " turn" << place.rotation;
        if (place.alpha != 1)
            how << " alpha" << place.alpha;
        if (!place.visible)
            how << " hidden";
        if (!how.str().empty())
            line << "(" << how.str().substr(1) << ")";
    }
    return line.str();
}

const Picture *FirstShape(const Drawing &drawing, int frame = 1)
{
    for (const Drawing::Placed &placed : drawing.OnFrame(frame))
        if (placed.picture)
            return placed.picture.get();
    return nullptr;
}

void ExpectBox(const Rect &box, const Rect &expected)
{
    for (auto edge : {&Rect::left, &Rect::top, &Rect::right, &Rect::bottom})
        EXPECT_NEAR(box.*edge, expected.*edge, 0.05);
}
}

TEST(Drawings, ShowOnEachFrameWhatStandsThere)
{
    struct Case
    {
        const char *what, *attributes, *inside;
        std::vector<const char *> frames;
    };
    const std::string box = "<rect width='10' height='10'/>";
    const Case cases[] = {
        {"plain drawing between names is one shape", "", "BOX BOX <g data-name='mcA'/> <g>BOX</g> BOX", {"# mcA #"}},
        {"brackets pass on place, opacity and hiding",
         "",
         "<g transform='translate(10 0) scale(2)' opacity='.5' display='none'>BOX"
         "<g data-name='mcA' transform='translate(1 1)' opacity='.5'/></g>",
         {"mcA(12,2 x2,2 alpha0.25 hidden)"}},
        {"x and y come after the transform",
         "",
         "<use data-name='mcA' href='#leg' transform='scale(2)' x='3' y='4'/>",
         {"mcA(6,8 x2,2)"}},
        {"turned, mirrored, on its head",
         "",
         "<g data-name='mcA' transform='rotate(90)'/><g data-name='mcB' transform='scale(-1 1)'/>"
         "<g data-name='mcC' transform='scale(1 -1)'/><g data-name='mcD' transform='rotate(30) scale(-2 3)'/>"
         "<g data-name='mcE' transform='rotate(180)'/>",
         {"mcA(turn90) mcB(x-1,1) mcC(x1,-1) mcD(x-2,3 turn30) mcE(turn180)"}},
        {"frames, and the last one counts them",
         "",
         "<g data-at='1-2 4'>BOX</g><g data-name='mcA' data-at='2-4'/>",
         {"#", "# mcA", "mcA", "# mcA"}},
        {"frames within frames",
         "data-frames='3'",
         "<g data-at='1-2'><g data-at='2-3'><g data-name='mcA'/></g></g>",
         {"", "mcA", ""}},
        {"labels count frames too", "data-labels='Normal:1; se mete:3'", "", {"", "", ""}},
        {"without frames it stands where no other of its name does",
         "data-frames='4'",
         "<use data-name='mcA' href='#leg'/><g data-at='2-3'><use data-name='mcA' href='#leg' x='5'/></g>"
         "<use data-name='mcA' href='#leg' x='9' data-at='3'/>",
         {"mcA", "mcA(5,0)", "mcA(9,0)", "mcA"}},
        {"a pose kept in defs, and used on other frames",
         "",
         "<use href='#pose' data-at='1'/><use href='#pose' x='7' data-at='2'/>",
         {"# mcHead(1,-9) #", "# mcHead(8,-9) #"}},
        {"movement is worked out from the first frame of the nearest data-at, and stays at the end",
         "data-frames='6'",
         "<g data-name='mcA' data-at='2-6'><animateTransform attributeName='transform' type='translate' from='0' to='20 10' "
         "dur='.08s'/></g>",
         {"", "mcA", "mcA(10,5)", "mcA(20,10)", "mcA(20,10)", "mcA(20,10)"}},
        {"repeated movement begins anew; a sum keeps the transform",
         "data-frames='5'",
         "<g data-name='mcA' transform='translate(100)'><animateTransform attributeName='transform' type='rotate' additive='sum'"
         " values='0;90' dur='80ms' repeatCount='indefinite'/></g>",
         {"mcA(100,0)", "mcA(100,0 turn45)", "mcA(100,0)", "mcA(100,0 turn45)", "mcA(100,0)"}},
        {"fading, with a late begin and times of its own",
         "data-frames='6'",
         "<g data-name='mcA'><animate attributeName='opacity' begin='.04s' values='0;1;0' keyTimes='0;.25;1' dur='.16s'/></g>",
         {"mcA", "mcA(alpha0)", "mcA", "mcA(alpha0.666667)", "mcA(alpha0.333333)", "mcA(alpha0)"}},
        {"nothing moves in a clip of one frame",
         "",
         "<g data-name='mcA' opacity='.5'><animate attributeName='opacity' from='0' to='1' dur='1s'/></g>",
         {"mcA(alpha0.5)"}},
        {"a used thing that is hidden starts hidden, and a used text keeps its place",
         "",
         "<use data-name='mcA' href='#dark'/><use data-name='mcB' href='#words' x='2'/>",
         {"mcA(hidden) mcB(2,0)"}},
        {"defs and notes draw nothing",
         "",
         "<title>T</title><defs>BOX</defs><rect width='0' height='5'/><path d='M0 0H9' fill='none'/>",
         {""}},
    };
    for (const Case &each : cases) {
        SCOPED_TRACE(each.what);
        std::string inside = each.inside;
        for (size_t at; (at = inside.find("BOX")) != inside.npos;)
            inside.replace(at, 3, box);
        ASSERT_EQ(LoadClip(each.attributes, inside,
                           "<g id='dark' display='none'/><text id='words' x='5'>Fin</text><g id='leg'>" + box +
                               "</g><g id='pose'>" + box + "<use data-name='mcHead' href='#leg' x='1' y='-9'/>" + box + "</g>"),
                  "");
        const Drawing *drawing = Drawings::Find("mcTest");
        ASSERT_TRUE(drawing);
        ASSERT_EQ(drawing->frameCount, int(each.frames.size()));
        for (int frame = 1; frame <= drawing->frameCount; frame++)
            EXPECT_EQ(Shown(*drawing, frame), each.frames[frame - 1]) << "frame " << frame;
    }
}

TEST(Drawings, OneNameAndOneHrefAreOneObject)
{
    ASSERT_EQ(LoadClip("data-frames='6'",
                       "<use data-name='mcA' href='#one' data-at='1-2'/><rect width='5' height='5'/>"
                       "<use data-name='mcA' href='#one' data-at='3' x='4'/><use data-name='mcA' href='#two' data-at='4'/>"
                       "<g data-name='mcA' data-at='5'/><g data-at='6'><use data-name='mcA' href='#one'/></g>",
                       "<g id='one'/><g id='two'/>"),
              "");
    const Drawing &drawing = *Drawings::Find("mcTest");
    auto child = [&](int frame) {
        for (const Drawing::Placed &placed : drawing.OnFrame(frame))
            if (drawing.children[placed.child].name == "mcA")
                return placed.child;
        return -1;
    };
    EXPECT_EQ(child(1), child(3));
    EXPECT_EQ(child(1), child(6));
    EXPECT_NE(child(1), child(4));
    EXPECT_NE(child(1), child(5));
    EXPECT_NE(child(4), child(5));
    EXPECT_EQ(&drawing.OnFrame(1), &drawing.OnFrame(2)) << "frames that look alike share their list";
    EXPECT_EQ(FirstShape(drawing, 1), FirstShape(drawing, 6)) << "and the picture";
}

TEST(Drawings, MeasurePlainDrawing)
{
    struct Case
    {
        const char *inside;
        Rect box, withLines;
    };
    const Case cases[] = {
        {"<rect x='1' y='2' width='10' height='5' rx='2'/>", {1, 2, 11, 7}, {1, 2, 11, 7}},
        {"<circle cx='5' cy='5' r='5' stroke='red' stroke-width='2'/>", {0, 0, 10, 10}, {-1, -1, 11, 11}},
        {"<g stroke='red' transform='scale(2 1)'><ellipse rx='5' ry='3'/></g>", {-10, -3, 10, 3}, {-11, -3.5, 11, 3.5}},
        {"<circle r='10' transform='rotate(45)'/>", {-10, -10, 10, 10}, {-10, -10, 10, 10}},
        {"<g transform='rotate(45)'><rect width='10' height='10'/></g>", {-7.07, 0, 7.07, 14.14}, {-7.07, 0, 7.07, 14.14}},
        {"<path d='M0 0A10 10 0 0 1 20 0'/>", {0, -10, 20, 0}, {0, -10, 20, 0}},
        {"<path d='M0 0a10 10 0 0020 0z'/>", {0, 0, 20, 10}, {0, 0, 20, 10}},
        {"<path d='m5 5 10 0v10h-10zl-5-5'/>", {0, 0, 15, 15}, {0, 0, 15, 15}},
        {"<path d='M0 0Q10 20 20 0T40 0'/>", {0, -10, 40, 10}, {0, -10, 40, 10}},
        {"<path d='M0 0C0 8 10 8 10 0S20-8 20 0'/>", {0, -6, 20, 6}, {0, -6, 20, 6}},
        {"<polygon points='0,0 10,0 5,8'/>", {0, 0, 10, 8}, {0, 0, 10, 8}},
        {"<rect width='9' height='9' fill-opacity='0'/>", {0, 0, 9, 9}, {0, 0, 9, 9}},
        {"<text x='3' y='9' data-box='10 20 30 40'>Hola</text>", {10, 20, 40, 60}, {10, 20, 40, 60}},
    };
    for (const Case &each : cases) {
        SCOPED_TRACE(each.inside);
        ASSERT_EQ(LoadClip("", each.inside), "");
        const Picture *picture = FirstShape(*Drawings::Find("mcTest"));
        ASSERT_TRUE(picture);
        ExpectBox(picture->box, each.box);
        ExpectBox(picture->boxWithLines, each.withLines);
    }
}

TEST(Drawings, PaintAsBrowsersDo)
{
    ASSERT_EQ(LoadClip("",
                       "<g fill='#f80' stroke='navy' stroke-width='3' stroke-linecap='round' fill-rule='evenodd'>"
                       "<use href='#leaf'/><path d='M0 0H9V9z' fill='url(#far)' stroke='none' fill-opacity='.5'/>"
                       "<rect width='20' height='10' fill='url(#near)' clip-path='url(#hole)'/></g>",
                       "<path id='leaf' d='M0 0H9V9z' stroke='rgb(1, 2, 3)'/><clipPath id='hole'><circle r='4'/></clipPath>"
                       "<linearGradient id='stops'><stop offset='20%' stop-color='#123'/><stop offset='1' "
                       "stop-opacity='.5'/></linearGradient>"
                       "<linearGradient id='far' href='#stops' gradientUnits='userSpaceOnUse' x1='1' y1='2' x2='3' y2='4'/>"
                       "<radialGradient id='near' href='#stops' cx='.25' fy='.1'/>"),
              "");
    auto &parts = FirstShape(*Drawings::Find("mcTest"))->parts;
    ASSERT_EQ(parts.size(), 3u);
    auto &leaf = *parts[0].picture->path, &far = *parts[1].picture->path, &near = *parts[2].picture->path;
    EXPECT_EQ(leaf.fill.rgb, 0xff8800u);
    EXPECT_EQ(leaf.line.rgb, 0x010203u);
    EXPECT_EQ(leaf.lineWidth, 3);
    EXPECT_EQ(leaf.cap, Path::Cap::Round);
    EXPECT_TRUE(leaf.evenOdd);

    EXPECT_EQ(far.line.kind, Paint::Kind::None);
    ASSERT_EQ(far.fill.kind, Paint::Kind::Linear);
    EXPECT_EQ(far.fill.gradient->place(far.fill.gradient->to), (Point{3, 4}));
    ASSERT_EQ(far.fill.gradient->stops.size(), 2u);
    EXPECT_EQ(far.fill.gradient->stops[0].offset, .2);
    EXPECT_EQ(far.fill.gradient->stops[0].rgb, 0x112233u);
    EXPECT_EQ(far.fill.gradient->stops[1].opacity, .25);

    ASSERT_EQ(near.fill.kind, Paint::Kind::Radial);
    EXPECT_EQ(near.fill.gradient->place(near.fill.gradient->to), (Point{5, 5})) << "parts of the box it fills";
    EXPECT_EQ(near.fill.gradient->place(near.fill.gradient->from), (Point{5, 1}));
    ASSERT_TRUE(parts[2].clipPath);
    ExpectBox(parts[2].clipPath->box, {-4, -4, 4, 4});
    EXPECT_FALSE(parts[0].clipPath);
}

TEST(Drawings, FadeChangingPlainDrawingAsAWhole)
{
    ASSERT_EQ(LoadClip("", "<g opacity='.5'><rect width='9' height='9'/><rect width='5' height='9' data-at='2'/></g>"), "");
    const Drawing &drawing = *Drawings::Find("mcTest");
    for (int frame : {1, 2}) {
        auto &parts = FirstShape(drawing, frame)->parts;
        ASSERT_EQ(parts.size(), 1u);
        EXPECT_EQ(parts[0].opacity, .5);
    }
}

TEST(Drawings, HoldTexts)
{
    ASSERT_EQ(LoadClip("font-size='20' text-anchor='middle'",
                       "<text data-name='txtPista' data-box='10 5 200 24' font-weight='bold' fill='red'>Una\n   piedra </text>"
                       "<text data-name='mcTitulo' x='7' y='8'>Fin</text><text x='1' y='2'>suelto</text>"),
              "");
    const Drawing &drawing = *Drawings::Find("mcTest");
    EXPECT_EQ(Shown(drawing, 1), "txtPista(10,5) mcTitulo(7,8) #");
    const Drawing::Child &field = drawing.children[0];
    ASSERT_EQ(field.kind, Drawing::Kind::Text);
    EXPECT_EQ(field.words->text, "Una piedra");
    EXPECT_EQ(field.words->box, (Rect{0, 0, 200, 24}));
    EXPECT_EQ(field.words->size, 20);
    EXPECT_EQ(field.words->anchor, Words::Anchor::Middle);
    EXPECT_TRUE(field.words->bold);
    EXPECT_EQ(field.words->fill.rgb, 0xff0000u);

    const Drawing &title = *drawing.children[1].drawing;
    EXPECT_EQ(title.frameCount, 7);
    EXPECT_EQ(title.LabelFrame("Spanish"), 1);
    EXPECT_EQ(title.LabelFrame("Ruso"), 7);
    EXPECT_EQ(FirstShape(title, 7)->words->text, "Fin");
    EXPECT_TRUE(FirstShape(drawing)->hasWords);
}

TEST(Drawings, NamedClipsCarryTheirClipPath)
{
    ASSERT_EQ(LoadClip("",
                       "<use data-name='mcA' href='#leg' x='10' clip-path='url(#hole)'/>"
                       "<g data-name='mcB' clip-path='url(#hole)'><g data-name='mcC'/></g>",
                       "<g id='leg'/><clipPath id='hole'><rect width='4' height='4'/></clipPath>"),
              "");
    const Drawing &drawing = *Drawings::Find("mcTest");
    ExpectBox(drawing.children[0].clipPath->box, {-10, 0, -6, 4}); // in its own coordinates
    ExpectBox(drawing.children[1].clipPath->box, {0, 0, 4, 4});
}

TEST(Drawings, AreFoundByClass)
{
    ASSERT_EQ(
        LoadFiles(
            {{"characters/mcTamsel.svg",
              "<g id='mcTamsel' data-class='movTamsel_297' data-labels='Walk:2; Fin@:3'><rect width='5' height='5'/></g>"},
             {"rooms/mcCuarto.svg", "<defs><g data-class='mcHumo'/></defs><g id='mcCuarto'><rect width='800' height='500'/>"
                                    "<use data-name='mcTamsel' href='../characters/mcTamsel.svg#mcTamsel'/>"
                                    "<g data-name='mcPiedra' transform='translate(9 9)'><g data-name='mcGraph'/></g></g>"},
             {"screens/root.svg", "<g id='root' data-frames='36' data-labels='BeginGame:7' data-scenes='Scene 1:1; Scene 2:36'>"
                                  "<use data-name='mcCuarto' href='../rooms/mcCuarto.svg#mcCuarto' data-at='7'/></g>"}}),
        "");
    const Drawing *heroine = Drawings::Find("movTamsel_297");
    ASSERT_TRUE(heroine);
    EXPECT_EQ(heroine->LabelFrame("Fin@"), 3);
    EXPECT_EQ(heroine->LabelFrame("Nada"), 0);
    EXPECT_FALSE(Drawings::Find("mcTamsel"));
    EXPECT_TRUE(Drawings::Find("mcHumo"));
    EXPECT_FALSE(Drawings::Find("mcGraph"));
    ASSERT_TRUE(Drawings::Find("mcPiedra"));
    EXPECT_EQ(Drawings::Find("mcPiedra")->file, "rooms/mcCuarto.svg");

    const Drawing &root = Drawings::Root();
    EXPECT_EQ(root.frameCount, 36);
    EXPECT_EQ(root.scenes[1].name, "Scene 2");
    EXPECT_EQ(Shown(root, 6), "");
    EXPECT_EQ(Shown(root, 7), "mcCuarto");
    const Drawing &room = *root.children[0].drawing;
    EXPECT_EQ(Shown(room, 1), "# mcTamsel mcPiedra(9,9)");
    EXPECT_EQ(room.children[0].drawing, heroine) << "one drawing for all";
    for (size_t i = 0; i < Drawings::All().size(); i++)
        EXPECT_EQ(Drawings::All()[i]->number, int(i));
}

TEST(Drawings, NameFileAndElementOfEveryMistake)
{
    struct Case
    {
        const char *inside, *mistake;
    };
    const Case cases[] = {
        {"<clipPath/>", "clipPath: is empty"},
        {"<marker/>", "mcTest.svg:2: unknown element marker"},
        {"<g data-nmae='mcA'/>", "mcTest.svg:2: g: has no attribute data-nmae"},
        {"<g data-name='mcA' style='fill:red'/>", "mcTest.svg:2: g \"mcA\": has no attribute style"},
        {"<rect data-labels='A:1'/>", "rect: has no attribute data-labels"},
        {"<circle r='1,5x'/>", "circle: r=\"1,5x\" makes no sense"},
        {"<path id='p' d='M0 0L5'/>", "path \"p\": d=\"M0 0L5\" is a broken path"},
        {"<path d='L5 5'/>", "broken path"},
        {"<rect fill='rde'/>", "fill=\"rde\" makes no sense"},
        {"<g transform='turn(5)'/>", "transform=\"turn(5)\" makes no sense"},
        {"<g data-at='5-2'/>", "data-at=\"5-2\" makes no sense"},
        {"<g data-name='mcA' data-labels='Uno'/>", "data-labels=\"Uno\" makes no sense"},
        {"<g data-name='mcA' data-frames='3' data-labels='Fin:4'/>", "g \"mcA\": \"Fin\" lies on frame 4, beyond the end"},
        {"<g data-name='mcA' data-labels='Cae:3-2'/>", "data-labels=\"Cae:3-2\" makes no sense"},
        {"<g data-name='mcA' data-labels='Cae:2-5; Fin:5'/>", "g \"mcA\": \"Cae\" ends on frame 5, beyond its last frame 4"},
        {"<g data-name='mcA' data-frames='2000000000'/>", "g \"mcA\": 2000000000 frames are too many"},
        {"<g data-name='mcA'><g data-at='1-2147483647'/></g>", "2147483647 frames are too many"},
        {"<g data-name='mcA' data-frames='3'><g data-at='2-5'/></g>", "stands on frame 5 of a clip that ends at 3"},
        {"<g data-labels='Uno:1'/>", "no clip without a name"},
        {"<g data-name='mcA' data-at='2-4'/><use data-name='mcA' href='#other' data-at='4-5'/>",
         "use \"mcA\": another of that name stands on frame 4"},
        {"<g data-name='mcA'/><g data-name='mcA'/><g data-at='3'/>", "another of that name stands on frame 1"},
        {"<use href='#nobody'/>", "use: there is no \"nobody\""},
        {"<use href='#hole'/>", "\"hole\" is of another kind"},
        {"<use href='no.svg#other'/>", "there is no \"no.svg#other\""},
        {"<use href='#mcTest'/>", "uses itself"},
        {"<g id='a'><use href='#b'/></g><g id='b'><use data-name='mcA' href='#a'/></g>", "uses itself"},
        {"<rect fill='url(#other)'/>", "there is no fitting \"other\""},
        {"<rect clip-path='url(#nobody)'/>", "there is no fitting \"nobody\""},
        {"<g data-name='mcA' transform='skewX(20)'/>", "g \"mcA\": is skewed"},
        {"<g transform='scale(2 1)'><g data-name='mcA' transform='rotate(30)'/></g>", "g \"mcA\": is skewed"},
        {"<g clip-path='url(#hole)'><g data-name='mcA'/></g>", "a clip path lies on plain drawing or on a named clip"},
        {"<g data-name='txtA'/>", "names that begin with txt"},
        {"<text data-box='1 2 3'>A</text>", "data-box holds left, top, width and height"},
        {"<text>A<tspan>B</tspan></text>", "unknown element tspan"},
        {"<g><animate attributeName='fill' from='red' to='blue' dur='1s'/></g>", "only the transform and the opacity"},
        {"<g><animate attributeName='opacity' from='0' to='1' dur='soon'/></g>", "dur=\"soon\" makes no sense"},
        {"<g id='other'/>", "another element has the same id"},
        {"<g>", "mcTest.svg:3: Start-end tags mismatch"},
    };
    for (const Case &each : cases) {
        SCOPED_TRACE(each.inside);
        std::string mistakes =
            LoadClip("", std::string("\n") + each.inside + "\n", "<g id='other'/><clipPath id='hole'><circle r='4'/></clipPath>");
        EXPECT_NE(mistakes.find(each.mistake), mistakes.npos) << mistakes;
        EXPECT_EQ(mistakes.find('\n'), mistakes.npos) << "one line for one mistake: " << mistakes;
    }
    std::string mistakes = LoadFiles({{"rooms/mcA.svg", "<g id='mcA'><g data-name='mcB'/><rect width='5' height='5'/></g>"}});
    EXPECT_EQ(mistakes, "rooms/mcA.svg:1: rect: only the backdrop lies directly in a room without a name");
    EXPECT_NE(Drawings::Load("/no/such/folder").find("/no/such/folder"), std::string::npos);
}
