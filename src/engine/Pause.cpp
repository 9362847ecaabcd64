#include "engine/Pause.h"
#include "engine/Engine.h"
#include "engine/FrameTick.h"
#include "engine/InitEngine.h"
#include "engine/Main.h"
#include "engine/Music.h"
#include "engine/PlayingClips.h"
#include "interaction/Input.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "save/SaveState.h"
#include "screens/PopUp.h"
#include "shell/Adverts.h"
#include "shell/ExitMenu.h"
#include "shell/Log.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"
#include "tasks/TaskSounds.h"
#include "text/Voice.h"
#include <utility>

using namespace Engine;

static Clip &Get(std::string_view name)
{
    return *Stage::Root().Child(name);
}

static void Show(std::initializer_list<std::string_view> names, bool visible)
{
    Stage::Root().ShowChildren(names, visible);
}

// --- asking for it

static bool IsMenuOpenAtTitle()
{
    return GameState == GAME_STATE_INTRO && Get("mcExit").Visible();
}

void Engine::RequestPauseToggle()
{
    if (swPausing || swResuming || SaveRequested || !Stage::Root().Child("mcExit")) // before the title there is no menu
        return;
    if (!Started && !PauseRequested)
        PauseRequestStep = 0;
    PauseRequested = true;
    if (IsMenuOpenAtTitle() || GameState == GAME_STATE_PAUSED) // its one frame a second would keep the player waiting
        SetFrameRate(Main::InitialFrameRate);
}

void Engine::ApplyDeactivationPause()
{
    if (!DeactivatedPausePending || swPausing || swResuming || SaveRequested)
        return;
    if (GameState == GAME_STATE_PLAYING || (GameState == GAME_STATE_INTRO && !Get("mcExit").Visible()))
        RequestPauseToggle();
    DeactivatedPausePending = false;
}

static void TogglePauseFromButton(const Clip &button)
{
    if (ShowingRewardedAd || !IsMouseOver(button, true))
        return;
    RequestPauseToggle();
    if (GameState != GAME_STATE_PAUSED && Started && !GameOver) // the pause begins with the tap
        RunTick();
}

void Engine::PressHintButton()
{
    if (Get("mcHintButton").Frame() != 1)
        return;
    FindCurrentHint();
    FlushLog();
    constexpr int tooSoon = 20; // frames after the beginning of a flow
    if (curFlowFriend && NewVersion - curFlowFriend->StartFrame.value_or(0) < tooSoon)
        return;
    if (!Main::AdsEnabled && curHintIndex)
        Hints[curHintIndex - 1].Shown = true; // it costs nothing
    HintMode = true;
    TogglePauseFromButton(Get("mcHintButton"));
}

void Engine::PressSetupButton()
{
    SetFrameRate(Main::InitialFrameRate);
    HintMode = false;
    TogglePauseFromButton(Get("mcSetupGame"));
}

// --- at the title and while loading: the menu shows, the music rests

static void ProcessLoadingPause()
{
    if (!PauseRequested)
        return;
    if (PauseRequestStep == 0)
        (IsMenuOpenAtTitle() ? swResuming : swPausing) = true;
    if (swPausing && PauseRequestStep == 0) {
        ShowExitMenu();
        PauseMusic();
        PauseRequestStep++;
        return;
    }
    if (swPausing)
        SetFrameRate(1);
    else {
        Get("mcExit").SetVisible(false);
        ResumeMusic();
    }
    PauseRequested = swPausing = swResuming = false;
    PauseRequestStep = 0;
}

static void OnLoadingExitFrame(Event &)
{
    ProcessLoadingPause();
    ApplyDeactivationPause();
}

void Engine::AddLoadingFrameListeners()
{
    Get("mcMain2").Listen(EventType::ExitFrame, OnLoadingExitFrame);
}

void Engine::RemoveLoadingFrameListeners()
{
    Get("mcMain2").Unlisten(EventType::ExitFrame, OnLoadingExitFrame);
}

// --- in play

// As a menu, or with nothing but the word that the game is being saved.
static void ArrangeExitMenu(bool saving)
{
    Clip &menu = Get("mcExit");
    ShowExitMenuButtons(!saving);
    menu.ShowChildren({"mcExitMovieBackground"}, !saving);
    menu.ShowChildren({"mcSaving"}, saving && !ForceAutoSaveAd);
    if (Main::Quillmoor) {
        menu.ShowChildren({"mcMarcoQuillmoor"}, !saving);
        menu.ShowChildren({"mcSaveExitScreen", "mcSavingExit"}, false);
    }
}

void Engine::ReopenExitMenu()
{
    Clip &menu = Get("mcExit");
    ArrangeExitMenu(false);
    menu.SetTakesPointer(true);
    menu.SetVisible(true);
    PauseRequested = false;
    SetFrameRate(1);
}

