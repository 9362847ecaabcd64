/*
 * These tests cover how clips move through their frames: who is placed, in which order frame
 * scripts run, and what a clip keeps when it leaves and returns. Most rules are rows of one table.
 * For each row KeepsItsRules builds a TestStage, runs the act if there is one, and compares the
 * recorded arrivals and the tree told by Tell. An arrival is recorded before its script runs, so
 * go-tos made by scripts appear in the order they happen. Rules about object identity, or about
 * state that Tell does not show, have their own tests.
 */
#include "TestStage.h"

namespace {
void Frames(int count)
{
    while (count-- > 0)
        Stage::AdvanceFrame();
}

// One rule with the stage it needs, what is done to it and what must come out. The stage gets a
// copy of the scripts, so no row can disturb another.
struct Case
{
    const char *rule;
    std::string attributes, inside;
    TestStage::Scripts scripts;
    std::function<void()> act;
    const char *arrivals; // of the act alone; with no act, of the start
    const char *after;
};

// The labels are chosen to mislead: "7" is a label on frame 3 and no frame number, and "@two" has
// the sign in its name, so "two" alone finds nothing.
const std::string three = R"(data-frames="3" data-labels="one:1; @two:2; 7:3")";
// Holds root on frame 1, so that an act starts from rest. It runs again on each later arrival
// there.
const TestStage::Scripts rests = {{"root:1", [](Clip &clip) { clip.Stop(); }}};
const auto stay = [](Clip &clip) { clip.Stop(); };

// Objects at this level are built from top to bottom, so the three above must stay above the table
// that copies them. In the first row mcIn finds mcB, which is drawn after it, because no script
// runs until all are placed.
const Case cases[] = {
    {"all are placed first, then scripts run: children before parents, lowest first",
     "",
     R"(<g data-name="mcA"><g data-name="mcIn"/></g><g data-name="mcB"/>)",
     {{"mcIn:1", [](Clip &clip) { clip.Set("found", &At("mcB")); }}},
     {},
     "mcIn:1 mcA:1 mcB:1 root:1",
     "root@1(mcA@1(mcIn@1) mcB@1)"},
    {"a go-to by label arrives inside the call", three, "", rests,
     [] {
         EXPECT_TRUE(At("").GoToAndStop("@two"));
         EXPECT_EQ(TestStage::arrivals, "root:2");
     },
     "root:2", "root@2"},
    {"a text is a label first, then a frame number", three, "", rests, [] { EXPECT_TRUE(At("").GoToAndPlay("7")); }, "root:3",
     "root@3*"},
    {"a text without label is a frame number", three, "", rests, [] { EXPECT_TRUE(At("").GoToAndStop("2")); }, "root:2",
     "root@2"},
    {"a missing label, half a frame, 0 and less change nothing", three, "", rests,
     [] {
         // "two" lacks the sign of its label, and the others are neither labels nor whole frame
         // numbers from 1 up. As these are calls to play, the missing star in "root@1" also shows
         // that a refused go-to does not set root playing.
         for (const char *text : {"two", "", "1.5", "0", "-2", "NaN"})
             EXPECT_FALSE(At("").GoToAndPlay(text)) << text;
         EXPECT_FALSE(At("").GoToAndPlay(0));
     },
     "", "root@1"},
    {"a number beyond the end goes to the last frame", three, "", rests, [] { EXPECT_TRUE(At("").GoToAndStop("1e300")); },
     "root:3", "root@3"},
    {"a go-to to the frame on which it stands only sets the playing state", three, "", rests, [] { At("").GoToAndPlay(1); }, "",
     "root@1*"},
    {"one that rests on frame 1 stops there when it is sent to play from it", three, "", rests,
     [] {
         // Root must leave frame 1 first, since a go-to to the frame it stands on is no arrival
         // and runs no script. The second call sets it playing before the script runs, so the
         // script's Stop has the last word.
         At("").GoToAndStop(2);
         At("").GoToAndPlay("one");
     },
     "root:2 root:1", "root@1"},
    {"a script finds playing state, frame and children of its own arrival",
     three,
     R"(<g data-name="mcA" data-at="3"/>)",
     {{"root:1", stay},
      {"root:3",
       [](Clip &clip) {
           // By now the go-to has set the playing state and placed mcA, whose own script has run.
           // Stopping here still counts, so Tell shows no star.
           EXPECT_TRUE(clip.Playing());
           EXPECT_TRUE(clip.Child("mcA"));
           clip.Stop();
       }}},
     [] { At("").GoToAndPlay(3); },
     "mcA:1 root:3",
     "root@3(mcA@1)"},
    {"nested go-tos: the last one holds",
     three,
     "",
     {{"root:1", stay}, {"root:2", [](Clip &clip) { clip.GoToAndStop(3); }}},
     [] { At("").GoToAndPlay(2); },
     "root:2 root:3",
     "root@3"},
    {"a first script may send its parent away; every arrival has its script",
     three,
     R"(<g data-name="mcA" data-at="2"/><g data-name="mcB" data-at="2"/>)",
     {{"root:1", stay}, {"mcA:1", [](Clip &clip) { clip.Parent()->GoToAndStop(3); }}},
     [] { At("").GoToAndPlay(2); },
     "mcA:1 root:2 root:3",
     "root@3"},
    {"a first script may send a neighbour that has not begun",
     "",
     R"(<g data-name="mcA"/><g data-name="mcB" data-frames="3"/>)",
     {{"mcA:1", [](Clip &) { At("mcB").GoToAndPlay(2); }}, {"mcB:1", stay}},
     {},
     "mcA:1 mcB:1 mcB:2 root:1",
     "root@1(mcA@1 mcB@2*)"},

    {"a playing clip moves one frame and wraps, which is an arrival",
     three,
     "",
     {},
     [] { Frames(4); },
     "root:2 root:3 root:1 root:2",
     "root@2*"},
    {"a clip of one frame never arrives again", "", "", {}, [] { Frames(2); }, "", "root@1"},
    {"a stop in a script holds the clip on that frame", three, "", {{"root:2", stay}}, [] { Frames(3); }, "root:2", "root@2"},
    {"stopping a parent does not stop its children, hiding neither", three, R"(<g data-name="mcA" data-frames="5"/>)", rests,
     [] {
         // Neither being hidden nor the stopped parent holds mcA: two advances take it from frame
         // 1 to 3.
         At("").SetVisible(false);
         At("mcA").SetVisible(false);
         Frames(2);
     },
     "mcA:2 mcA:3", "root@1(mcA@3*)"},
    {"parents advance before children, lower before higher",
     three,
     R"(<g data-name="mcA" data-frames="2"><g data-name="mcIn" data-frames="2"/></g><g data-name="mcB" data-frames="2"/>)",
     {},
     [] { Frames(1); },
     "root:2 mcA:2 mcIn:2 mcB:2",
     "root@2*(mcA@2*(mcIn@2*) mcB@2*)"},
    {"what is made or sent during the advance does not advance again in it",
     three,
     R"(<g data-name="mcA" data-frames="9"/><g data-name="mcB" data-frames="9" data-at="2"/><g data-name="mcC" data-frames="9"/>)",
     {{"mcA:2", [](Clip &) { At("mcC").GoToAndPlay(5); }}},
     [] { Frames(1); },
     "mcB:1 root:2 mcA:2 mcC:5",
     "root@2*(mcA@2* mcB@1* mcC@5*)"},
    {"what leaves during the advance does not move",
     three,
     R"(<g data-name="mcA" data-at="1" data-frames="2"><g data-name="mcIn" data-frames="2"/></g>)",
     {},
     [] { Frames(1); },
     "root:2",
     "root@2*"},

    {"after a frame change the drawn order holds, what code has added lies on top", three,
     R"(<g data-name="mcA"/><g data-name="mcB"/><g data-name="mcC" data-at="2"/>)", rests,
     [] {
         // This clip belongs to no drawing. Index 0 puts it below the drawn ones.
         Clip *added = Clip::MakeEmpty();
         added->SetName("added");
         At("").AddChild(added, 0);
         At("").SwapChildren(&At("mcA"), &At("mcB"));
         EXPECT_EQ(TestStage::Tell(), "root@1(added@1 mcB@1 mcA@1)");
         // The frame change undoes the swap, and the added clip moves from the bottom to the top.
         At("").GoToAndStop(2);
         EXPECT_EQ(TestStage::Tell(), "root@2(mcA@1 mcB@1 mcC@1 added@1)");
         At("").SwapChildren(&At("mcA"), &At("mcB"));
         At("").GoToAndStop(3);
     },
     "mcC:1 root:2 root:3", "root@3(mcA@1 mcB@1 added@1)"},
    {"a drawn child that code takes away comes back with the next frame that brings it", three,
     R"(<g data-name="mcA" data-at="1-2"/>)", rests,
     [] {
         At("").RemoveChild(&At("mcA"));
         // Frame 2 only continues mcA from frame 1 and does not bring it back. Frame 3 is without
         // it, so going to frame 1 afterwards brings it anew.
         At("").GoToAndStop(2);
         EXPECT_EQ(TestStage::Tell(), "root@2");
         At("").GoToAndStop(3);
         At("").GoToAndStop(1);
     },
     "root:2 root:3 mcA:1 root:1", "root@1(mcA@1)"},
    {"two of one name on different frames are two objects", three,
     R"(<g data-name="mcA" data-at="1" data-class="One"/><g data-name="mcA" data-at="2"/>)", rests,
     [] {
         // Kept as a pointer, since At will find the other mcA from frame 2 on. Arrivals are
         // recorded by class, so the first would appear as "One:1" and the expected "mcA:1" must
         // be the second.
         Clip *first = &At("mcA");
         At("").GoToAndStop(2);
         EXPECT_NE(first, &At("mcA"));
         EXPECT_FALSE(first->Parent());
         EXPECT_TRUE(first->GoToAndStop(1)); // does no harm
     },
     "mcA:1 root:2", "root@2(mcA@1)"},
};
}

