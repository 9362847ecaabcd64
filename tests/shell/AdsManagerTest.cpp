#include "shell/AdsManager.h"
#include "Program.h"
#include "engine/Pause.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "rooms/Room.h"
#include "shell/SimulatedAds.h"
#include "tasks/Scheduler.h"

using namespace Engine;
using Manner = SimulatedAds::Manner;

namespace {
// The game on a device.
struct Device : testing::Test
{
    Program program;
    SimulatedAds ads;

    Device()
    {
        Program::Open("es", program.folder.path);
        Main::AdvertDevice = &ads;
    }
    static double SecondsUntil(bool (*holds)())
    {
        const double start = Clock::Now();
        Program::Until(holds);
        return (Clock::Now() - start) / 1000;
    }
    static double SecondsToTitle()
    {
        return SecondsUntil([] { return Stage::Root().Frame() == 5; });
    }
    static bool IsShown(const char *clip) { return Program::At(clip).Visible(); }

    static void Play()
    {
        Program::Play("CUARTO_MANZANAS");
        Program::Until([] { return !curFlowFriend; });
        Program::At("mcHintButton").SetVisible(true);
    }
    static double SecondsInBreak()
    {
        static int number = 0;
        Friend &flow = *curScene->MouseItem->AddFriend("CUENTO" + std::to_string(++number));
        Story{flow} = {AdvertBreak()};
        flow.PrepareTasks();
        StartFlow(&flow);
        return SecondsUntil([] { return !curFlowFriend && GameState == GAME_STATE_PLAYING; });
    }
    // A paused game shows a frame a second.
    static void AskForHint()
    {
        Program::Tap("mcHintButton");
        Program::Tap(Geometry::Bounds(Program::At("mcIntroHint.mcHint"), Stage::Top()).Centre());
    }
    static double SecondsToHint()
    {
        AskForHint();
        return SecondsUntil([] { return IsShown("mcViewHint"); });
    }
    void NeverAnswer() { ads.consent = ads.form = ads.start = ads.load = ads.show = ads.close = Manner::Never; }
};
}

TEST_F(Device, SilentFromTheConsentOnHoldsNothingUp)
{
    NeverAnswer();
    EXPECT_NEAR(SecondsToTitle(), 15, .5);
    Play();
    EXPECT_NEAR(SecondsInBreak(), 15, .5);
    EXPECT_LE(SecondsToHint(), 1);
}

TEST_F(Device, WithoutAdvertsHoldsNothingUp)
{
    ads.load = Manner::Never;
    EXPECT_LT(SecondsToTitle(), 5);
    Play();
    EXPECT_NEAR(SecondsInBreak(), 15, .5);
    EXPECT_NEAR(SecondsToHint(), 5, 1);
}

// What is asked of the device, by what it knows of the player's consent.
TEST_F(Device, AsksForConsentWhereItMust)
{
    using Consent = SimulatedAds::Consent;
    struct Case
    {
        Manner answer;
        Consent status;
        bool hasForm;
        Manner form;
        double seconds; // to the title
        bool canAskAgain;
    };
    const Case cases[] = {
        {Manner::Good, Consent::Required, true, Manner::Good, 2.3, true},
        {Manner::Good, Consent::Required, true, Manner::Bad, .2, false},
        {Manner::Good, Consent::Required, true, Manner::Never, 15, false},
        {Manner::Good, Consent::Required, false, Manner::Good, .1, false},
        {Manner::Good, Consent::Obtained, true, Manner::Good, .1, true},
        {Manner::Good, Consent::NotRequired, true, Manner::Good, .1, false},
        {Manner::Good, Consent::Unknown, true, Manner::Good, .1, false},
        {Manner::Bad, Consent::Required, true, Manner::Good, .1, false},
        {Manner::Late, Consent::Required, true, Manner::Good, 15, false},
        {Manner::Twice, Consent::NotRequired, true, Manner::Good, .1, false},
    };
    for (const Case &each : cases) {
        SCOPED_TRACE(&each - cases);
        SimulatedAds service;
        service.consent = each.answer;
        service.status = each.status;
        service.hasForm = each.hasForm;
        service.form = each.form;
        AdsManager manager(service, [](AdKind, AdsManager::News) {});
        manager.Init();
        double seconds = 0;
        for (; manager.AwaitsConsent(); seconds += .01)
            Clock::Advance(10);
        EXPECT_NEAR(seconds, each.seconds, .05);
        Clock::Advance(500);
        EXPECT_EQ(manager.PrivacyOptionsAvailable, each.canAskAgain);
        Clock::Advance(30000);
        EXPECT_EQ(manager.IsLoaded(AdKind::Interstitial), each.form != Manner::Never);
    }
}

