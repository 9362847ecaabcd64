/*
 * Plays the game against a simulated advert service and measures on the simulated clock how long
 * consent, loading and showing hold it up. The fixture opens the program and gives it the service
 * as its device; the tests set the manner of its answers and go on to the title, into a room and
 * to a story break or a hint. They share global state: GameState, AppActive, the running flow and
 * Main's switches. Where an answer never comes, a time limit or a tap has to bring the game on.
 */
#include "shell/AdsManager.h"
#include "Program.h"
#include "engine/Pause.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "rooms/Room.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "screens/Hints.h"
#include "shell/Links.h"
#include "shell/SimulatedAds.h"
#include "tasks/Scheduler.h"

using namespace Engine;
using Manner = SimulatedAds::Manner;

namespace {
// The game on a device.
struct OnDevice : testing::Test
{
    Program program;
    SimulatedAds ads;

    OnDevice()
    {
        Program::Open("es", program.folder.path);
        Main::AdvertDevice = &ads;
    }
    // The clock counts milliseconds, so a start at 2000 and an end at 17000 give 15. The condition
    // is a plain function pointer, so a lambda passed here can't capture anything.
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
        HintPanels::IsHintButtonVisible = true;
        HintPanels::Rest(false);
    }
    static double SecondsInBreak()
    {
        // The number is kept over all calls, so no two breaks in one run share a name: CUENTO1,
        // CUENTO2 and so on.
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

// The limit of 15 seconds is met twice, before the title and in the break, as the unanswered
// consent is asked for again. A hint doesn't wait for it and is there within a second.
TEST_F(OnDevice, SilentFromTheConsentOnHoldsNothingUp)
{
    NeverAnswer();
    EXPECT_NEAR(SecondsToTitle(), 15, .5);
    Play();
    EXPECT_NEAR(SecondsInBreak(), 15, .5);
    EXPECT_LE(SecondsToHint(), 1);
}

// With consent settled the title needn't wait for a loaded advert; a break gives it 15 seconds and
// a hint about 5.
TEST_F(OnDevice, WithoutAdvertsHoldsNothingUp)
{
    ads.load = Manner::Never;
    EXPECT_LT(SecondsToTitle(), 5);
    Play();
    EXPECT_NEAR(SecondsInBreak(), 15, .5);
    EXPECT_NEAR(SecondsToHint(), 5, 1);
}

TEST_F(OnDevice, IsHeldUprightWhileTheConsentFormIsOpen)
{
    Main::Phone = &ads;
    // 25 frames are one second, which falls while the form is open: a form that is answered well
    // holds the title back for about 2.3 seconds.
    Program::Wait(25);
    EXPECT_TRUE(ads.isUpright);
    SecondsToTitle();
    EXPECT_FALSE(ads.isUpright);
}

TEST_F(OnDevice, LiesDownWithTheFirstTapWhenTheFormHasClosedWithoutAWord)
{
    Main::Phone = &ads;
    ads.close = Manner::Never;
    SecondsToTitle();
    EXPECT_TRUE(ads.isUpright);
    Program::Tap(Point{400, 250});
    EXPECT_FALSE(ads.isUpright);
}

// What is asked of the device, by what it knows of the player's consent.
TEST_F(OnDevice, AsksForConsentWhereItMust)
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
    // Consent alone takes about .1 second, a form that fails makes it .2, one that is read to its
    // end 2.3, and a missing or late answer costs the full 15. Only Required with a form that went
    // well, and Obtained, leave a way to ask again.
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
        // Late consent ends the wait at 15 seconds, yet an advert is loaded by now, and even
        // failed consent lets it load. Only the form that never answers keeps it away.
        EXPECT_EQ(manager.IsLoaded(AdKind::Interstitial), each.form != Manner::Never);
    }
}

