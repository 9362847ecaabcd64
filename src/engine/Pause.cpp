#include "engine/Pause.h"
#include "engine/FrameTick.h"
#include "engine/InitEngine.h"
#include "interaction/InBetween.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/FrameRate.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/PlayingClips.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "screens/BarMenu.h"
#include "screens/Developers.h"
#include "screens/Hints.h"
#include "screens/Options.h"
#include "screens/PopUp.h"
#include "screens/SceneMenu.h"
#include "shell/AdsManager.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "tasks/TaskSounds.h"
#include <utility>

using namespace Engine;

namespace {
// A pause takes a frame for each of these.
enum class Step
{
    None,
    Stops,
    Settles,
    Rests,
    Stands,    // until somebody wants it to end
    SaveWaits, // the player sees first what happens
    Saves
};
Step step = Step::None;
PauseFor heldFor = PauseFor::Menu;
bool asked = false; // for a pause, or for its end
PauseFor askedFor = PauseFor::Menu;
bool focusLost = false; // and the game may still be running

AfterSave afterSave = AfterSave::GoOn;
void (*pageAfterSave)() = nullptr;
int framesToRead = 0; // that the game is saved

bool IsBusy()
{
    return step != Step::None && step != Step::Stands;
}

// In a pause, or at the title with the menu open.
bool IsAtRest()
{
    return GameState == GAME_STATE_PAUSED || (GameState == GAME_STATE_INTRO && Options::IsOpen());
}
}

bool Engine::IsPausedFor(PauseFor reason)
{
    return GameState == GAME_STATE_PAUSED && heldFor == reason;
}

bool Engine::IsPauseEnding()
{
    return IsAtRest() && asked;
}

bool Engine::IsSaving()
{
    return step == Step::SaveWaits || step == Step::Saves || (asked && askedFor == PauseFor::Save);
}

// --- asking for it

void Engine::RequestPauseToggle(PauseFor reason)
{
    if (IsBusy() || !Stage::Root().Child("mcExit")) // before the title there is no menu
        return;
    asked = true;
    askedFor = reason;
    if (IsAtRest()) // its one frame a second would keep the player waiting
        SetFrameRate(Main::InitialFrameRate);
}

void Engine::PressPauseButton(PauseFor reason)
{
    if (Adverts::IsOpen())
        return;
    RequestPauseToggle(reason);
    if (GameState != GAME_STATE_PAUSED && Started && !GameOver)
        RunTick();
}

void Engine::PauseWithoutFocus()
{
    focusLost = true;
}

static void ApplyFocusLoss()
{
    if (!focusLost || IsBusy())
        return;
    focusLost = false;
    if (!IsAtRest())
        RequestPauseToggle(Adverts::IsOpen() ? PauseFor::Advert : PauseFor::Menu);
    else if (!AppActive && std::exchange(asked, false)) // the player has left again before the pause was over
        SetFrameRate(1);
}

void Engine::SaveInPause(AfterSave next, void (*openPage)())
{
    if (IsBusy() || IsPauseEnding())
        return;
    focusLost = false; // who asks is back
    Options::ShowSaving();
    SetFrameRate(next == AfterSave::Quit ? 50 : Main::InitialFrameRate); // the sooner it is over
    afterSave = next;
    pageAfterSave = openPage;
    framesToRead = next == AfterSave::GoOn ? 15 : 0; // it is the only answer to that tap
    step = Step::SaveWaits;
}

// By the menu, on leaving, or announced.
static Progress SaveForThePlayer()
{
    const Progress progress = SaveGame();
    if (progress != Progress::Working) {
        SaveFailed = progress == Progress::Failed;
        LastSaveTime = Clock::Elapsed(); // also when it failed: the next frame would try again
    }
    return progress;
}

void Engine::SaveAtOnce()
{
    for (int ticks = 0; ticks < 100 && (GameState == GAME_STATE_PLAYING || IsBusy()); ticks++)
        RunTick();
    if (GameState == GAME_STATE_PAUSED && step == Step::Stands)
        while (SaveForThePlayer() == Progress::Working) {
        }
    if (SaveFailed && IsPausedFor(PauseFor::Menu))
        Options::Open(); // it says so
}

// --- at the title and while loading: the menu shows, the music rests

static void OnLoadingExitFrame(Event &)
{
    if (GameState != GAME_STATE_INTRO) // a saved game is there, and begins in this frame
        return;
    ApplyFocusLoss();
    if (step == Step::Stops) {
        SetFrameRate(1);
        step = Step::Stands;
    } else if (!std::exchange(asked, false))
        return;
    else if (IsAtRest()) {
        Options::Close();
        ResumeMusic();
        step = Step::None;
    } else {
        Options::Open();
        PauseMusic();
        step = Step::Stops;
    }
}

