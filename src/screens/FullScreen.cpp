/*
 * Shows one root clip at a time over the room for a task, and finishes that task when the player
 * closes the clip or its frames run out. Begin swaps ScreenTask before it finishes the old task,
 * and End relies on that order to tell a replaced screen from the open one. curMovieScreen
 * remembers the clip even after its task is gone. The keypad adds a typed code, held apart from
 * its clip so that it can be restored.
 */
#include "screens/FullScreen.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Music.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "screens/Bar.h"
#include "screens/BarMenu.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"
#include <utility>

using namespace Engine;

static constexpr std::string_view Keypad = "mcIngresoCodigo"; // no story opens it
static constexpr std::string_view KeypadResult = "CLAVE_INGRESADA";
// Held so that Close can stop it; null when there is nothing to stop.
static SoundChannel *loseSound = nullptr;

void FullScreen::Init()
{
    for (std::string_view name : {std::string_view("mcScreen"), std::string_view("mcPerdiste"), Keypad})
        if (Clip *screen = Stage::Root().Child(name)) {
            screen->SetVisible(false);
            screen->Stop();
        }
}

bool FullScreen::Covers()
{
    const Clip &root = Stage::Root();
    return root.Shows("mcScreen") || root.Shows("mcPerdiste") || root.Shows("mcAdIntro"); // before an advert
}

static void Type(std::string_view code)
{
    // The string is the real value; the text field only mirrors it and may be missing.
    FullScreen::TextoIngresoCodigo = code;
    const Clip *keypad = Stage::Root().Child(Keypad);
    if (Clip *typed = keypad ? keypad->Child("txtCodigo") : nullptr)
        typed->SetText(code);
}

static void Open(Task &task, Clip &screen)
{
    const std::string label = task.Resolve(task.FrameLabel);
    bool found = true;
    if (!label.empty()) {
        if (screen.FrameCount() > 1 && screen.Frame() != 1)
            screen.GoToAndStop(1);
        found = screen.GoToAndStop(label);
    }
    // A label that was not found also keeps the lose sound silent. With no label at all, found
    // stays true.
    if (screen.Name() == "mcPerdiste" && found && GameState == GAME_STATE_PLAYING) {
        StopAllSounds();
        loseSound = PlayLibrarySound("Pierde", {.isEffect = true});
    }
    if (screen.Name() == Keypad) {
        Type("");
        SetVar(KeypadResult, "UNDEFINED");
    }
    if (task.swScreenBackdrop)
        Stage::Root().ShowChildren({"mcFondo"}, true);
    screen.SetVisible(true);
    FullScreen::curMovieScreen = FullScreen::LastMovieScreen = &screen;
}

void FullScreen::Begin(Task &task)
{
    // END opens nothing: it finishes at once, and End closes the screen that is open.
    if (task.SubType == "END")
        return task.Finish();
    Clip *screen = Stage::Root().Child(task.MovieName);
    // A missing screen gives up before anything is closed, so an open one stays.
    if (!screen)
        return task.GiveUp("there is no screen " + task.MovieName.Text());
    SpeechPanel::Main.Clear();
    BarMenu::Close();
    Task *before = std::exchange(ScreenTask, &task);
    if (curMovieScreen)
        curMovieScreen->SetVisible(false);
    // ScreenTask already names the new task here, so End of the old one returns early and neither
    // hides the new clip nor clears ScreenTask.
    if (before)
        before->Finish();
    Open(task, *screen);
    if (task.swHideSceneOnScreen)
        curScene->SaveView();
    if (task.swHideInventoryOnScreen)
        Inventario::SetVisible(false);
    if (task.ScreenFrames > 0) {
        task.CurScreenDelay = 0;
        task.State = Task::Stepped;
    }
}

void FullScreen::Step(Task &task)
{
    // The value before the increment is compared: with ScreenFrames 3, the steps that read 0, 1
    // and 2 pass and the fourth finishes the task.
    if (task.CurScreenDelay++ >= task.ScreenFrames)
        task.Finish();
}

void FullScreen::End(Task &task)
{
    if (ScreenTask && ScreenTask != &task) { // a screen that has been replaced leaves the new one alone
        if (task.SubType == "END")
            ScreenTask->Finish();
        return;
    }
    // This has to run while ScreenTask is still set, since the flag is read from it.
    HideScreenClip();
    if (task.swHideSceneOnScreen)
        curScene->RestoreView();
    if (task.swHideInventoryOnScreen)
        Inventario::SetVisible(true);
    ScreenTask = nullptr;
}

void FullScreen::CloseFor(const Friend *flow)
{
    if (BelongsTo(ScreenTask, flow))
        ScreenTask->Finish();
}

void FullScreen::HideScreenClip()
{
    // Without swHideScreenOnLoad the clip stays in view after its task, and Close hides it later.
    if (!ScreenTask || !ScreenTask->swHideScreenOnLoad)
        return;
    if (curMovieScreen)
        curMovieScreen->SetVisible(false);
    Stage::Root().ShowChildren({"mcFondo"}, false);
}

void FullScreen::Restore()
{
    // Open empties the typed code when the screen is the keypad, so a copy is taken first and
    // written back afterwards.
    const std::string typed = TextoIngresoCodigo;
    if (Clip *screen = ScreenTask ? Stage::Root().Child(ScreenTask->MovieName) : nullptr)
        Open(*ScreenTask, *screen);
    Type(typed);
}

// --- its buttons

static void Close()
{
    if (SoundChannel *sound = std::exchange(loseSound, nullptr))
        sound->Stop();
    if (FullScreen::ScreenTask)
        FullScreen::ScreenTask->Finish();
    else if (FullScreen::curMovieScreen) // its task has left it open
        FullScreen::curMovieScreen->SetVisible(false);
}

static void AcceptKeypadCode()
{
    // The variable is written before Close finishes the task, so whatever follows the task can
    // already read the code.
    SetVar(KeypadResult, FullScreen::CodigoIngresado = FullScreen::TextoIngresoCodigo);
    Close();
}

static bool PressKeypad(const Clip &keypad)
{
    if (PressButton(keypad,
                    {{"btnAceptarTablero", AcceptKeypadCode}, {"btnLimpiarTablero", [] { Type(""); }}, {"mcCloseScreen", Close}}))
        return true;
    constexpr size_t longest = 4;
    const Task *task = FullScreen::ScreenTask;
    // The task's CodeLength beats the usual 4. With 4, one more digit is taken after 123 and
    // ignored after 1234.
    const size_t most = task && task->CodeLength ? size_t(*task->CodeLength) : longest;
    for (char digit = '0'; digit <= '9'; digit++)
        if (const Clip *button = keypad.Child(std::string("btnNum") + digit);
            button && IsMouseOver(*button) && FullScreen::TextoIngresoCodigo.size() < most)
            Type(FullScreen::TextoIngresoCodigo + digit);
    // A visible keypad takes the tap even when it lands beside the keys.
    return true;
}

bool FullScreen::Press()
{
    const Clip *keypad = Stage::Root().Child(Keypad);
    return PressScreen("mcPerdiste", {{"mcCerrar", Close}}) || PressScreen("mcScreen", {{"mcCloseScreen", Close}}) ||
           (keypad && keypad->Visible() && PressKeypad(*keypad));
}
