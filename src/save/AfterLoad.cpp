#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "model/PlayingClips.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "save/Entries.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/PopUp.h"
#include "screens/SkipIntro.h"
#include "tasks/Scheduler.h"
#include <algorithm>

// A load only gives things back the values that they had. What follows from these is worked out here, in this order.

using namespace Engine;

static void RestoreWalks()
{
    for (MovieCharacter *character : MovieCharacters) {
        character->swWalking = character->swWalking && character->CurItem;
        if (character->swWalking)
            AddWalkingCharacter(*character);
    }
    std::erase_if(WalkingMovieCharacters, [](const MovieCharacter *character) { return !character->swWalking; });
}

static void RestoreTimerPanels()
{
    for (const auto &[name, state] : {std::pair("mcTimer", &mcTimer), {"mcTimerB", &mcTimerB}, {"mcTimer2", &mcTimer2}}) {
        Clip *timer = Stage::Root().Child(name);
        if (!timer)
            continue;
        timer->SetVisible(state->visible);
        if (state->alpha)
            timer->SetAlpha(*state->alpha);
        if (Clip *text = timer->Child("txtTimer"); text && state->text)
            text->SetText(*state->text);
    }
    if (Main::isLocal)
        for (const auto &[name, shown] : {std::pair("btnTimerContinuar", btnContinuarVisible),
                                          {"btnTimerAlcanzar", btnAlcanzarVisible},
                                          {"btnTimerPausar", btnPausarVisible}})
            Stage::Root().ShowChildren({name}, shown);
}

// Whom the player leads takes no taps, all other characters do when something comes of them. Other releases have marked the
// things that answer.
void Engine::RestoreInput()
{
    const bool marked = std::any_of(Items.begin(), Items.end(), [](const Item *item) { return item->MustActivateEvents; });
    for (Item *item : Items) {
        if (!item->mc || item->Tipo == 'T')
            continue;
        if (item->IsCharacter && !item->MouseClickBlocked)
            item->HasMouseEvents = !item->ActiveCharacter && item->MouseFriend && !item->MouseFriend->Tasks.empty();
        else if (marked)
            item->HasMouseEvents = item->MustActivateEvents;
        else if (!item->MouseFriend || !SavedNames::Knew(*item->MouseFriend)) // what answers has changed
            item->HasMouseEvents = item->MouseFriend && !item->MouseEventsDisabled;
    }
    for (Item *item : Items)
        item->MustActivateEvents = false;
    if (!curFlowFriend) // the story that held the player back may be gone
        MouseBlocked = false;
}

// No advert is waited for any longer: its flow goes on.
static void ForgetAdverts()
{
    FinishAdTasks();
    RequestAdTask = ShowAdTask = nullptr;
    Adverts::InPrevAdIntroTimer = Adverts::InAdIntroTimer = false;
}

// Six releases could leave the way into the spider's room unfinished.
static void RepairOldGame()
{
    const Item *door = FindItem("PUERTA_ARANA");
    Friend *way = door ? door->GetFriend("MOUSECUARTOPREVIOARANA") : nullptr;
    const Task *walk = way ? way->GetTask("CAMINAR_PUERTA_ARANA") : nullptr;
    const bool mayHaveIt = Word(LastSavedRelease).IsOneOf({"1.0.13", "1.0.14", "1.0.20", "1.0.21", "1.0.22", "1.0.23"});
    if (mayHaveIt && walk && walk->State == Task::Idle)
        EndFlow(*way);
}

static void ShowCurrentRoom()
{
    curScene->Movie->SetVisible(true);
    if (PrevScene && PrevScene != curScene)
        PrevScene->Movie->SetVisible(false);
    LightExits();
    Stage::Root().ShowChildren({"mcMarcoQuillmoor1"}, QuillmoorSmallMaskVisible);
    Stage::Root().ShowChildren({"mcMarcoQuillmoor2"}, QuillmoorLargeMaskVisible);
    if (Clip *menu = Stage::Root().Child("mcExit"))
        if (Clip *version = menu->Child("txtVersion"))
            version->SetText(StartRelease == Main::ReleaseText && LastSavedRelease == Main::ReleaseText
                                 ? Main::ReleaseText
                                 : StartRelease + "-" + LastSavedRelease + "-" + Main::ReleaseText);
}

void Engine::RestoreScreens()
{
    RestoreWalks();
    Inventario::Restore();
    RestoreInput();
    RefreshVarClips();
    RestoreTimerPanels();
    PopUp::Restore();
    Conversation::Restore();
    FullScreen::Restore();
    SkipIntro::Restore();
    BarMenu::Restore();
    for (Scene *scene : Scenes)
        scene->MoveWalkRangeBelowItems();
    PutThingsOnFloors();
    LoadHintsCache();
    ForgetAdverts();
    RepairOldGame();
    ShowCurrentRoom();
}
