/*
 * Brings the program from its folders to the title and on into the game's frame. Main::Open reads
 * drawings, texts and sounds and starts the stage only if nothing was wrong; mistakes travel back
 * as text, and an empty one means success. After that the root timeline has control: the
 * preloader's steps start the engine and wait for adverts, then the frame functions at the end
 * prepare title, game and final screen. LoadHouse takes a shorter way, without sound, and loads
 * the rooms in a plain loop.
 */
#include "engine/StartUp.h"
#include "clips/FrameScripts.h"
#include "engine/AppEvents.h"
#include "engine/FrameTick.h"
#include "engine/InitEngine.h"
#include "engine/Loader.h"
#include "engine/Pause.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Main.h"
#include "rooms/Rooms.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/TextLayout.h"
#include "save/Files.h"
#include "save/SaveState.h"
#include "screens/Adverts.h"
#include "screens/Developers.h"
#include "screens/FinalScreen.h"
#include "shell/AdsManager.h"
#include "shell/HostPage.h"
#include "text/Languages.h"
#include "text/Translations.h"
#include <algorithm>
#include <filesystem>

const std::string Main::SourceFolder = SOURCE_FOLDER, Main::BuildFolder = BUILD_FOLDER;

std::string Main::FindFolder()
{
    std::error_code error;
    // A program at /opt/game/bin/play looks below /opt/game/share, two levels up from its own
    // path.
    auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    auto installed = program.parent_path().parent_path() / "share/brambleton";
    // The folder counts as installed only if it holds "art". With an error code passed in, a
    // failing test answers false instead of throwing, and the source folder is taken.
    return std::filesystem::exists(installed / "art", error) ? installed.string() : SourceFolder;
}

static void InitStage()
{
    Stage::SetFrameRate(Main::InitialFrameRate);
    Stage::Root().Stop();
}

// Generated files lie in the build folder when running from the sources, and next to the art when
// installed. Folder must be set before this is called.
std::string Main::Made(const std::string &name)
{
    return (Folder == SourceFolder ? BuildFolder : Folder) + "/" + name;
}

// Clips of the root timeline without which the code can't go on, by the label of their frame.
static const std::pair<const char *, std::vector<std::string_view>> neededClips[] = {
    {"BeginGame2", {"mcPresentation", "mcExit", "mcSetupGame"}},
    {"BeginGame",
     {"mcMain",         "mcGameLoader",    "mcCortina",   "mcFondoInventario", "mcBox1",     "mcTimer",     "mcTimer2",
      "mcXFiles",       "mcHintButton",    "mcPopUp",     "mcPopUp2",          "mcFondo",    "mcScreen",    "mcPerdiste",
      "mcDialogWindow", "mcMenuInv",       "mcMenuScene", "mcStageLoader",     "mcExit",     "mcIntroHint", "mcNoInternet",
      "mcViewHint",     "mcLoadingReward", "mcAdIntro",   "mcTestAd",          "mcSetupGame"}},
    {"Ganaste", {"btnAudio", "mcExit"}}};

static std::string CheckRoot(const std::string &file)
{
    const Drawing *root = Drawings::InFile("screens/root.svg");
    if (!root)
        return file + ": there is no drawing \"root\"";
    for (const auto &[label, names] : neededClips) {
        const int frame = root->LabelFrame(label);
        // LabelFrame answers 0 for a label that is not there.
        if (frame == 0)
            return file + ": there is no frame " + label;
        const Drawing::Frame &shown = root->OnFrame(frame);
        // A placed clip holds just an index into the root's children, so the name is looked up
        // there. The first one missing ends the check.
        for (const std::string_view name : names)
            if (std::none_of(shown.begin(), shown.end(),
                             [&](const Drawing::Placed &placed) { return root->children[placed.child].name == name; }))
                return file + ": there is no " + std::string(name) + " on frame " + label;
    }
    return "";
}

