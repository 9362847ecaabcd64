#include "screens/Adverts.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "screens/Hints.h"
#include "shell/AdsManager.h"
#include "tasks/Scheduler.h"
#include "tasks/TaskSounds.h"
#include <utility>

using namespace Engine;

static double lastAdTime = 0; // milliseconds; when the last one closed

static void Show(std::string_view name, bool visible)
{
    Stage::Root().ShowChildren({name}, visible);
}

// --- an advert of ours

// Where a story ends, it is about that story. Elsewhere the pages turn; the last one ends the joke and waits for its room.
static void TurnPage(AdKind kind)
{
    static int last = 0;
    Clip &page = *Stage::Root().Child("mcTestAd")->Child("mcAnuncio");
    if (kind == AdKind::Rewarded || !curScene || !page.GoToAndStop(curScene->Name))
        page.GoToAndStop(last + 1 < page.FrameCount() ? last + 1 : 1);
    last = page.Frame();
}

namespace {
struct TestAd : AdService
{
    AdKind Kind = AdKind::Interstitial;

    void Show(AdKind kind) override
    {
        Kind = kind;
        TurnPage(kind);
        Stage::Root().Child("mcTestAd")->ShowChildren({"mcCompleted", "mcTextoRewarded"}, kind == AdKind::Rewarded);
        ::Show("mcTestAd", true);
        Answer(AdAnswer::Shown, kind);
    }
    void Close(bool watched) const
    {
        ::Show("mcTestAd", false);
        if (watched)
            Answer(AdAnswer::RewardEarned, Kind);
        Answer(AdAnswer::Dismissed, Kind);
    }
} testAd;
}

// On a device nothing can be tapped under an advert: who taps sees the game again.
bool Adverts::Press()
{
    return PressScreen("mcTestAd", {{"mcCompleted", [] { testAd.Close(true); }}, {"mcClose", [] { testAd.Close(false); }}}) ||
           (Main::Ads && Main::Ads->CloseForgotten());
}

bool Adverts::IsOpen()
{
    return Main::Ads && Main::Ads->IsShowing();
}

// --- what the game does about them

static bool IntroAdHandled = false; // the one before the title

bool Adverts::ComesBeforeTitle()
{
    static bool isAskedFor = false;
    if (Main::IntroAdEnabled && !std::exchange(isAskedFor, true)) {
        Stage::Root().Listen(EventType::Release, OnMouseUp);
        Main::Ads->Request(AdKind::Interstitial);
    }
    return Main::IntroAdEnabled && !IntroAdHandled;
}

static void OnInterstitial(AdsManager::News news)
{
    if (Adverts::ComesBeforeTitle()) {
        IntroAdHandled = news != AdsManager::News::Ready || !AppActive;
        if (!IntroAdHandled && !Adverts::IsOpen())
            Adverts::Show(AdKind::Interstitial);
        return;
    }
    if (news == AdsManager::News::Closed)
        lastAdTime = Clock::Now();
    if (news != AdsManager::News::Ready)
        Adverts::GoOn();
    else if (Task *task = std::exchange(RequestAdTask, nullptr)) {
        AddAction("ADS_RETURNED");
        task->Finish();
    }
}

void Adverts::Start()
{
    if (!Main::AdsEnabled)
        return;
    static AdsManager manager(Main::AdvertDevice ? *Main::AdvertDevice : testAd, [](AdKind kind, AdsManager::News news) {
        kind == AdKind::Interstitial ? OnInterstitial(news) : HintPanels::OnAdvert(news);
    });
    Main::Ads = &manager;
    if (Main::AdsEnabled)
        manager.Init();
}

bool Adverts::IsTooSoon(int intervals)
{
    constexpr double interval = 30000;
    return !Main::TestVersion && Clock::Now() - lastAdTime < intervals * interval;
}

// Nothing is shown to somebody who is away.
void Adverts::Show(AdKind kind)
{
    if (!AppActive)
        return kind == AdKind::Interstitial ? GoOn() : HintPanels::OnAdvert(AdsManager::News::None);
    Sound::StopAll();
    StopTaskSounds(); // for good: the next pause would bring them back
    PauseMusic();
    Main::Ads->Show(kind);
}

// --- a break

static Timer adIntroTimer(500, [] {
    Adverts::InAdIntroTimer = false;
    Adverts::Show(AdKind::Interstitial);
});
static Timer prevAdIntroTimer(1000, [] {
    Adverts::InPrevAdIntroTimer = false;
    Adverts::InAdIntroTimer = true;
    adIntroTimer.Start();
});

void Adverts::Announce()
{
    ::Show("mcAdIntro", !Main::Quillmoor); // the second brand shows its adverts without a word
}

static void StopIntro()
{
    prevAdIntroTimer.Stop();
    adIntroTimer.Stop();
    ::Show("mcAdIntro", false);
}

void Adverts::Begin()
{
    if (Main::Quillmoor)
        return Show(AdKind::Interstitial);
    Announce();
    InPrevAdIntroTimer = true;
    prevAdIntroTimer.Length = Main::TestVersion ? 10 : 1000;
    prevAdIntroTimer.Start();
}

void Adverts::GoOn()
{
    if (IsOpen())
        return;
    StopIntro();
    InPrevAdIntroTimer = InAdIntroTimer = false;
    for (Task **waiting : {&RequestAdTask, &ShowAdTask})
        if (Task *task = std::exchange(*waiting, nullptr))
            task->Finish();
    if (IsPausedFor(PauseFor::Advert)) {
        if (AppActive) // else when the player is back
            RequestPauseToggle();
    } else if (GameState == GAME_STATE_PLAYING) // else it comes back with the end of the pause
        ResumeMusic();
}

void Adverts::CloseFor(const Friend *flow)
{
    if (BelongsTo(RequestAdTask, flow) || BelongsTo(ShowAdTask, flow))
        GoOn();
}

// What was interrupted begins anew, each step with its full time.
void Adverts::Rest(bool paused)
{
    if (paused)
        StopIntro();
    else if (InPrevAdIntroTimer || InAdIntroTimer) {
        Announce();
        (InAdIntroTimer ? adIntroTimer : prevAdIntroTimer).Start();
    } else if (RequestAdTask)
        Announce();
}
