#include "engine/AppEvents.h"
#include "engine/Pause.h"
#include "model/Engine.h"
#include "model/FrameRate.h"
#include "model/Main.h"
#include "model/Music.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "shell/Device.h"
#include "shell/Key.h"
#include "shell/Links.h"
#include "shell/Log.h"
#include "tasks/Scheduler.h"
#include <utility>

using namespace Engine;

// Some phones come back from another program with the picture askew: it is turned there and back once more.
static void LieDownAgain()
{
    Main::Phone->Turn(false);
    SetFrameRate(Main::InitialFrameRate);
    System::Later([] {
        Main::Phone->Turn(true);
        System::Later([] {
            Main::Phone->Turn(false);
            if (GameState == GAME_STATE_PAUSED)
                SetFrameRate(1);
        });
    });
}

static bool backKeyHeld = false; // it repeats, and the game is dimmed

static bool LetGoOfBackKey()
{
    if (backKeyHeld)
        Stage::Root().SetAlpha(1);
    return std::exchange(backKeyHeld, false);
}

static void OnAppActivate(Event &)
{
    if (std::exchange(ExternalLinkOpened, false))
        LieDownAgain();
    if (GameOver)
        return SetMasterVolume(0); // the final screen falls silent
    AppActive = true;
    if (Stage::Root().Shows("mcAdIntro"))
        SetFrameRate(Main::InitialFrameRate);
    if (IsPausedFor(PauseFor::Advert))
        Adverts::GoOn();
}

static void OnAppDeactivate(Event &)
{
    LetGoOfBackKey(); // nobody will tell when it is released
    if (ExternalLinkOpened)
        Main::Phone->Turn(true);
    if (GameOver)
        return SetMasterVolume(0); // the final screen falls silent
    AppActive = false;
    SavedFlowFriend = curFlowFriend;
    PauseWithoutFocus();
    if (!Main::IsAppBuild) // a page is closed without asking
        SaveAtOnce();
}

// By its cross or with the whole system. When the game can't be kept, the menu says so first, and a second try ends it.
static void OnAppExiting(Event &event)
{
    const bool failedBefore = SaveFailed;
    if (!GameOver) {
        PauseWithoutFocus();
        SaveAtOnce();
    }
    event.prevented = SaveFailed && !failedBefore;
    if (event.prevented)
        Stage::AskForRedraw();
    FlushLog();
}

// --- the back key opens and closes the menu. Held down it repeats, and the menu follows when it is released.

static void OnKeyDown(Event &event)
{
    event.prevented = event.stopped = true;
    if (event.keyCode != Key::ESCAPE || Adverts::IsOpen() || GameOver || backKeyHeld)
        return;
    static double lastBackKeyTime = 0;
    constexpr double repeating = 100; // milliseconds between two of a held key
    double now = Clock::Now();
    backKeyHeld = now - lastBackKeyTime < repeating;
    lastBackKeyTime = now;
    if (backKeyHeld)
        Stage::Root().SetAlpha(.5);
    else
        RequestPauseToggle();
}

static void OnKeyUp(Event &event)
{
    event.prevented = event.stopped = true;
    if (event.keyCode == Key::ESCAPE && LetGoOfBackKey() && !Adverts::IsOpen())
        RequestPauseToggle();
}

void Engine::RegisterAppEvents()
{
    Clip &application = Stage::Top();
    application.Listen(EventType::Activate, OnAppActivate);
    application.Listen(EventType::Deactivate, OnAppDeactivate);
    application.Listen(EventType::Exiting, OnAppExiting);
    application.Listen(EventType::KeyDown, OnKeyDown);
    application.Listen(EventType::KeyUp, OnKeyUp);
}