static std::string ReadDrawings(const std::string &folder)
{
    // All three run, in this order, before the loop looks at the first result. A failure in one
    // doesn't keep the next from loading; the earliest mistake is the one reported.
    for (std::string mistake : {TextLayout::Open(), Drawings::Load(folder + "/art"), Translations::Load(folder + "/texts")})
        if (!mistake.empty())
            return mistake;
    // Reads the root from the loaded drawings, so it has to come after them.
    return CheckRoot(folder + "/art/screens/root.svg");
}

static void StartStage()
{
    Clips::AttachFrameScripts();
    Stage::Start(InitStage);
}

std::string Main::Open(const std::string &folder, Sound::Device device)
{
    // Made reads this a few lines further down, for the sounds.
    Folder = folder;
    std::string mistake = ReadDrawings(folder);
    if (mistake.empty())
        mistake = Sound::Open(Made("sounds"), device);
    if (mistake.empty())
        mistake = Engine::CheckFloors();
    if (mistake.empty()) {
        Sound::Prepare(TitleMusic);
        StartStage();
    }
    return mistake;
}

// Jumps past the title to the game's frame and ticks without waiting for displayed frames. The
// loop ends when LoadingStage has passed the last stage or the game is over, so a room that can't
// be loaded doesn't hang it.
std::string Main::LoadHouse()
{
    Folder = SourceFolder;
    if (std::string mistake = ReadDrawings(Folder); !mistake.empty())
        return mistake;
    StartStage();
    Stage::Root().GoToAndStop("BeginGame");
    while (Engine::LoadingStage <= Engine::LastLoadingStage && !Engine::GameOver)
        Engine::RunTick();
    return Engine::GameOver ? "The rooms can't be loaded" : "";
}

// --- frame 1: everything that must be there before the title

static void StartEngine()
{
    // Set first, so that the next preloader step doesn't register everything again.
    Main::RootReady = true;
    Engine::RegisterAppEvents();
    Engine::AddLoadingFrameListeners();
    Main::DeviceLanguage = Main::IsAppBuild ? Engine::LanguageOfDevice(System::Language()) : HostPage::Language();
    Adverts::Start();
}

void Main::PreloaderStep(Clip &preloader)
{
    if (!RootReady)
        StartEngine();
    // Asked again at each step until the storage is ready.
    if (!Engine::StorageReady)
        Engine::InitStorageFolders();
    // Ads is touched only when adverts are enabled. The comma with void() lets a function without
    // a result return in the same statement.
    if (!AdsEnabled || !(Ads->AwaitsConsent() || Adverts::ComesBeforeTitle()))
        return Stage::Root().GoToAndPlay(2), void();
    // Two steps make one percent: step 7 shows 3 %, step 50 shows 25 %. From step 198 on it stays
    // at 99 %.
    static int steps = 0; // every wait is over before this is at its end
    preloader.Child("mcLoader")->Child("txtPorcentaje")->SetText(std::to_string(std::min(++steps / 2, 99)) + " %");
}

// --- the frames after it

void Main::OpenStorageFrame(Clip &)
{
    Engine::InitStorageAccess();
}

void Main::ChooseFrame(Clip &root)
{
    root.GoToAndStop(DevShortcuts ? "BeginGame" : "BeginGame2");
}

static void PrepareFrame(Clip &root)
{
    root.Listen(EventType::Release, Engine::OnMouseUp);
    // CheckRoot has demanded both clips on the title's frame and on the game's, so neither is
    // tested for null.
    root.Child("mcExit")->SetVisible(false);
    root.Child("mcSetupGame")->SetVisible(true);
    Developers::Begin();
}

void Main::TitleFrame(Clip &root)
{
    root.Stop();
    PrepareFrame(root);
}

void Main::GameFrame(Clip &root)
{
    PrepareFrame(root);
    root.Child("mcStageLoader")->SetVisible(true);
    AddHints();
    // A second arrival at this frame would stop the engine, as InitEngine accepts one run only.
    Engine::InitEngine();
}

void Main::EndFrame(Clip &)
{
    FinalScreen::Begin();
}