TEST_F(Device, WithoutItsServicesHasNoAdverts)
{
    const auto tell = [](AdKind, AdsManager::News) {};
    ads.support = SimulatedAds::Support::Repairable; // the player is helped
    const AdsManager repaired(ads, tell);
    EXPECT_TRUE(Main::AdsEnabled);
    ads.start = Manner::Bad;
    AdsManager broken(ads, tell);
    EXPECT_TRUE(Main::AdsEnabled);
    broken.Init();
    EXPECT_FALSE(Main::AdsEnabled);
    Main::AdsEnabled = true;
    ads.support = SimulatedAds::Support::No;
    const AdsManager none(ads, tell);
    EXPECT_FALSE(Main::AdsEnabled);
    EXPECT_LT(SecondsToTitle(), 1);
}

// Whatever an advert does, the story goes on, and so does the next one.
TEST_F(Device, ComesBackFromEveryAdvert)
{
    SecondsToTitle();
    Play();
    const struct
    {
        Manner SimulatedAds::*question;
        Manner manner;
        double seconds; // 1.5 to announce it, 3 to show it; a paused game shows a frame a second
    } cases[] = {{&SimulatedAds::close, Manner::Good, 5},
                 {&SimulatedAds::close, Manner::Twice, 5},
                 {&SimulatedAds::show, Manner::Twice, 5},
                 {&SimulatedAds::show, Manner::Bad, 1.7},
                 {&SimulatedAds::show, Manner::Never, 5.6}};
    for (const auto &each : cases) {
        SCOPED_TRACE(&each - cases);
        Program::Wait(31 * 25); // not too soon
        ads.*each.question = each.manner;
        EXPECT_NEAR(SecondsInBreak(), each.seconds, .7);
        ads.*each.question = Manner::Good;
        Program::Wait(250);
        EXPECT_EQ(GameState, GAME_STATE_PLAYING);
        EXPECT_FALSE(Main::Ads->IsShowing());
    }
    EXPECT_TRUE(Main::Ads->AdUnavailable); // the last one did not come
    EXPECT_LT(SecondsInBreak(), .5);
}

// It has closed without a word. Who taps sees the game.
TEST_F(Device, ATapEndsAForgottenAdvert)
{
    SecondsToTitle();
    Play();
    ads.close = Manner::Never;
    Program::Wait(100);
    AskForHint();
    Program::Wait(10);
    ASSERT_TRUE(Main::Ads->IsShowing());
    Program::Tap(Point{400, 250});
    EXPECT_FALSE(Main::Ads->IsShowing());
    EXPECT_TRUE(IsShown("mcViewHint"));
}

TEST_F(Device, LeftTooEarlyGivesNoHint)
{
    SecondsToTitle();
    Play();
    Program::Wait(100);
    ads.close = Manner::Bad;
    AskForHint();
    SecondsUntil([] { return GameState == GAME_STATE_PLAYING; });
    EXPECT_FALSE(IsShown("mcViewHint"));
    EXPECT_FALSE(Hints[0].Shown);
}

TEST_F(Device, OpensTheConsentFormAgain)
{
    SecondsToTitle();
    Play();
    Program::Wait(10);
    Program::Tap("mcSetupGame");
    ASSERT_TRUE(IsShown("mcExit.mcPrivacyOptionsButton"));
    ads.status = SimulatedAds::Consent::Required; // it tells when it has been read
    Program::Tap("mcExit.mcPrivacyOptionsButton");
    Program::Wait(5);
    EXPECT_EQ(ads.status, SimulatedAds::Consent::Obtained);
    EXPECT_TRUE(IsShown("mcExit.mcContinue"));
    Program::Tap("mcExit.mcContinue");
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
}
