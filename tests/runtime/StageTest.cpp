/*
 * These tests cover what the stage does around one frame and around input: the order in which
 * events go out, when a picture may be shown, and what survives a handler that throws. They build
 * a TestStage, hang handlers on its clips and drive Stage through its static functions. The
 * handlers capture nothing, so they leave their results in static variables or in heard.
 */
#include "TestStage.h"
#include "runtime/Clock.h"

namespace {
std::string heard;

void Hear(Event &event)
{
    // One digit for the type, so "root10 " is the clip named root1 with type 0.
    heard += event.target->Name() + char('0' + int(event.type)) + ' ';
}
}

TEST(Stage, SendsFrameEventsAfterTheAdvanceToAllPlacedClipsThatListen)
{
    TestStage stage("", R"(<g data-name="mcMain" data-frames="2" display="none"/><g data-name="mcGone"/>)", "",
                    {{"mcMain:2", [](Clip &) { heard += "script "; }}});
    // Taken while the clip is still placed, as At throws for one that has left.
    Clip &gone = At("mcGone");
    for (Clip *clip : {&At("mcMain"), &gone, &Stage::Root()})
        for (EventType type : {EventType::ExitFrame, EventType::EnterFrame}) {
            clip->Listen(type, Hear);
            clip->Listen(type, Hear); // called once all the same
        }
    Stage::Root().RemoveChild(&gone);
    Stage::Root().GoToAndStop(1); // sends none
    Stage::AdvanceFrame();
    // The script of frame 2 comes first, then one type goes to both clips before the other type.
    // mcMain hears them although it is not displayed.
    EXPECT_EQ(heard, "script mcMain0 root10 mcMain1 root11 ");
}

// Whatever asks for a picture meanwhile, such as the pointer.
TEST(Stage, AFrameThatIsOnlyHalfToldIsNotShown)
{
    TestStage stage("", "");
    static bool changesRoom = true;
    Stage::Root().Listen(EventType::EnterFrame, [](Event &) {
        if (changesRoom)
            Stage::KeepPicture();
    });
    Stage::AdvanceFrame();
    EXPECT_FALSE(Stage::TakeRedrawRequest());
    // Asking outright does not lift the hold. It ends with an advance in which no handler keeps
    // the picture.
    Stage::AskForRedraw();
    EXPECT_FALSE(Stage::TakeRedrawRequest());
    changesRoom = false;
    Stage::AdvanceFrame();
    EXPECT_TRUE(Stage::TakeRedrawRequest());
}

TEST(Stage, HandlersMayComeAndGoWhileTheirEventIsSent)
{
    TestStage stage("", "");
    static int calls;
    static Clip::Handler last = [](Event &) { calls += 100; };
    static Clip::Handler second = [](Event &) { calls += 10; };
    // Being static, the three can be named here without a capture. The first send calls only this
    // one: second is removed before its turn, and last was added too late. The second send adds
    // 100 and gives 101.
    static Clip::Handler first = [](Event &event) {
        ++calls;
        event.target->Unlisten(event.type, first);
        event.target->Unlisten(event.type, second);
        event.target->Listen(event.type, last);
    };
    Clip &root = Stage::Root();
    root.Listen(EventType::Release, first);
    root.Listen(EventType::Release, second);
    Stage::Release({});
    EXPECT_EQ(calls, 1);
    Stage::Release({});
    EXPECT_EQ(calls, 101);
    EXPECT_TRUE(root.Listens(EventType::Release));
    EXPECT_FALSE(root.Listens(EventType::Press));
    root.Unlisten(EventType::Release, last);
    EXPECT_FALSE(root.Listens(EventType::Release));
}

TEST(Stage, NothingThrownLeavesAHandlerOrAFrameScript)
{
    TestStage stage("data-frames=\"2\"", "", "", {{"root:2", [](Clip &) { throw std::runtime_error("lost"); }}});
    static bool after = false;
    Stage::Root().Listen(EventType::EnterFrame, [](Event &) { throw std::runtime_error("lost"); });
    Stage::Root().Listen(EventType::EnterFrame, [](Event &) { after = true; });
    // Root arrives on frame 2, so its script throws, then the first handler; the second handler
    // must still be reached.
    Stage::AdvanceFrame();
    EXPECT_TRUE(after);

    Clock::CountFrames(0);
    after = false;
    // Both fall due within the 40 below, the throwing one first.
    Timer wrong(10, [] { throw std::runtime_error("lost"); }), right(20, [] { after = true; });
    wrong.Start();
    right.Start();
    Clock::Advance(40);
    EXPECT_TRUE(after);
}

TEST(Stage, InputArrivesWithThePointerAndKeysCanBePrevented)
{
    TestStage stage("", "");
    static Point seen;
    Stage::Root().Listen(EventType::Press, [](Event &) { seen = Stage::Pointer(); });
    Stage::Press({30, 40});
    EXPECT_EQ(seen, (Point{30, 40}));
    Stage::Top().Listen(EventType::KeyDown, [](Event &event) { event.prevented = event.keyCode == 27; });
    EXPECT_FALSE(Stage::Key(EventType::KeyDown, 27));
    EXPECT_TRUE(Stage::Key(EventType::KeyDown, 13));
}

TEST(Stage, TakesFrameRatesFrom1To350)
{
    // NaN fails every comparison, so a check for "too small or too large" alone would let it
    // through.
    for (double wrong : {0., -5., 351., std::numeric_limits<double>::quiet_NaN()}) {
        Stage::SetFrameRate(wrong);
        EXPECT_EQ(Stage::FrameRate(), 25);
    }
    Stage::SetFrameRate(1);
    EXPECT_EQ(Stage::FrameRate(), 1);
}
