#include "engine/FrameTick.h"
#include "engine/AppEvents.h"
#include "engine/Engine.h"
#include "engine/FatalStop.h"
#include "engine/Floors.h"
#include "engine/Loader.h"
#include "engine/Main.h"
#include "engine/Pause.h"
#include "engine/Play.h"
#include "interaction/Walking.h"
#include "model/Parts.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "screens/Conversation.h"
#include "screens/SpeechPanel.h"
#include "shell/Adverts.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "text/Voice.h"
#include <utility>

namespace {
// How a tick has ended. After an interrupted one the mark that it is running stays: a task that finishes before the next tick
// then leaves its clip alone.
enum class Tick
{
    Over,
    Interrupted
};

using namespace Engine;

Tick ContinueLoadingGame()
{
    if (LoadWaiting || !AppActive || LoadGame("") != Progress::Done)
        return Tick::Interrupted;
    swLoadingGame = false;
    LoadGameState = -1;
    LastLoadGameState = -2;
    GameState = GAME_STATE_PAUSED;
    MappingScene = int(Scenes.size()); // it brings its walk grids along
    return Tick::Over;
}

void ContinueSavingGame()
{
    const Progress progress = SaveGame("");
    if (progress == Progress::Working)
        return;
    // When nothing could be kept, the menu comes back instead. From there the player may leave all the same.
    static bool failedBefore = false;
    if (ExitAfterSave && (progress == Progress::Done || failedBefore))
        return System::Quit(0);
    failedBefore = progress == Progress::Failed;
    SavingGame = SaveRequested = false;
    SavingState = -1;
    LastSavingState = -2;
    const bool wasLeaving = std::exchange(ExitAfterSave, false);
    if (std::exchange(ExitMenuAfterSave, false) || wasLeaving || !AppActive) {
        ReopenExitMenu();
        if (const auto openPage = std::exchange(PageAfterSave, nullptr))
            openPage();
        return;
    }
    Stage::Root().Child("mcExit")->SetVisible(false);
    RestartGame();
}

void BeginAfterLoading()
{
    Stage::Root().Child("mcStageLoader")->SetVisible(false);
    StartPlaying();
}

void CountDelays()
{
    if (DialogTask)
        DialogRunner->TickDelays();
    else
        SpeechPanel::Tick();
}

// A main flow puts it off for a while, countdowns and free flows as long as they last.
bool IsAutoSaveDue()
{
    if (!StoragePermitted || !swAutoSave || AutoSaving || !AutoSaveAllowed)
        return false;
    SecondsSinceSave = (Clock::Now() - LastSaveTime) / 1000;
    if (TimerRunning || !FreeFlows.empty() || ShowingRewardedAd)
        return false;
    return ForceAutoSaveAd || SecondsSinceSave > AutoSaveInterval + AutoSaveGrace ||
           (SecondsSinceSave >= AutoSaveInterval && !curFlowFriend);
}

// One frame of play. The stories rely on this order.
void Play()
{
    ProcessWalkingCharacters();
    ProcessFlows();
    if (GameOver)
        return;
    DialogRunner->ProcessBlock();
    SpeechPanel::ProcessPanels();
    RefreshHeadExpressions();
    RefreshConditionalParts(false);
    if (CheckVisibilityEnterFrame) {
        SortSceneDepths();
        CheckVisibilityEnterFrame = false;
    }
    ProcessMinigames();
    ResolvePopupOverlaps();
}

Tick ProcessFrame()
{
    if (swLoadingGame)
        return ContinueLoadingGame();
    if (SavingGame) {
        ContinueSavingGame();
        return Tick::Interrupted;
    }
    const Clip *exitMenu = Stage::Root().Child("mcExit");
    if (!exitMenu) {
        StopEngine("there is no exit menu mcExit");
        return Tick::Interrupted;
    }
    if (GameState == GAME_STATE_INTRO && exitMenu->Visible())
        return Tick::Over;
    ApplyDeactivationPause();
    if (GameState == GAME_STATE_PLAYING)
        NewVersion++;

    if (!ContinueRequested) {
        if (!DialogWindow)
            return Tick::Over;
        if (GameState != GAME_STATE_INTRO && ProcessPauseState())
            return Tick::Interrupted;
        if (FriendToLunch && curFramesDelay < TotalFramesDelay)
            curFramesDelay++;
    }
    if (!DialogRunner)
        Conversation::MakeRunner();

    if (LoadingStage <= LastLoadingStage) {
        ProcessLoadingStage();
        return Tick::Over;
    }
    if (ContinueRequested) {
        if (MappingScene == 0) { // its load has not begun
            LoadGame(SlotFolderName);
            return Tick::Interrupted;
        }
        BeginAfterLoading();
        return Tick::Over;
    }
    if (MappingScene < int(Scenes.size())) {
        if (MapFloors())
            BeginAfterLoading();
        return Tick::Over;
    }

    CountDelays();
    if (IsAutoSaveDue()) {
        AutoSaving = true;
        RequestPauseToggle();
        ProcessMinigames();
        return Tick::Over;
    }
    if (ForceAutoSaveAd && !AutoSaving && RequestAdTask) {
        Actions::ContinueRequestAd(*RequestAdTask);
        return Tick::Interrupted;
    }
    if (ProcessScoreTimer)
        NewVersion2++;
    if (JustProcessMiniGames)
        ProcessMinigames();
    else
        Play();
    return Tick::Over;
}
}

void Engine::RunTick()
{
    ProcessingExitFrame = true;
    if (ProcessFrame() == Tick::Over)
        ProcessingExitFrame = false;
}

void Engine::SetFrameRate(double rate)
{
    if (rate == Main::InitialFrameRate && (Main::TestVersion || Main::ShowTaskLog))
        rate = TestFrameRate;
    if (rate == Stage::FrameRate())
        return;
    GameFrameRate = rate;
    Stage::SetFrameRate(rate);
}
