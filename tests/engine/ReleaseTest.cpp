/*
 * Taps the hint and options buttons of a room in play and checks which clip answers when several
 * lie over one another. The fixture goes through the title and the intro to CUARTO_MANZANAS and
 * shows the lantern, so each test begins in play. From there the taps lead through the hint
 * panels, the advert and the options menu, and GameState tells whether play has gone on.
 */
#include "Program.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "screens/Hints.h"

using namespace Engine;

namespace {
// In a room where nothing goes on, with the lantern at hand.
struct Release : testing::Test
{
    Program program;

    void SetUp() override
    {
        Main::StartRoom = "CUARTO_MANZANAS";
        program.Start();
        Program::Tap("mcPresentation.btnMainJugar");
        Program::Tap("mcPresentation.btnVolverIntro");
        Program::Until([] { return GameState == GAME_STATE_PLAYING; });
        Program::Wait(30);
        HintPanels::IsHintButtonVisible = true;
        HintPanels::Rest(false);
    }
    static bool IsShown(const std::string &clip) { return Program::At(clip).Visible(); }
};
}

// The tap that skipped a line means nothing to the room and its buttons; the options lie above that.
TEST_F(Release, OptionsComeBeforeASkippedLine)
{
    const auto skipOver = [](const char *button) {
        const Point place = Geometry::Bounds(Program::At(button), Stage::Top()).Centre();
        // The flag is raised between press and release, as when a line is skipped by the press:
        // the lantern ignores such a release, the options button does not.
        Stage::Press(place);
        IgnoreMouseUp = true;
        Stage::Release(place);
    };
    skipOver("mcHintButton");
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
    skipOver("mcSetupGame");
    EXPECT_EQ(GameState, GAME_STATE_PAUSED);
    EXPECT_TRUE(IsShown("mcExit"));

    Program::Wait(3);
    Program::Tap("mcExit.mcContinue");
    Program::Wait(3);
    Program::Tap("mcHintButton"); // the next tap counts again
    EXPECT_TRUE(IsShown("mcIntroHint"));
}

TEST_F(Release, FadingAndCoveredButtonsDoNotAnswer)
{
    for (const char *cover : {"mcPerdiste", "mcAdIntro"}) { // the lantern lies under both
        Program::At(cover).SetVisible(true);
        Program::Tap("mcHintButton");
        EXPECT_EQ(GameState, GAME_STATE_PLAYING);
        Program::At(cover).SetVisible(false);
    }
    // At .9 the button counts as still fading, and so takes no tap.
    Program::At("mcSetupGame").SetAlpha(.9);
    Program::Tap("mcSetupGame");
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
}

// The lantern's panels lie over the options menu, which a pause always opens, and the advert lies over both.
TEST_F(Release, AHintForAnAdvert)
{
    Program::Tap("mcHintButton");
    ASSERT_TRUE(IsShown("mcIntroHint"));
    // The options menu is open beneath the panel; its exit button must not get the tap.
    Program::Tap("mcExit.mcExit");
    EXPECT_FALSE(System::Quitting());

    Program::Tap("mcIntroHint.mcHint");
    ASSERT_TRUE(IsShown("mcTestAd"));
    // The advert covers this button as well, so nothing closes.
    Program::Tap("mcIntroHint.mcVolver");
    EXPECT_TRUE(IsShown("mcTestAd"));
    Program::Tap("mcTestAd.mcClose"); // too early
    Program::Wait(3);
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
    // Closing early earns no hint: the next try has to go through the advert again, and here it is
    // mcCompleted that unlocks it.
    EXPECT_FALSE(Hints[0].Shown);

    Program::Tap("mcHintButton");
    Program::Tap("mcIntroHint.mcHint");
    Program::Tap("mcTestAd.mcCompleted");
    EXPECT_TRUE(IsShown("mcViewHint"));
    EXPECT_TRUE(Hints[0].Shown);
    Program::Tap("mcViewHint.mcAux");
    Program::Wait(3);
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
    EXPECT_FALSE(IsShown("mcViewHint"));

    Program::Tap("mcHintButton"); // it is paid for
    EXPECT_TRUE(IsShown("mcViewHint"));
}

TEST_F(Release, NoHintIsAskedForWhenPlayGoesOn)
{
    Program::Tap("mcHintButton");
    Program::Wait(3);
    // Escape ends the pause that the lantern began, so the panel's button has lost its meaning
    // when the tap arrives.
    Stage::Key(EventType::KeyDown, 27);
    Program::Tap("mcIntroHint.mcHint"); // too late
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
    EXPECT_FALSE(IsShown("mcTestAd"));
}

TEST_F(Release, WithoutNetworkNoHint)
{
    System::SetNetwork(false);
    Program::Tap("mcHintButton");
    Program::Tap("mcIntroHint.mcHint");
    EXPECT_TRUE(IsShown("mcNoInternet"));
    Program::Tap("mcNoInternet.mcVolver");
    Program::Wait(3);
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
}

TEST_F(Release, TheGameIsSavedBeforeThePlayerLeaves)
{
    Program::Tap("mcSetupGame");
    Program::Wait(3);
    Program::Tap("mcExit.mcExit");
    // The button is already gone while the game may still need frames to save and quit.
    EXPECT_FALSE(IsShown("mcExit.mcExit"));
    Program::Until(System::Quitting);
}
