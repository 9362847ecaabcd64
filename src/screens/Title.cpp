/*
 * Runs the title: each page is a frame of mcPresentation, ShowPage moves between them, and the
 * Init functions set up what a page shows. Press sends a tap to the buttons of the current page.
 * The handlers either change the page or leave through BeginGame, with NewGameChosen or
 * ContinueRequested set beforehand to say which game is wanted. HowToPlayRequested and
 * mayAskForLanguage carry choices from one page to another.
 */
#include "screens/Title.h"
#include "interaction/Buttons.h"
#include "model/Main.h"
#include "model/Music.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/Files.h"
#include "save/SaveState.h"
#include "save/Settings.h"
#include "save/Slot.h"
#include "screens/Options.h"
#include "shell/HostPage.h"
#include "shell/Links.h"
#include "text/Languages.h"
#include <algorithm>
#include <string>
#include <utility>

using namespace Engine;

static bool HowToPlayRequested = false; // the instructions are only read: no game begins after them

// The numbers must match the frames of the clip. The enum is unscoped, so a plain Language here
// means page 4, and the player's language has to be written Main::Language.
enum Page // frames of mcPresentation
{
    Intro = 1,
    Confirmation = 2,
    Instructions = 3,
    Language = 4,
    Incompatible = 6,
    AlreadyOpen = 7
};

// The clip is used without a test, so call this only while the title is on the root.
static void ShowPage(Page page)
{
    Stage::Root().Child("mcPresentation")->GoToAndStop(page);
}

void Title::BeginGame()
{
    Stage::Root().GoToAndStop("BeginGame");
}

// --- main menu

// Many pages are in English whoever reads them. Who has not been here lately confirms it before the menu comes.
static bool mayAskForLanguage = true;

// The order of the tests matters: the single chance is used up only in an English build for the
// web, but then even if the last visit was 3 minutes ago and nothing is asked.
static bool MustAskForLanguage()
{
    return !Main::IsAppBuild && Main::Language == "English" && std::exchange(mayAskForLanguage, false) &&
           HostPage::MinutesSinceVisit() > 5;
}

// Each early return leaves the menu unprepared, because another page takes its place. The visit
// time is kept only after MustAskForLanguage has read the old one; the other way round, the last
// visit would always seem to be just now.
void Title::InitMenu(Clip &title)
{
    title.Stop();
    Stage::Root().ShowChildren({"mcCompanyLogo"}, false); // it has been there while the game loaded
    if (IsAlreadyOpen)
        return ShowPage(AlreadyOpen);
    if (MustAskForLanguage())
        return ShowPage(Language);
    if (!Main::IsAppBuild) {
        HostPage::KeepVisitTime();
        title.ShowChildren({"mcRateIntro", "mcMoreGames"}, false);
    }
    title.ShowChildren({"mcTextoBotonJugar"}, !SavedGameFound);
    title.ShowChildren({"mcTextoBotonContinuarJuego", "mcTextoNuevoJuego"}, SavedGameFound);
    title.ShowChildren({"btnMainNuevoJuego"}, SavedGameFound || Main::Quillmoor);
    if (Main::Quillmoor) { // there a button of its own continues; that for a new game stands in its place until there is one
        title.ShowChildren({"btnMainJugar"}, false);
        title.ShowChildren({"btnMainContinuar"}, SavedGameFound);
        title.Child("btnMainNuevoJuego")->GoToAndStop(SavedGameFound ? "Normal" : "Sola");
    }
    HideDeadLinks(title);
    PlayMenuMusic();
    // This also stores a language chosen in PressLanguage, which comes back to this page.
    SaveSettings();
}

// The game itself begins when the player leaves the instructions, in OnInstructionsBack.
static void BeginNewGame()
{
    NewGameChosen = true;
    ShowPage(Instructions);
}

// Serves both the play and the continue button: without a saved game it starts a new one, with a
// usable one it continues, and with an unusable one it shows the Incompatible page.
static void PlayOrContinue()
{
    if (!SavedGameFound)
        return BeginNewGame();
    if (!CanContinueSavedGame()) {
        ShowPage(Incompatible);
        return Stage::Root().Child("mcPresentation")->ShowChildren({"mcIncompatibleArchivo"}, !IsSavedGameGone());
    }
    ContinueRequested = true;
    Title::BeginGame();
}

// Without a saved game there is nothing to lose, so no question is needed. Only Quillmoor shows
// this button in that case.
static void AskNewGameConfirmation()
{
    if (Main::Quillmoor && !SavedGameFound)
        BeginNewGame();
    else
        ShowPage(Confirmation);
}