TEST(Timeline, KeepsItsRules)
{
    for (const Case &each : cases) {
        SCOPED_TRACE(each.rule);
        TestStage stage(each.attributes, each.inside, "", each.scripts);
        // A row without an act is about the start itself, so its arrivals must not be cleared.
        if (each.act) {
            stage.arrivals.clear();
            each.act();
        }
        EXPECT_EQ(stage.arrivals, each.arrivals);
        EXPECT_EQ(stage.Tell(), each.after);
    }
}

TEST(Timeline, ReturningChildIsTheSameObjectAndStartsAfresh)
{
    // The drawing contains a bracket followed by a quote, in translate(5 6), which would end a raw
    // string without the dash. mcA stands on frames 1 and 3, so frame 2 sends it away.
    TestStage stage(R"(data-frames="3")",
                    R"-(<g data-name="mcA" data-at="1 3" data-frames="4" transform="translate(5 6)" opacity=".5">
        <g data-name="mcIn" data-frames="2"/></g>)-",
                    "", {{"root:1", stay}});
    Clip *clip = &At("mcA"), *inner = &At("mcA.mcIn");
    // Changes everything that is checked later, from values and placement to an extra child and
    // the frames of both clips, so that anything left over would show.
    clip->Set("Task", 3);
    clip->SetX(100);
    clip->SetAlpha(1);
    clip->SetVisible(false);
    clip->AddChild(Clip::MakeEmpty());
    clip->GoToAndStop(3);
    inner->GoToAndStop(2);
    At("").GoToAndStop(2);
    EXPECT_FALSE(clip->Parent());
    EXPECT_FALSE(At("").Child("mcA"));

    stage.arrivals.clear();
    At("").GoToAndStop(3);
    // The same two objects return, reset to the drawing: on frame 1 and playing, without the added
    // child, with x at 5 and not 100. Their first scripts run again, the child's before the
    // parent's.
    EXPECT_EQ(&At("mcA"), clip);
    EXPECT_EQ(&At("mcA.mcIn"), inner);
    EXPECT_EQ(stage.arrivals, "mcIn:1 mcA:1 root:3");
    EXPECT_EQ(stage.Tell(), "root@3(mcA@1*(mcIn@1*))");
    EXPECT_TRUE(clip->Get("Task").IsNone());
    EXPECT_TRUE(clip->ValueNames().empty());
    EXPECT_EQ(clip->X(), 5);
    EXPECT_EQ(clip->Alpha(), .5);
    EXPECT_TRUE(clip->Visible());
}

