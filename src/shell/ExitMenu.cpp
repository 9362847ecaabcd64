/*
 * Runs the options and exit menu: it shows the controls that the game state and the right to save
 * allow, and turns taps into settings, saves and pages. InitExitMenu must come first, since the
 * other functions reach the clip through ExitMenuMovie unchecked. Leaving the game from a pause
 * goes by way of StartMenuSave, which only raises a request; the flags set after it tell what is
 * to follow the save.
 */
#include "shell/ExitMenu.h"
#include "clips/FrameScripts.h"
#include "engine/Engine.h"
#include "engine/FrameTick.h"
#include "engine/Main.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "shell/Links.h"

using namespace Engine;

static void Show(std::initializer_list<std::string_view> parts, bool visible)
{
    ExitMenuMovie->ShowChildren(parts, visible);
}

static bool CanSave()
{
    return StoragePermitted && AutoSaveAllowed;
}

// A box with its tick is its second frame.
static void RefreshOptionChecks()
{
    // Of the three reading times at most one is ticked: mode 1 puts them on frames 1, 2 and 1.
    const std::pair<const char *, bool> boxes[] = {{"mcEfectoSonido", swSoundEffects},
                                                   {"mcSonidoAmbiental", swAmbientMusic},
                                                   {"mcAutoSave", swAutoSave},
                                                   {"mcShortTimeCheck", ReadingTimeMode == 0},
                                                   {"mcNormalTimeCheck", ReadingTimeMode == 1},
                                                   {"mcLongTimeCheck", ReadingTimeMode == 2}};
    for (const auto &[name, on] : boxes)
        ExitMenuMovie->Child(name)->GoToAndStop(on ? 2 : 1);
}

void Engine::InitExitMenu(Clip &menu)
{
    ExitMenuMovie = &menu;
    // A menu without a version text is accepted; the option boxes must exist, as
    // RefreshOptionChecks doesn't test for them.
    if (Clip *version = menu.Child("txtVersion"))
        version->SetText(Main::ReleaseText);
    Show({"mcPrivacyOptionsButton", "mcSaving"}, false); // a desktop asks for no consent
    RefreshOptionChecks();
}

static void ShowOptionControls(bool shown)
{
    Show({"mcSetupTitle", "mcBordeSetupOptions", "mcEfectoSonido", "mcSoundEffectsLabel", "mcSonidoAmbiental", "mcAmbMusicLabel",
          "mcReadingTimeLabel", "mcShortTimeCheck", "mcShortReadingTimeLabel", "mcNormalTimeCheck", "mcNormalReadingTimeLabel",
          "mcLongTimeCheck", "mcLongReadingTimeLabel", "txtVersion"},
         shown);
    Show({"mcAutoSave", "mcAutoSaveLabel"}, shown && CanSave());
}

void Engine::ShowExitMenuButtons(bool shown)
{
    const bool atTitle = GameState == GAME_STATE_INTRO;
    // At the title these two stay even when shown is false, and the links below are left as they
    // were.
    Show({"mcContinue", "mcExit"}, shown || atTitle);
    Show({"mcSave"}, shown && !atTitle && CanSave());
    if (!atTitle)
        Show({"mcPrivacyButton", "mcTikTok", "mcFacebook", "mcInstagram", "mcDrawingsSetup"}, shown);
    ShowOptionControls(shown);
}

void Engine::ShowExitMenu()
{
    ExitMenuMovie->SetVisible(true);
    ExitMenuMovie->SetAlpha(1);
    ShowExitMenuButtons(true);
}

static void Translate(Clip &clip)
{
    // A label "Spanish" marks a clip that has language frames. The children are visited in either
    // case, since they may have frames of their own.
    if (clip.HasLabel("Spanish"))
        Clips::GotoLanguage(clip);
    for (Clip *child : clip.Children())
        Translate(*child);
}

void Engine::TranslateExitMenu()
{
    Translate(*ExitMenuMovie);
}

// --- its buttons. Whatever the player changes is kept at once

static void Toggle(bool &option)
{
    option = !option;
    RefreshOptionChecks();
    SaveSettings();
}

static void SetReadingTime(int mode)
{
    ReadingTimeMode = mode;
    RefreshOptionChecks();
    SaveSettings();
}

// The pause saves the game with its next frames, and the tick goes on from there.
void Engine::StartMenuSave()
{
    SetFrameRate(Main::InitialFrameRate);
    ShowExitMenuButtons(false);
    Show({"mcSaving"}, true);
    // The frame count starts from zero before the request is raised, so the count of an earlier
    // save cannot carry over.
    SaveRequestFrames = 0;
    SaveRequested = true;
}

static void Quit()
{
    // From the title the program ends at once, with no save.
    if (GameState == GAME_STATE_INTRO)
        return System::Quit(0);
    StartMenuSave();
    // This must follow StartMenuSave, which sets the initial rate and would undo the 50.
    SetFrameRate(50); // the sooner it is over
    ExitAfterSave = true;
}

// While the player is away, the system may end the game.
static void OpenPage(void (*page)())
{
    if (GameState == GAME_STATE_INTRO)
        return page();
    StartMenuSave();
    ExitMenuAfterSave = true;
    // From a pause the page isn't opened here, only kept as a function pointer for after the save.
    PageAfterSave = page;
}

void Engine::PressExitMenu()
{
    // The privacy policy opens directly from a pause too, without the save that OpenPage asks for.
    PressButton(*ExitMenuMovie, {{"mcTikTok", [] { OpenPage(OpenTikTokPage); }},
                                 {"mcFacebook", [] { OpenPage(OpenFacebookPage); }},
                                 {"mcInstagram", [] { OpenPage(OpenInstagramPage); }},
                                 {"mcPrivacyButton", OpenPrivacyPolicy},
                                 {"mcExit", Quit},
                                 {"mcEfectoSonido", [] { Toggle(swSoundEffects); }},
                                 {"mcSonidoAmbiental", [] { Toggle(swAmbientMusic); }}, // heard when the menu closes
                                 {"mcShortTimeCheck", [] { SetReadingTime(0); }},
                                 {"mcNormalTimeCheck", [] { SetReadingTime(1); }},
                                 {"mcLongTimeCheck", [] { SetReadingTime(2); }},
                                 {"mcAutoSave", [] { Toggle(swAutoSave); }},
                                 {"mcContinue", RequestPauseToggle},
                                 {"mcSave", StartMenuSave}});
}
