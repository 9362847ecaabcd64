/*
 * Leads from the end of loading into play, and from play to the final screen. StartPlaying either
 * begins a new game through BeginPlay or lets RestartGame wake a continued one, then swaps the
 * loading listeners for the playing state. FinishGame works out the score and moves the root to
 * its last frame.
 */
#include "engine/Play.h"
#include "engine/Pause.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/FrameRate.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include "screens/Bar.h"
#include "tasks/Scheduler.h"
#include <algorithm>

static bool UpdateAllBounds()
{
    const auto &scenes = Engine::Scenes;
    // all_of stops at the first room that answers false, so the rooms behind it wait for a later
    // call.
    return std::all_of(scenes.begin(), scenes.end(), [](Scene *scene) { return scene->UpdateAllBounds(); });
}

void Engine::StartPlaying()
{
    // Kept before the volume goes to 0 below, because RestartGame sets the volume back to this
    // value.
    MasterVolume = Sound::Volume();
    Stage::Root().Child("mcGameLoader")->SetVisible(false);
    if (!UpdateAllBounds())
        return;
    if (!ContinueRequested) {
        NewVersion = 1;
        BeginPlay();
    } else {
        Sound::SetVolume(0);
        Sound::StopAll();
        // Must be cleared before RestartGame, whose AddMouseDownListener does nothing while it is
        // set.
        ContinueRequested = false;
        RestartGame();
    }
    if (GameOver)
        return;
    RemoveLoadingFrameListeners();
    GameState = GAME_STATE_PLAYING;
    LastSaveTime = LastKeptTime = Clock::Elapsed();
}

void Engine::BeginPlay()
{
    Inventario::ShowRollMessage();
    RefreshConditionalParts(true);
    if (curScene->SortAtStart)
        SortSceneDepths();
    for (Scene *scene : Scenes)
        scene->MoveWalkRangeBelowItems();
    if (Clip *animated = curScene->Movie->Child(curScene->AnimatedMovieName))
        animated->GoToAndStop(2);
    for (const Item *item : curScene->Characters)
        if (item->mc->Visible())
            if (SceneGroup *group = FindSceneGroupFor(item->mc->Name(), curScene->Name);
                group && group->CurrentScene != curScene->Name)
                group->SetCurrentScene(curScene->Name);
    AddAction("PROC_GAME_LOADING");
    curScene->StartScene(!curScene->AmbientalSound.empty());
    // With a StartFriend the mouse stays blocked, as PrepareScreens left it.
    if (curScene->StartFriend)
        StartFlow(curScene->StartFriend);
    else
        MouseBlocked = false;
    SetFrameRate(Main::InitialFrameRate);
}

void Engine::FinishGame(Word endLabel, Word endScene, bool stopAllSounds)
{
    ClearSlotFile();
    // The larger of NewVersion and 1 keeps the divisor below from being zero.
    if (NewVersion2 <= 1) // the score's own clock never ran
        NewVersion2 = std::max(NewVersion, 1L);
    constexpr double bestMinutes = 2000;
    // The smaller NewVersion2, the higher the score. 3000000 gives a quotient of 1, so 100 * 1001
    // + 20000 = 120100; 1500000 gives 120200. However long the game took, it does not fall below
    // 120000.
    Puntaje = Text::Round(100 * (bestMinutes * 60 * 25 / double(NewVersion2) + 1000)) + 20000;
    // The sum of the score's digits: 120100 gives 4.
    pais = 0;
    for (char digit : Text::FromNumber(Puntaje))
        pais += digit - '0';
    StopEngine("");
    Inventario::SetVisible(false);
    if (stopAllSounds)
        StopAllSounds();
    Stage::Root().GoToAndStop(endLabel, endScene);
    ShowAudioButton();
}