TEST(Timeline, ChildFollowsTheDrawingUntilCodeSetsPlacementAlphaOrVisible)
{
    // Three uses of one drawing under one name, so mcA stays one object while its placement,
    // opacity and display differ from frame to frame.
    TestStage stage("", R"(<use data-name="mcA" href="#a" x="1" data-at="1"/>
        <use data-name="mcA" href="#a" x="2" y="7" opacity=".5" display="none" data-at="2"/>
        <use data-name="mcA" href="#a" x="3" y="8" opacity=".25" data-at="3"/>)",
                    R"(<g id="a"><rect width="9" height="9"/></g>)", {{"root:1", stay}});
    Clip &clip = At("mcA");
    At("").GoToAndStop(2);
    EXPECT_EQ(&clip, &At("mcA"));
    EXPECT_EQ(clip.X(), 2);
    EXPECT_EQ(clip.Alpha(), .5);
    EXPECT_FALSE(clip.Visible());
    // From here on frame 3 may no longer move the clip, not even its y, but still sets its opacity
    // and display.
    clip.SetX(50);
    At("").GoToAndStop(3);
    EXPECT_EQ(clip.X(), 50);
    EXPECT_EQ(clip.Y(), 7); // a placement is set as a whole
    EXPECT_EQ(clip.Alpha(), .25);
    EXPECT_TRUE(clip.Visible());
    // It is visible already, yet setting it takes the matter from the drawing: frame 2 is drawn
    // with display none and cannot hide it any more.
    clip.SetVisible(true);
    clip.SetAlpha(.75);
    At("").GoToAndStop(2);
    EXPECT_EQ(clip.Alpha(), .75);
    EXPECT_TRUE(clip.Visible());
}

