/*
 * Taps the tools for developers as a user would and checks what they change: the frame rate, the
 * report on the clipboard, the story they break off and the log. Play has to come before the taps,
 * because it chooses between the version for developers and the one for players and waits until
 * the opening story is over.
 */
#include "screens/Developers.h"
#include "Program.h"
#include "model/FrameRate.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clipboard.h"
#include "shell/Log.h"
#include "shell/Report.h"
#include "tasks/Scheduler.h"

namespace {
struct Tools : testing::Test
{
    Program program;

    void Play(bool forDevelopers)
    {
        // Written on each call because it is global: a value left by an earlier test would
        // otherwise decide which version is played.
        Main::TestVersion = forDevelopers;
        program.Start();
        Program::Play("CUARTO_MANZANAS");
        Program::Until([] { return !Engine::curFlowFriend; });
    }
    static bool IsShown(const std::string &clip) { return Program::At(clip).Visible(); }
};
}

TEST_F(Tools, AreNotForPlayers)
{
    Play(false);
    Program::Tap("mcSetupGame");
    for (const Clip *clip : Stage::Root().Children())
        EXPECT_FALSE(clip->Name().starts_with("btn") && clip->Visible()) << clip->Name();
    EXPECT_FALSE(IsShown("txtLog") || IsShown("mcBugWindow") || IsShown("mcExit.mcBugButton"));
    Program::Tap("btn50FPS");
    EXPECT_EQ(Engine::TestFrameRate, 25);
}

TEST_F(Tools, KeepTheChosenFrameRate)
{
    Play(true);
    Program::Tap("btn150FPS");
    EXPECT_TRUE(IsShown("mcFastTestingBorder150"));
    Program::Tap("mcSetupGame");
    Program::Wait(5);
    // The menu slows the stage to 1 frame a second. Leaving it must bring back the chosen 150, not
    // the usual 25.
    EXPECT_EQ(Stage::FrameRate(), 1);
    Program::Tap("mcExit.mcContinue");
    EXPECT_EQ(Stage::FrameRate(), 150);
}

TEST_F(Tools, CopyAReport)
{
    Play(true);
    Program::Tap("mcSetupGame");
    Program::Wait(5);
    Program::Tap("mcExit.mcBugButton");
    Program::Until([] { return IsShown("mcBugWindow"); }); // the game has been saved
    Program::Tap("btn50FPS");
    EXPECT_EQ(Engine::TestFrameRate, 25); // it lies under the window
    Program::Tap("mcBugWindow.mcCopyGameData");
    const std::string report = Clipboard::Read();
    EXPECT_TRUE(report.starts_with("GAME_DATA_START"));
    // Processing puts the decoded text where the encoded one was, so the report had to be read
    // into a string before this tap.
    Program::Tap("mcBugWindow.mcProcessClipboard");
    EXPECT_EQ(Clipboard::Read(), Engine::DecodeReport(report));
    Program::Tap("mcBugWindow.mcBugCloseButton");
    EXPECT_TRUE(IsShown("mcExit.mcContinue"));
}

TEST_F(Tools, BreakOffOnlyWhatStillRuns)
{
    Main::isLocal = true;
    Play(true);
    Friend &flow = *Engine::curScene->MouseItem->AddFriend("CORTO"); // of which only the end is left
    flow.AddTask("ANOTA", "ACTION", "ADD", "ALGO", "START");
    flow.PrepareTasks();
    Engine::StartFlow(&flow);
    Program::Tap("btnAbortFlow");
    Program::Wait(10);
    // The first round only starts a story: if the abort tapped after CORTO had been kept, it would
    // end the game here. The second round aborts while the story runs, and now the game must be
    // over.
    for (bool breaksOff : {false, true}) {
        Program::Tap(Point{300, 330});
        Program::Wait(3);
        ASSERT_TRUE(Engine::curFlowFriend);
        EXPECT_FALSE(Engine::GameOver);
        if (breaksOff)
            Program::Tap("btnAbortFlow");
        Program::Wait(3);
        EXPECT_EQ(Engine::GameOver, breaksOff);
    }
}

TEST_F(Tools, PageThroughTheLog)
{
    Play(true);
    Program::Tap("btnShowLog");
    for (int line = 0; line < 100; line++)
        Engine::TraceLog("line " + std::to_string(line));
    const auto first = [] { return Program::At("txtLog").TextField()->firstLine; };
    const int last = Program::At("txtLog").LastFirstLine();
    EXPECT_GT(last, 50);
    EXPECT_EQ(first(), last);
    Program::Tap("mcScrollUpLog");
    // One tap moves by a page, more than 10 lines. The way back stops exactly at the last page.
    EXPECT_LT(first(), last - 10);
    Program::Tap("mcScrollDownLog");
    EXPECT_EQ(first(), last);
    Program::Tap("btnShowLog");
    EXPECT_FALSE(IsShown("txtLog"));
}
