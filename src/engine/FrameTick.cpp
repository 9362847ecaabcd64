#include "engine/FrameTick.h"
#include "engine/Loader.h"
#include "engine/Pause.h"
#include "engine/Play.h"
#include "interaction/InBetween.h"
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Floors.h"
#include "model/Parts.h"
#include "model/PlayingClips.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "screens/Bar.h"
#include "screens/Conversation.h"
#include "screens/Listeners.h"
#include "screens/Mouths.h"
#include "screens/Options.h"
#include "screens/SceneMenu.h"
#include "screens/SpeechPanel.h"
#include "screens/TipManager.h"
#include "tasks/Actions.h"
#include "tasks/Fright.h"
#include "tasks/Scheduler.h"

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
    if (!AppActive)
        return Tick::Interrupted;
    switch (LoadGame()) {
    case Progress::Working:
        return Tick::Interrupted;
    case Progress::Failed:
        StopEngine("the saved game can't be loaded");
        return Tick::Interrupted;
    case Progress::Done:
        GameState = GAME_STATE_PAUSED;
        MappingScene = int(Scenes.size()); // it brings its walk grids along
    }
    return Tick::Over;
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

bool MaySaveByItself()
{
    return StoragePermitted && swAutoSave && AutoSaveAllowed && !Adverts::IsOpen();
}

// A main flow puts it off for a while, a finger on the screen, countdowns and free flows as long as they last.
bool IsAutoSaveDue()
{
    if (!MaySaveByItself() || Stage::IsPressed() || TimerRunning || !FreeFlows.empty())
        return false;
    const double seconds = (Clock::Elapsed() - LastSaveTime) / 1000;
    return ForceAutoSaveAd || seconds > AutoSaveInterval + AutoSaveGrace || (seconds >= AutoSaveInterval && !curFlowFriend);
}

// Between two announced saves the game is kept without a word or a pause: whatever ends the program without a warning costs no
// more than the last two minutes. While a story is told, a late frame might be seen: it may wait for the end.
void SaveInPassing()
{
    constexpr double interval = 2 * 60, grace = 30; // seconds
    const double seconds = (Clock::Elapsed() - LastKeptTime) / 1000;
    const bool isQuiet = !curFlowFriend && !FriendToLunch && !TimerRunning && FreeFlows.empty();
    if (seconds < interval + (isQuiet ? 0 : grace) || !MaySaveByItself() || GameOver || SceneMenu::Opener || !InBetween::IsOver())
        return;
    CollectAllPlayingClips();
    GatherGame(); // when it can't be written, the player hears of it with the next announced one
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
    if (Tips)
        Tips->UpdateTips();
    Fright::Tick();
    InBetween::Tick();
    Listeners::Tick();
    RefreshHeadExpressions();
    Mouths::Tick();
    Inventario::FollowPointer();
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
    WriteGatheredGame();
    if (GameState == GAME_STATE_INTRO && Options::IsOpen())
        return Tick::Over;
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
        if (MappingScene < int(Scenes.size()))
            return ContinueLoadingGame();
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
        RequestPauseToggle(PauseFor::Save);
        ProcessMinigames();
        return Tick::Over;
    }
    if (RequestAdTask && Actions::ContinueRequestAd())
        return Tick::Interrupted;
    if (ProcessScoreTimer)
        NewVersion2++;
    if (JustProcessMiniGames)
        ProcessMinigames();
    else
        Play();
    SaveInPassing();
    return Tick::Over;
}
}

void Engine::RunTick()
{
    ProcessingExitFrame = true;
    if (ProcessFrame() == Tick::Over)
        ProcessingExitFrame = false;
}
