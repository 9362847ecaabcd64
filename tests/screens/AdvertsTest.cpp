/*
 * Runs advert breaks as the last step of a story and watches which clips are visible and whether
 * the story still runs. Begin starts such a story and hands back the task that holds it; the tests
 * then let frames pass, tap, pause or cut the story off. BreakOnADevice does the same with a
 * simulated advert service whose loading and showing can be held back, so that a save or the
 * player's leaving falls into the middle of a break.
 */
#include "screens/Adverts.h"
#include "OnStage.h"
#include "Tell.h"
#include "engine/Pause.h"
#include "model/Flags.h"
#include "save/SaveState.h"
#include "shell/AdsManager.h"
#include "shell/SimulatedAds.h"

using namespace Engine;

namespace {
struct Break : OnStage
{
    static bool IsShown(const char *clip) { return Program::At(clip).Visible(); }

    // A story that ends with an advert.
    static const Task &Begin()
    {
        // Counts on across calls, so that a second Begin in one test adds a story with a name of
        // its own.
        static int number = 0;
        Friend &flow = Tell(*curScene->MouseItem, "CUENTO" + std::to_string(++number), {AdvertBreak()});
        StartFlow(&flow);
        return *flow.GetTask("MUESTRA_ANUNCIO");
    }
};
}

TEST_F(Break, HoldsTheStoryUntilTheAdvertIsClosed)
{
    const Task &show = Begin();
    Program::Wait(5);
    EXPECT_TRUE(IsShown("mcAdIntro"));
    EXPECT_FALSE(IsShown("mcTestAd") || IsShown("mcSetupGame"));
    // 5 + 36 = 41 frames after the start the advert itself has to be up.
    Program::Wait(36); // the player can read that it comes
    ASSERT_TRUE(IsShown("mcTestAd"));
    EXPECT_FALSE(IsShown("mcTestAd.mcCompleted"));
    Program::Wait(500);
    EXPECT_EQ(show.State, Task::Running);
    Program::Tap("mcTestAd.mcClose");
    EXPECT_EQ(show.State, Task::Finished);
    EXPECT_FALSE(curFlowFriend || IsShown("mcAdIntro") || IsShown("mcTestAd"));
    EXPECT_TRUE(IsShown("mcSetupGame"));

    // 725 frames after the advert was closed a new break is skipped and its story simply ends; 35
    // frames later one is shown again.
    Program::Wait(29 * 25); // the next one comes too soon ...
    Begin();
    Program::Wait(10);
    EXPECT_FALSE(curFlowFriend || IsShown("mcAdIntro"));
    Program::Wait(25);
    Begin();
    Program::Wait(10);
    EXPECT_TRUE(IsShown("mcAdIntro")); // ... and this one does not
}

TEST_F(Break, BeginsAnewAfterAPause)
{
    Begin();
    Program::Wait(20);
    Stage::Key(EventType::KeyDown, 27);
    Program::Wait(10);
    EXPECT_TRUE(IsShown("mcExit"));
    EXPECT_FALSE(IsShown("mcAdIntro")); // it would lie over the menu
    Program::Wait(10);
    EXPECT_FALSE(IsShown("mcTestAd"));
    Program::Tap("mcExit.mcContinue");
    EXPECT_TRUE(IsShown("mcAdIntro"));
    Program::Wait(42);
    EXPECT_TRUE(IsShown("mcTestAd"));
}

TEST_F(Break, IsOverWithItsStory)
{
    Begin();
    Program::Wait(10);
    StopFlows();
    EXPECT_FALSE(IsShown("mcAdIntro"));
    // Longer than the 41 frames an advert needs to appear, so one still pending would show itself
    // here.
    Program::Wait(50);
    EXPECT_FALSE(IsShown("mcTestAd"));
    EXPECT_TRUE(IsShown("mcSetupGame"));
}

TEST_F(Break, ComesWithoutAWordFromTheSecondBrand)
{
    Main::Quillmoor = true;
    Begin();
    Program::Wait(5);
    EXPECT_TRUE(IsShown("mcTestAd"));
    EXPECT_FALSE(IsShown("mcAdIntro"));
}

TEST_F(Break, NeedsANetwork)
{
    System::SetNetwork(false);
    AddAction("ADS_RETURNED"); // from an earlier one
    Begin();
    Program::Wait(10);
    EXPECT_FALSE(curFlowFriend || IsShown("mcAdIntro"));
}

namespace {
struct BreakOnADevice : Break
{
    static inline SimulatedAds device;

    void SetUp() override
    {
        // The device is shared by the tests of this fixture, so its manners are set anew, and
        // before the base set-up runs with it.
        device.status = AdService::Consent::NotRequired;
        device.load = SimulatedAds::Manner::Never;
        Main::AdvertDevice = &device;
        Break::SetUp();
    }
};
}

TEST_F(BreakOnADevice, GoesOnAfterASaveOfItsOwn)
{
    Begin();
    Program::Wait(10);
    // As nothing loads, the request stays open and holds the story while the save comes in
    // between.
    ASSERT_TRUE(RequestAdTask);
    device.load = SimulatedAds::Manner::Good;
    ForceAutoSaveAd = true;
    Program::Until([] { return IsPausedFor(PauseFor::Save); });
    EXPECT_FALSE(IsShown("mcExit"));
    Program::Until([] { return GameState == GAME_STATE_PLAYING; });
    EXPECT_TRUE(Storage::Exists(program.File("Player1/slot1.txt")));
    Program::Until([] { return ShowAdTask != nullptr; });
    EXPECT_FALSE(ForceAutoSaveAd);
}

// The player has left before it appeared, or it covers the program and does not say so.
TEST_F(BreakOnADevice, GoesOnWhenThePlayerIsBack)
{
    device.load = SimulatedAds::Manner::Good;
    device.show = SimulatedAds::Manner::Never;
    for (int frames : {0, 98}) { // then it is given up while the pause begins
        // Cleared so that the first round's outcome does not decide the second.
        Main::Ads->AdUnavailable = false;
        Begin();
        Program::Until(Adverts::IsOpen);
        Program::Wait(frames);
        Stage::Send(EventType::Deactivate);
        Program::Wait(20);
        EXPECT_FALSE(Adverts::IsOpen());
        EXPECT_EQ(GameState, GAME_STATE_PAUSED);
        Stage::Send(EventType::Activate);
        Program::Wait(5);
        EXPECT_EQ(GameState, GAME_STATE_PLAYING);
    }
}
