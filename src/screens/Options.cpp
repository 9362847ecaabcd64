/*
 * Runs one clip that serves both as the options menu and as the notice that the game is being
 * saved. Init must come first, since the rest works on the clip it stores. Arrange decides what is
 * visible for either use from the game state, the build and the brand; Press ties the buttons to
 * settings, pages, saving and leaving. In play, the exit and the pages opened through OpenPage go
 * by way of SaveInPause.
 */
#include "screens/Options.h"
#include "clips/FrameScripts.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "screens/Developers.h"
#include "shell/AdsManager.h"
#include "shell/Links.h"

using namespace Engine;

static Clip *menu = nullptr; // the final screen has an mcExit of its own
// Arrange can move the button, so its first height is kept from Init for the way back.
static double continueY = 0; // of its button as drawn

static void Show(std::initializer_list<std::string_view> parts, bool visible)
{
    menu->ShowChildren(parts, visible);
}

static bool CanSave()
{
    return StoragePermitted && AutoSaveAllowed;
}

// A box with its tick is its second frame.
static void RefreshChecks()
{
    // The three reading times are compared with one mode, so at most one of them shows a tick.
    const std::pair<const char *, bool> boxes[] = {{"mcEfectoSonido", swSoundEffects},
                                                   {"mcSonidoAmbiental", swAmbientMusic},
                                                   {"mcAutoSave", swAutoSave},
                                                   {"mcShortTimeCheck", ReadingTimeMode == 0},
                                                   {"mcNormalTimeCheck", ReadingTimeMode == 1},
                                                   {"mcLongTimeCheck", ReadingTimeMode == 2}};
    for (const auto &[name, on] : boxes)
        menu->Child(name)->GoToAndStop(on ? 2 : 1);
}

void Options::Init(Clip &clip)
{
    menu = &clip;
    if (Clip *version = menu->Child("txtVersion"))
        version->SetText(Main::ReleaseText);
    continueY = menu->Child("mcContinue")->Y();
    Show({"mcSaving"}, false);
    RefreshChecks();
}

bool Options::IsOpen()
{
    // Also false before Init, so Press can be called when there is no menu yet.
    return menu && menu->Visible();
}

// As a menu, or with nothing but the word that the game is being saved.
static void Arrange(bool saving)
{
    // At the title no game is running, so the buttons for saving and for the bug report are left
    // out there.
    const bool inPlay = GameState != GAME_STATE_INTRO;
    // These parts depend on saving alone; those after them have conditions of their own.
    Show({"mcExitMovieBackground",
          "mcContinue",
          "mcPrivacyButton",
          "mcTikTok",
          "mcFacebook",
          "mcInstagram",
          "mcDrawingsSetup",
          "mcSetupTitle",
          "mcBordeSetupOptions",
          "mcEfectoSonido",
          "mcSoundEffectsLabel",
          "mcSonidoAmbiental",
          "mcAmbMusicLabel",
          "mcReadingTimeLabel",
          "mcShortTimeCheck",
          "mcShortReadingTimeLabel",
          "mcNormalTimeCheck",
          "mcNormalReadingTimeLabel",
          "mcLongTimeCheck",
          "mcLongReadingTimeLabel",
          "txtVersion"},
         !saving);
    Show({"mcExit"}, !saving && Main::IsAppBuild);
    Show({"mcAutoSave", "mcAutoSaveLabel"}, !saving && CanSave());
    Show({"mcSave"}, !saving && inPlay && CanSave());
    // Main::Ads can be null, so it is tested before its option is read.
    Show({"mcPrivacyOptionsButton"}, !saving && Main::Ads && Main::Ads->PrivacyOptionsAvailable);
    Show({"mcBugButton"}, !saving && inPlay && CanSave() && Main::OpenBugWindow);
    Show({"mcMarcoQuillmoor"}, !saving && Main::Quillmoor);
    const bool hasPage = Main::Quillmoor && !IsPausedFor(PauseFor::Save); // for saving from the menu
    // Saving shows exactly one of two notices: the full page for Quillmoor outside a Save pause,
    // mcSaving otherwise.
    Show({"mcSaving"}, saving && !hasPage);
    Show({"mcSavingExit", "mcSaveExitScreen"}, saving && hasPage);
    Show({"mcNotSaved"}, !saving && SaveFailed);
    // The height is set on each call, because the same clip serves the title and the game and
    // would otherwise keep the place it had last.
    if (Main::Quillmoor) // at its title it stands where the button to save does in play
        menu->Child("mcContinue")->SetY(inPlay ? continueY : menu->Child("mcSave")->Y());
    // This has to follow the calls of Show, which make the link buttons visible and would undo the
    // hiding.
    HideDeadLinks(*menu);
    menu->SetAlpha(1);
    menu->SetVisible(true);
}