TEST_F(OnDevice, WithoutItsServicesHasNoAdverts)
{
    const auto tell = [](AdKind, AdsManager::News) {};
    ads.support = SimulatedAds::Support::Repairable; // the player is helped
    const AdsManager repaired(ads, tell);
    EXPECT_TRUE(Main::AdsEnabled);
    // A failed start shows only in Init, while a device without support is noticed by the
    // constructor. AdsEnabled is global and stays off, so it is set back by hand in between.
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

TEST_F(OnDevice, WithoutItsServicesKeepsTheLanternForAnotherDay)
{
    ads.start = Manner::Bad;
    SecondsToTitle();
    Play();
    for (int pause = 0; pause < 2; pause++) {
        Program::Tap("mcSetupGame");
        Program::Tap("mcExit.mcContinue");
        EXPECT_FALSE(IsShown("mcHintButton"));
        EXPECT_TRUE(HintPanels::IsHintButtonVisible);
    }
}

// Whatever an advert does, the story goes on, and so does the next one.
TEST_F(OnDevice, ComesBackFromEveryAdvert)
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
        // One question at a time gets its manner and is set back to Good below, so the rows don't
        // mix. The 250 frames after it leave ten seconds for a second answer to arrive.
        ads.*each.question = each.manner;
        // Announcing and showing make 4.5 seconds, which the slow frames of the pause stretch to
        // about 5. An advert that fails to show costs little more than its announcement, 1.7.
        EXPECT_NEAR(SecondsInBreak(), each.seconds, .7);
        ads.*each.question = Manner::Good;
        Program::Wait(250);
        EXPECT_EQ(GameState, GAME_STATE_PLAYING);
        EXPECT_FALSE(Main::Ads->IsShowing());
    }
    EXPECT_TRUE(Main::Ads->AdUnavailable); // the last one did not come
    EXPECT_LT(SecondsInBreak(), .5);

    Main::Ads->Restart();
    EXPECT_FALSE(Main::Ads->IsLoaded(AdKind::Interstitial));
    Program::Wait(250);
    EXPECT_TRUE(Main::Ads->IsLoaded(AdKind::Interstitial));
}

// It has closed without a word. Who taps sees the game.
TEST_F(OnDevice, ATapEndsAForgottenAdvert)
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

TEST_F(OnDevice, LeftTooEarlyGivesNoHint)
{
    SecondsToTitle();
    Play();
    ads.close = Manner::Bad;
    // The early closing and the return to the game can come in either order. In both the hint must
    // stay unused, so the second round can ask for the same one again.
    for (const bool tellsFirst : {false, true}) { // that it is closed, before the game is seen again
        Program::Wait(100);
        AskForHint();
        Program::Until([] { return !AppActive; });
        if (tellsFirst)
            ads.Answer(AdAnswer::Dismissed, AdKind::Rewarded);
        Program::Until([] { return AppActive && GameState == GAME_STATE_PLAYING; });
        EXPECT_FALSE(IsShown("mcViewHint"));
        EXPECT_FALSE(Hints[0].Shown);
    }
}

// It comes over the game, long after the hint has been given without it.
TEST_F(OnDevice, GoesOnAfterAHintsAdvertThatIsTooLate)
{
    SecondsToTitle();
    Play();
    Program::Wait(100);
    ads.show = Manner::Late;
    // The hint comes once its own wait is over; the advert then interrupts a game that has already
    // gone on, and that pause has to end too.
    SecondsToHint();
    Program::Tap("mcViewHint.mcAux");
    Program::Until([] { return IsPausedFor(PauseFor::Advert); });
    Program::Wait(20);
    EXPECT_EQ(GameState, GAME_STATE_PLAYING);
}