TEST(Timeline, RootGoesToLabelsOfTimelineScenes)
{
    // Scene 1 covers frames 1 to 4 and Scene 2 frames 5 and 6, so "Won" belongs to the second. The
    // last argument is run by Stage::Start when root is already placed but no script has run,
    // hence no arrivals and a star although root:1 will stop it.
    TestStage stage(R"(data-frames="6" data-scenes="Scene 1:1; Scene 2:5" data-labels="Play:3; Won:5")", "", "",
                    {{"root:1", stay}}, [] { EXPECT_EQ(TestStage::arrivals + TestStage::Tell(), "root@1*"); });
    Clip &root = Stage::Root();
    EXPECT_EQ(root.TimelineScene(), "Scene 1");
    // The label must lie in the scene that is named. A wrong or unknown scene is refused and
    // leaves root on frame 1.
    EXPECT_FALSE(root.GoToAndStop("Won", "Scene 1"));
    EXPECT_FALSE(root.GoToAndStop("Won", "Scene 3"));
    EXPECT_EQ(root.Frame(), 1);
    EXPECT_TRUE(root.GoToAndStop("Won", "Scene 2"));
    EXPECT_EQ(root.Frame(), 5);
    EXPECT_EQ(root.TimelineScene(), "Scene 2");
}

TEST(Timeline, MadeClipsRunTheirFirstScriptAtOnceAndMoveOnOnlyWhenPlaced)
{
    // The drawing stands among the definitions, so nothing of it is on the stage until it is made
    // by its class.
    TestStage stage("", "", R"(<g id="a" data-class="movA_1" data-frames="3"><g data-name="mcIn"/></g>)");
    stage.arrivals.clear();
    EXPECT_FALSE(Clip::Make("movB"));
    Clip *clip = Clip::Make("movA_1");
    ASSERT_TRUE(clip);
    // Make itself runs the first scripts, the child's first, although the clip has no parent yet.
    EXPECT_EQ(stage.arrivals, "mcIn:1 movA_1:1");
    EXPECT_FALSE(clip->Parent());
    // The advance goes only through what is placed, so the clip waits on frame 1.
    Frames(1);
    EXPECT_EQ(clip->Frame(), 1);
    At("").AddChild(clip);
    Frames(1);
    EXPECT_EQ(clip->Frame(), 2);
    // Leaves the stage at once, but the object can still be asked until the event is over. After
    // the advance below the pointer is not used again.
    Clip::Discard(clip);
    EXPECT_EQ(stage.Tell(), "root@1");
    EXPECT_EQ(clip->Frame(), 2); // still good in this event
    Frames(1);
}

TEST(Timeline, PlainDrawingOutOfSightIsWhereItsFrameSays)
{
    TestStage stage("", R"(<g data-name="mcRoom"><g data-name="mcGrows" data-frames="3"><rect data-at="1" width="10" height="10"/>
        <rect data-at="2" width="20" height="10"/><rect data-at="3" width="30" height="10"/></g></g>)");
    Clip &room = At("mcRoom"), &grows = *room.Child("mcGrows");
    // The widths are those of frames 3, 1, 2 and 3. The advance before the loop has already taken
    // mcGrows to frame 2.
    const double widths[] = {30, 10, 20, 30};
    room.SetVisible(false);
    Stage::AdvanceFrame();
    for (double width : widths) {
        Stage::AdvanceFrame();
        EXPECT_EQ(grows.Width(), width);
    }
    // Sent back while still hidden. Once the room is shown there must be just the rectangle of
    // frame 1, with none left from the frames passed out of sight.
    grows.GoToAndStop(1);
    room.SetVisible(true);
    EXPECT_EQ(grows.ChildCount(), 1);
    EXPECT_EQ(grows.Width(), 10);
}
