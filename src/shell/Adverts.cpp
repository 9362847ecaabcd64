/*
 * Carries the game through an advert and back: StartPrevAdIntroTimer starts the first of two
 * timers, the second opens the panel, PressTestAd takes the tap that ends it, and OnAdClosed sets
 * the game going again. RequestAdTask and ShowAdTask hold the tasks that wait meanwhile. The two
 * lead-in flags outlive a pause, so ResumeAdverts knows which timer to start.
 */
#include "shell/Adverts.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "engine/Music.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "model/Flags.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "screens/Hints.h"
#include "tasks/Task.h"
#include <utility>

// On a desktop adverts are made up: nobody is asked for consent, they load at once, and the panel mcTestAd plays their part.

using namespace Engine;

static void Show(std::string_view name, bool visible)
{
    Stage::Root().ShowChildren({name}, visible);
}

void Engine::EnsureAdsInitialised()
{
    Main::ConsentValidated = true;
}

bool Engine::IsInterstitialLoaded()
{
    return true;
}

void Engine::AskMidRollAd()
{
    if (!RequestAdTask)
        return;
    AddAction("ADS_RETURNED");
    // The pointer is emptied before Finish runs, so a task stored there during Finish would not be
    // wiped out afterwards.
    std::exchange(RequestAdTask, nullptr)->Finish();
}

static void ShowTestAd(bool rewarded)
{
    Sound::StopAll();
    PauseMusic();
    ShowingRewardedAd = true;
    Stage::Root().Child("mcTestAd")->ShowChildren({"mcCompleted", "mcTextoRewarded"}, rewarded);
    Show("mcTestAd", true);
}

void Engine::ShowInterstitialAd()
{
    ShowTestAd(false);
}

void Engine::ShowRewardAd()
{
    ShowTestAd(true);
}

static void CloseTestAd(bool watched)
{
    // The panel goes first, because OnAdClosed returns at once while it still shows.
    Show("mcTestAd", false);
    const bool earnsHint = IsPausedFor(PauseFor::Hint);
    // An advert taken for a hint leaves the time of the last one untouched.
    if (!earnsHint)
        LastAdTime = Clock::Now();
    if (earnsHint && watched)
        HintPanels::GiveHint();
    else
        OnAdClosed();
}

bool Engine::PressTestAd()
{
    return PressScreen("mcTestAd", {{"mcCompleted", [] { CloseTestAd(true); }}, {"mcClose", [] { CloseTestAd(false); }}});
}

void Engine::OnAdClosed()
{
    if (Stage::Root().Shows("mcTestAd"))
        return;
    Show("mcAdIntro", false);
    // In a pause for a hint both tasks keep waiting; otherwise the request finishes before the
    // showing.
    if (!IsPausedFor(PauseFor::Hint))
        for (Task **waiting : {&RequestAdTask, &ShowAdTask})
            if (Task *task = std::exchange(*waiting, nullptr))
                task->Finish();
    ResumeMusic();
    ShowingRewardedAd = false;
    if (GameState == GAME_STATE_PAUSED)
        RequestPauseToggle();
    Show("mcSetupGame", true);
}

// --- the lead-in: the player sees for a moment that an advert comes

static Timer adIntroTimer(500, [] {
    InAdIntroTimer = false;
    ShowInterstitialAd();
});
// 1000 ms here and 500 ms in adIntroTimer put the advert 1500 ms after the start.
static Timer prevAdIntroTimer(1000, [] {
    InPrevAdIntroTimer = false;
    InAdIntroTimer = true;
    adIntroTimer.Start();
});

void Engine::StartPrevAdIntroTimer()
{
    InPrevAdIntroTimer = true;
    prevAdIntroTimer.Start();
}

void Engine::PauseAdverts()
{
    prevAdIntroTimer.Stop();
    adIntroTimer.Stop();
}

void Engine::ResumeAdverts()
{
    ShowingRewardedAd = false;
    if (InPrevAdIntroTimer)
        prevAdIntroTimer.Start();
    if (InAdIntroTimer)
        adIntroTimer.Start();
}