TEST_F(OnDevice, LeftWithTheWholeProgramLeavesTheGamePaused)
{
    SecondsToTitle();
    Play();
    Program::Wait(100);
    ads.close = Manner::Bad;
    AskForHint();
    Program::Until([] { return !AppActive; });
    // Steps of 10 milliseconds, a quarter of a frame at 25 a second, stop close behind the game's
    // return and leave hardly any room for the advert's answer.
    while (!AppActive)
        Clock::Advance(10);
    Stage::Send(EventType::Deactivate); // before the advert tells that it is closed
    Program::Wait(20);
    EXPECT_EQ(GameState, GAME_STATE_PAUSED);
}

TEST_F(OnDevice, OpensTheConsentFormAgain)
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

// As long as the service isn't ready, each break asks it for consent again.
TEST_F(OnDevice, ShowsTheConsentFormOnceToWhoAsksForIt)
{
    ads.start = Manner::Never;
    SecondsToTitle();
    Play();
    Program::Tap("mcSetupGame");
    Program::Tap("mcExit.mcPrivacyOptionsButton");
    Program::Wait(5);
    Program::Tap("mcExit.mcContinue");
    EXPECT_NEAR(SecondsInBreak(), 15, .5);
}

// On a desktop a panel plays its part; either way the title comes when it is closed, or when there is none.
TEST_F(OnDevice, ShowsAnAdvertBeforeTheTitleWhereABuildWantsThat)
{
    Main::IntroAdEnabled = true;
    EXPECT_GT(SecondsToTitle(), 3);
}

TEST(TitleAdvert, IsAPanelOnADesktop)
{
    // No device is given here, so the panel takes the advert's place. The root must still stand on
    // frame 1 after 50 more frames, two seconds, until the panel is closed.
    Program program;
    Program::Open("es", program.folder.path);
    Main::IntroAdEnabled = true;
    Program::Until([] { return Stage::Root().Shows("mcTestAd"); });
    Program::Wait(50);
    EXPECT_EQ(Stage::Root().Frame(), 1);
    Program::Tap("mcTestAd.mcClose");
    Program::ReachTitle();
}

TEST_F(OnDevice, ASilentServiceLeavesASignOfLife)
{
    ads.consent = Manner::Never;
    std::string last;
    // 14 seconds keep just below the limit of 15. The last text begins empty, so even the first
    // one shown has to be more than nothing.
    for (int second = 0; second < 14; second++) {
        Program::Wait(25);
        const std::string shown = Program::At("mcPreloader.mcLoader.txtPorcentaje").FieldText();
        EXPECT_NE(shown, last);
        last = shown;
    }
}

TEST_F(OnDevice, AsksWhetherTheGameMayStore)
{
    Main::Phone = &ads;
    ads.store = Manner::Bad;
    SecondsToTitle();
    EXPECT_FALSE(StoragePermitted);
    EXPECT_EQ(Main::Language, "Spanish");
    SaveSettings();
    EXPECT_FALSE(Storage::Exists(program.File("settings.txt")));
}

TEST_F(OnDevice, HearsOnlyTheFirstAnswerWhetherTheGameMayStore)
{
    Main::Phone = &ads;
    ads.store = Manner::Twice;
    SecondsToTitle();
    // Ten more frames give the second answer time to arrive; it must neither move the title nor
    // make the game take itself for a second copy.
    Program::Wait(10);
    EXPECT_EQ(Stage::Root().Frame(), 5);
    EXPECT_FALSE(IsAlreadyOpen);
}

TEST_F(OnDevice, LiesDownAgainAfterAnotherProgram)
{
    Main::Phone = &ads;
    SecondsToTitle();
    ExternalLinkOpened = true;
    Stage::Send(EventType::Deactivate);
    EXPECT_TRUE(ads.isUpright);
    // The turn is made twice: Activate lays the phone down at once, the next frame raises it and
    // the one after lays it down again.
    Stage::Send(EventType::Activate);
    EXPECT_FALSE(ads.isUpright);
    Program::Wait(1);
    EXPECT_TRUE(ads.isUpright);
    Program::Wait(1);
    EXPECT_FALSE(ads.isUpright);
}