static void OnConfirmYes()
{
    DeleteSavedGame();
    BeginNewGame();
}

// Unlike OnConfirmYes, this goes straight into the game, without the instructions.
static void OnIncompatibleContinue()
{
    DeleteSavedGame();
    NewGameChosen = true;
    Title::BeginGame();
}

// --- instructions

static void OnMainHowToPlay()
{
    HowToPlayRequested = true;
    ShowPage(Instructions);
}

void Title::InitInstructions(Clip &title)
{
    // Saving doubles as a test: if the settings can't be written, the player is told here, before
    // the game begins.
    title.ShowChildren({"mcNoSeGuarda"}, !SaveSettings());
    if (const Clip *panel = title.Child("mcComoJugarQuillmoor")) {
        panel->ShowChildren({"mcBotonMenuPrincipal"}, HowToPlayRequested);
        panel->ShowChildren({"mcBotonJugar"}, !HowToPlayRequested);
    }
}

static void OnInstructionsBack()
{
    // Reading the flag also clears it, so a new game chosen later does begin after the
    // instructions.
    if (std::exchange(HowToPlayRequested, false))
        ShowPage(Intro);
    else
        Title::BeginGame();
}

// --- languages

void Title::InitLanguages(Clip &title)
{
    // Whoever opens this page by hand has answered the question too, and choosing English here
    // does not bring it back.
    mayAskForLanguage = false;
    const auto offered = OfferedLanguages();
    Clip &names = *title.Child("mcLanguages");
    // The frame is the place in Languages, counted from 1. Languages that are not offered count as
    // well, so the order of the list must match the frames of mcLanguages.
    for (int number = 1; const LanguageInfo &language : Languages) {
        if (language.Name == Main::Language)
            names.GoToAndStop(number); // marks it
        number++;
    }
    for (const LanguageInfo &language : Languages) {
        const std::string name(language.Name);
        const bool shown = std::find(offered.begin(), offered.end(), name) != offered.end();
        title.ShowChildren({"btn" + name}, shown);
        names.ShowChildren({"mcLangText" + name}, shown);
    }
}

// Only offered languages are tested, as the buttons of the others are hidden. It returns at the
// first one pressed.
static void PressLanguage(const Clip &title)
{
    for (const std::string &name : OfferedLanguages())
        if (IsPressed(title.Child("btn" + name))) {
            OpenGamePage(name);
            SetLanguage(name);
            Options::Translate();
            return ShowPage(Intro); // which keeps the choice, for the other page too
        }
}

// --- taps

bool Title::Press()
{
    const Clip *shown = Stage::Root().Child("mcPresentation");
    if (!shown)
        return false;
    const Clip &title = *shown;
    // The frame is read once, so a tap that changes the page is not tried again on the new one.
    switch (title.Frame()) {
    case Intro:
        PressButton(title, {{"mcBotonFacebook", OpenFacebookPage},
                            {"mcTikTok", OpenTikTokPage},
                            {"mcFacebookIntro", OpenFacebookPage},
                            {"mcBotonInstagram", OpenInstagramPage},
                            {"mcInstagramIntro", OpenInstagramPage},
                            {"mcRateIntro", OpenStoreAppPage},
                            {"mcMoreGames", OpenMoreGamesPage},
                            {"btnMainComoJugar", OnMainHowToPlay},
                            {"mcIdiomas", [] { ShowPage(Language); }},
                            {"btnMainJugar", PlayOrContinue},
                            {"btnMainNuevoJuego", AskNewGameConfirmation},
                            {"btnMainContinuar", PlayOrContinue},
                            {"mcSiteButton", OpenPublisherSite}});
        break;
    case Confirmation:
        PressButton(title, {{"mcConfirmacionSI", OnConfirmYes}, {"mcConfirmacionNO", [] { ShowPage(Intro); }}});
        break;
    case Instructions:
        PressButton(title, {{"btnVolverIntro", OnInstructionsBack}});
        break;
    case Language:
        PressLanguage(title);
        break;
    case Incompatible:
        PressButton(title, {{"btnIncompatibleMainContinuar", OnIncompatibleContinue}});
        break;
    case AlreadyOpen:
        PressButton(title, {{"btnCerrar", [] { System::Quit(0); }}});
    }
    // True even if the tap hit no button: while the title is there, the tap belongs to it.
    return true;
}