void Options::Open()
{
    Arrange(false);
}

void Options::ShowSaving()
{
    Arrange(true);
}

void Options::Close()
{
    menu->SetVisible(false);
}

static void TranslateClip(Clip &clip)
{
    // Only a clip with a Spanish label is sent to a language. Its children are fetched after the
    // jump, because another frame can hold other clips.
    if (clip.HasLabel("Spanish"))
        Clips::GotoLanguage(clip);
    for (Clip *child : clip.Children())
        TranslateClip(*child);
}

void Options::Translate()
{
    TranslateClip(*menu);
}

// --- its buttons. Whatever the player changes is kept at once

static void Toggle(bool &option)
{
    // The option is the setting itself, passed by reference, so both the ticks and the saved
    // settings see the new value.
    option = !option;
    RefreshChecks();
    SaveSettings();
}

static void SetReadingTime(int mode)
{
    ReadingTimeMode = mode;
    RefreshChecks();
    SaveSettings();
}

static void Quit()
{
    // At the title there is no game to save and the program quits directly; in play the exit is
    // left to the end of the save.
    GameState == GAME_STATE_INTRO ? System::Quit(0) : SaveInPause(AfterSave::Quit);
}

// While the player is away, the system may end the game.
static void OpenPage(void (*page)())
{
    // The page is a plain function pointer, handed on to be opened once the game is saved, so it
    // cannot carry captured values.
    GameState == GAME_STATE_INTRO ? page() : SaveInPause(AfterSave::Menu, page);
}

bool Options::Press()
{
    if (!IsOpen())
        return false;
    PressButton(*menu, {{"mcBugButton", [] { OpenPage(Developers::OpenBugWindow); }}, // tells what the saved game holds
                        {"mcTikTok", [] { OpenPage(OpenTikTokPage); }},
                        {"mcFacebook", [] { OpenPage(OpenFacebookPage); }},
                        {"mcInstagram", [] { OpenPage(OpenInstagramPage); }},
                        {"mcPrivacyButton", OpenPrivacyPolicy},
                        {"mcPrivacyOptionsButton", [] { Main::Ads->PrivacyLoadConsentForm(); }},
                        {"mcExit", Quit},
                        {"mcEfectoSonido", [] { Toggle(swSoundEffects); }},
                        {"mcSonidoAmbiental", [] { Toggle(swAmbientMusic); }}, // heard when the menu closes
                        {"mcShortTimeCheck", [] { SetReadingTime(0); }},
                        {"mcNormalTimeCheck", [] { SetReadingTime(1); }},
                        {"mcLongTimeCheck", [] { SetReadingTime(2); }},
                        {"mcAutoSave", [] { Toggle(swAutoSave); }},
                        {"mcContinue", [] { RequestPauseToggle(); }},
                        {"mcSave", [] { SaveInPause(AfterSave::GoOn); }}});
    // True even when no button was hit, so a tap beside the buttons counts as taken too.
    return true;
}
