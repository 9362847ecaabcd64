/*
 * Readies the engine when the root reaches the game's frame. It hides what play does not show yet,
 * resets volume and frame rate, prepares language and screens, and then hangs the frame tick on
 * mcMain and the press listener on the root. Order counts: DialogWindow has to be found before the
 * branding step reads it.
 */
#include "engine/InitEngine.h"
#include "engine/FrameTick.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/FrameRate.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "save/SaveState.h"
#include "screens/Conversation.h"
#include "screens/FullScreen.h"
#include "screens/PopUp.h"
#include "text/Languages.h"

using namespace Engine;

// What the root shows as drawn but a game begins without. Some are not drawn in every layout.
static void HideScreensAndPanels()
{
    Stage::Root().ShowChildren({"mcTimer",           "mcTimer2",        "mcDialogWindow",   "mcTestAd",      "mcTimerB",
                                "mcHintButton",      "mcAdIntro",       "mcSkipIntroText",  "mcXFiles",      "mcMarcoQuillmoor1",
                                "mcMarcoQuillmoor2", "mcLoadingReward", "mcIntroHint",      "mcViewHint",    "mcNoInternet",
                                "mcBlackFade",       "mcAdBackground",  "mcCuartoTemplate", "mcMsgInvBorde", "btnAudio2"},
                               false);
}

// Words and logos that depend on language and brand.
static void InitBrandingAndHintClips()
{
    Clip &root = Stage::Root();
    auto show = [](Clip *clip, const std::string &frame) {
        // A clip that this layout lacks comes in as null and is passed over.
        if (clip)
            clip->GoToAndStop(frame);
    };
    show(DialogWindow->Child("mcDialogHelp"), Main::Language);
    show(root.Child("mcUlvenorCompany"), Main::GameServer);
    root.ShowChildren({"mcUlvenorCompany"}, !Main::Quillmoor);
    // Neither panel is tested for null, because CheckRoot has already demanded both on the frame
    // BeginGame.
    for (const char *panel : {"mcIntroHint", "mcViewHint"})
        root.Child(panel)->ShowChildren({"mcMarcoQuillmoor2"}, Main::Quillmoor);
    if (const Clip *surround = root.Child("mcFondoNegro"))
        show(surround->Child("mcCortina"), Main::Quillmoor ? "1" : "2");
    if (const Clip *view = root.Child("mcViewHint")) {
        Clip *hints = view->Child("mcHints");
        if (!hints)
            return StopEngine("mcViewHint has no mcHints");
        hints->GoToAndStop(1);
    }
}

void Engine::InitEngine()
{
    if (Started)
        return StopEngine("the game was begun twice");
    HideScreensAndPanels();
    if (NewGameChosen || Main::DevShortcuts)
        StartRelease = Main::ReleaseText;
    Main::OpenBugWindow = Main::IsForDevelopers();
    Sound::SetVolume(1);
    GameFrameRate = TestFrameRate = Main::InitialFrameRate;
    if (AutoSaveAllowed && Main::DevShortcuts)
        StoragePermitted = true;
    DialogWindow = Stage::Root().Child("mcDialogWindow");
    MakePlaceholders();
    ApplyLanguage();
    PopUp::Init();
    FullScreen::Init();
    AddMouseDownListener();
    ListenUntilStop(*Stage::Root().Child("mcMain"), EventType::ExitFrame, [](Event &) { RunTick(); });
    // PressPauseButton runs a tick of its own only once this is set.
    Started = true;
    InitBrandingAndHintClips();
}

// In a continued game the call from InitEngine adds nothing. StartPlaying clears
// ContinueRequested, and RestartGame then calls this again. RestartGame needs it after a pause,
// too, since the pause takes OnMouseDown off the root.
void Engine::AddMouseDownListener()
{
    if (!ContinueRequested)
        ListenUntilStop(Stage::Root(), EventType::Press, OnMouseDown);
}