void Engine::AddLoadingFrameListeners()
{
    Stage::Root().Child("mcMain2")->Listen(EventType::ExitFrame, OnLoadingExitFrame);
}

void Engine::RemoveLoadingFrameListeners()
{
    Stage::Root().Child("mcMain2")->Unlisten(EventType::ExitFrame, OnLoadingExitFrame);
}

// --- in play

static void PauseFlowAnimations(bool stop)
{
    if (curFlowFriend)
        curFlowFriend->PauseAnimations(stop);
    for (Friend *flow : FreeFlows)
        flow->PauseAnimations(stop);
}

void Engine::PauseGame(PauseFor reason)
{
    heldFor = reason;
    GameState = GAME_STATE_PAUSED;
    step = Step::Stops;
    if (reason != PauseFor::Story) {
        PopUp::Rest(true);
        HintPanels::Rest(true);
    }
    if (reason == PauseFor::Menu)
        Options::Open();
    else if (reason == PauseFor::Save && !ForceAutoSaveAd)
        Options::ShowSaving();

    MasterVolume = Sound::Volume();
    Sound::SetVolume(0);
    Sound::StopAll();
    PauseMusic();
    PauseVoices(true);
    PauseTaskSounds();
    InBetween::Finish();
    CollectAllPlayingClips();
    StopPlayingClips();
    PauseFlowAnimations(true); // on the screens, too
    PauseMinigames();
    SceneMenu::Close();
    BarMenu::Rest(true);
    Adverts::Rest(true);
    Developers::Rest(true);
}

void Engine::RestartGame()
{
    GameState = GAME_STATE_PLAYING;
    AddMouseDownListener();

    Sound::SetVolume(MasterVolume);
    ResumeMusic();
    ReplayWalks();
    PauseFlowAnimations(false);
    ReplayPlayingClips();
    PauseVoices(false);
    ResumeTaskSounds();
    RestartMinigames();

    Options::Close();
    PopUp::Rest(false);
    HintPanels::Rest(false);
    BarMenu::Rest(false);
    ProcessingExitFrame = false;
    Actions::ContinueRequestAd();
    Adverts::Rest(false);
    Developers::Rest(false);
    step = Step::None;
    SetFrameRate(Main::InitialFrameRate);
    Names::Call(Stage::Root(), "AfterRestartGame"); // if that is drawn with one
}

static void OpenMenuAfterSave()
{
    heldFor = PauseFor::Menu;
    step = Step::Stands;
    Options::Open();
    SetFrameRate(1);
    if (const auto openPage = std::exchange(pageAfterSave, nullptr))
        openPage();
}

static void ContinueSaving()
{
    const bool failedBefore = SaveFailed;
    const Progress progress = SaveForThePlayer();
    if (progress == Progress::Working)
        return;
    // When nothing could be kept, the menu comes back and says so. From there the player may leave all the same.
    const AfterSave next = std::exchange(afterSave, AfterSave::GoOn);
    if (next == AfterSave::Quit && (progress == Progress::Done || failedBefore)) {
        if (Main::Ads)
            Main::Ads->DisposeAds();
        return System::Quit(0);
    }
    if (next == AfterSave::GoOn && progress == Progress::Done && !std::exchange(focusLost, false))
        RestartGame();
    else
        OpenMenuAfterSave();
}

bool Engine::ProcessPauseState()
{
    ApplyFocusLoss();
    if (std::exchange(asked, false)) {
        if (GameState == GAME_STATE_PAUSED)
            RestartGame();
        else
            PauseGame(askedFor);
        RefreshConditionalParts(true);
        return true;
    }
    switch (GameState == GAME_STATE_PAUSED ? step : Step::None) {
    case Step::None:
        return false;
    case Step::Stops:
        step = Step::Settles;
        break;
    case Step::Settles:
        Stage::Root().Unlisten(EventType::Press, OnMouseDown);
        step = Step::Rests;
        break;
    case Step::Rests:
        if (heldFor == PauseFor::Advert && !Adverts::IsOpen() && AppActive) { // it was over before the game stood still
            RestartGame();
            break;
        }
        step = heldFor == PauseFor::Save ? Step::SaveWaits : Step::Stands;
        if (step == Step::Stands)
            SetFrameRate(1);
        break;
    case Step::Stands:
        break;
    case Step::SaveWaits:
        if (framesToRead > 0)
            framesToRead--;
        else
            step = Step::Saves;
        break;
    case Step::Saves:
        ContinueSaving();
    }
    return true;
}