static void ShowHintPanels()
{
    FindCurrentHint();
    Show({"mcSetupGame", "mcLoadingReward"}, false);
    bool paid = curHintIndex && Hints[curHintIndex - 1].Shown;
    Show({"mcViewHint"}, paid);
    Show({"mcIntroHint"}, !paid);
    if (paid)
        ShowHint();
    else
        AdRewardCancelled = true; // until an advert has earned it
}

static void FinishOpenMenus()
{
    for (auto [menu, task] : {std::pair("mcMenuScene", MenuSceneTask), {"mcMenuInv", MenuInvTask}})
        if (task && Get(menu).Visible())
            task->Finish();
}

static void PauseFlowAnimations(bool stop)
{
    if (curFlowFriend)
        curFlowFriend->PauseAnimations(stop);
    for (Friend *flow : FreeFlows)
        flow->PauseAnimations(stop);
}

void Engine::PauseGame()
{
    Clip &menu = Get("mcExit");
    if (!PauseByDeactivation) {
        IsHintButtonVisible = Get("mcHintButton").Visible();
        Show({"mcHintButton"}, false);
        if (HintMode)
            ShowHintPanels();
        if (ForceAutoSaveAd || !ShowingRewardedAd)
            menu.SetVisible(!ForceAutoSaveAd);
        PopUp::Rest(true);
    }
    menu.SetAlpha(1);
    menu.SetTakesPointer(false); // until the room rests
    ArrangeExitMenu(AutoSaving);
    GameState = GAME_STATE_PAUSED;
    PauseStage = 0;
    curScene->Movie->SetTakesPointer(false);

    MasterVolume = Sound::Volume();
    Sound::SetVolume(0);
    Sound::StopAll();
    PauseMusic();
    PauseVoices(true);
    PauseTaskSounds();
    PauseWalkAnimations(true);
    PauseFlowAnimations(true);
    PauseMinigames();
    CollectAllPlayingClips();
    for (MovieCharacter *character : WalkingMovieCharacters)
        character->SplitPath();
    FinishOpenMenus();
    CaptureTimerPanels();
    PauseAdTimers();
}

// The last step of a pause: the menu takes taps, or the game is saved.
static void CompletePause()
{
    if (AutoSaving) {
        ArrangeExitMenu(true);
        SaveRequestFrames = 0;
        SaveRequested = true;
    } else if (ExitMenuAfterSave)
        StartMenuSave();
    else {
        Get("mcExit").SetTakesPointer(true);
        if (!ExitAfterSave)
            SetFrameRate(1);
    }
    swPausing = false;
}

bool Engine::ProcessPauseState()
{
    if (SaveRequested && (GameState == GAME_STATE_PAUSED || IsMenuOpenAtTitle())) {
        if (SaveRequestFrames == 1)
            SaveGame(SlotFolderName);
        else
            SaveRequestFrames++;
        return true;
    }
    if (std::exchange(SaveRequested, false))
        return false;

    if (std::exchange(PauseRequested, false)) {
        if (GameState == GAME_STATE_PAUSED)
            RestartGame();
        else {
            swPausing = true;
            PauseGame();
        }
        RefreshConditionalParts(true);
        return true;
    }
    if (GameState != GAME_STATE_PAUSED)
        return false;

    constexpr int atRest = 2, complete = 3;
    if (PauseStage < atRest) {
        if (++PauseStage == atRest)
            Stage::Root().Unlisten(EventType::Press, OnMouseDown);
    } else if (PauseStage == atRest) {
        CompletePause();
        PauseStage = complete;
    }
    return true;
}

void Engine::RestartGame()
{
    GameState = GAME_STATE_PLAYING;
    AddMouseDownListener();
    curScene->Movie->SetTakesPointer(true);

    Sound::SetVolume(MasterVolume);
    ResumeMusic();
    PauseWalkAnimations(false);
    PauseFlowAnimations(false);
    ReplayPlayingClips();
    PauseVoices(false);
    ResumeTaskSounds();
    RestartMinigames();

    Get("mcExit").SetVisible(false);
    PopUp::Rest(false);
    ProcessingExitFrame = false;
    if (ForceAutoSaveAd && RequestAdTask)
        Actions::ContinueRequestAd(*RequestAdTask);

    Show({"mcHintButton"}, IsHintButtonVisible && (Main::AdsEnabled || Main::TestVersion));
    Show({"mcIntroHint", "mcViewHint", "mcLoadingReward"}, false);
    RewardedAdMode = HintMode = AdRewardCancelled = ShowingRewardedAd = false;
    Show({"mcSetupGame"}, true);
    ResumeAdTimers();
    PauseRequestStep = 0;
    swPausing = swResuming = false;
    SetFrameRate(Main::InitialFrameRate);
}
