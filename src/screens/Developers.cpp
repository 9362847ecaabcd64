/*
 * Gives developers' builds a table of buttons for frame rate, log, hidden zones, pace, pause and
 * countdown, and a window for reports. Begin labels and shows the buttons and hooks the log view
 * to tracing; in other builds it does nothing. The end of a tap goes to Press, which asks the
 * report window first and then the table. Several switches keep no state of their own: what is
 * visible or transparent on the stage tells which way they turn next.
 */
#include "screens/Developers.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "interaction/Walking.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/FrameRate.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Clipboard.h"
#include "runtime/Stage.h"
#include "screens/Bar.h"
#include "screens/SpeechPanel.h"
#include "shell/Log.h"
#include "shell/Report.h"
#include "tasks/Scheduler.h"
#include "tasks/Watchers.h"
#include <algorithm>

using namespace Engine;

static void Show(std::initializer_list<std::string_view> names, bool visible)
{
    Stage::Root().ShowChildren(names, visible);
}

// --- the frame rate

void Developers::ShowRate(double rate)
{
    // The button marked 25 stands for Main::InitialFrameRate: were that 30, a rate of 30 would
    // light border 25, and a rate of 25 none.
    for (const int each : {1, 5, 10, 25, 50, 150}) {
        const double stands = each == 25 ? Main::InitialFrameRate : each; // that button is for the game's own
        Show({"mcFastTestingBorder" + std::to_string(each)}, Main::IsForDevelopers() && rate == stands);
    }
}

// The rate is a template argument, so each button gets a function without parameters for the
// table.
template <int rate> static void Select()
{
    TestFrameRate = rate == 25 ? Main::InitialFrameRate : rate;
    Developers::ShowRate(TestFrameRate);
    SetFrameRate(TestFrameRate);
}

// --- the log

static std::string ShownLog()
{
    return LogText(std::string(37, '-')); // a line between title and play
}

// Does nothing while the log is hidden, so ToggleLogView has to show it before calling. Begin also
// sets it as WhenTraced, which keeps an open log at its end.
static void ShowLogEnd()
{
    Clip &log = *Stage::Root().Child("txtLog");
    if (!log.Visible())
        return;
    log.SetText(ShownLog());
    log.SelectText();
    log.SetFirstLine(log.LastFirstLine());
}

static void ToggleLogView()
{
    const bool opens = !Stage::Root().Shows("txtLog");
    Show({"txtLog", "mcLogPaper", "mcScrollUpLog", "mcScrollDownLog"}, opens);
    if (!opens)
        return;
    ShowLogEnd();
    const std::string offered = Stage::Root().Shows("mcIntroHint") ? "true" : "false";
    Clipboard::Write(ShownLog() + "MR.mcIntroHint.visible=" + offered + "\r\n\r\nENTRO A LOG BUTTON!!!!!!");
    if (Stage::Root().Shows("mcIntroHint"))
        RequestPauseToggle(); // its end closes the panel
}

// One line of the last page stays in sight.
template <int direction> static void ScrollLogPage()
{
    constexpr double left = 5, top = 5, lineHeight = 5;
    Clip &log = *Stage::Root().Child("txtLog");
    const int first = log.LineAt({left, top});
    int last = first;
    for (double y = top; const int line = log.LineAt({left, y}); y += lineHeight)
        last = line;
    if (first)
        log.SetFirstLine(log.TextField()->firstLine + direction * (last - first));
}

// --- what can be looked at

static void Toggle(Clip &clip)
{
    // Changes transparency and leaves the clip's visibility as it was. An alpha other than 0
    // becomes 0, and 0 becomes 1.
    clip.SetAlpha(clip.Alpha() == 0);
}

// Zones that only taps and dangers know, and the countdown out of the way.
static void ToggleAuxViews()
{
    curScene->ToggleAuxView();
    curScene->ToggleHitCharView();
    for (const char *name : {"mcTimer", "mcTimerB"})
        Toggle(*Stage::Root().Child(name));
}

static void ToggleTexts()
{
    for (const char *name : {"mcPopUp", "mcPopUp2"})
        Toggle(*Stage::Root().Child(name));
}

static void ToggleBar()
{
    // The first box decides for all, so boxes that differ end up alike. Partly transparent counts
    // as hidden.
    const bool shown = Inventario::Boxes[0].Movie->Alpha() != 1;
    for (const Inventario::Box &box : Inventario::Boxes)
        box.Movie->SetAlpha(shown);
    Show({"mcCortina", "mcFondoInventario"}, shown);
}

// --- how the game runs

static void SetFastTesting(bool fast)
{
    Main::FastTesting = fast;
    // Can only be switched on here: going back to normal leaves it as it was.
    FreeTargetPointsIfBlocked |= fast;
    Show({"btnFastTesting"}, !fast);
    Show({"btnNormalTesting"}, fast);
}

// These buttons stand for the present state and leave it when pressed: btnFastPanel is seen while
// FastPanel is on, and calls SetFastPanel(false). The pair for fast testing works the other way
// round and names what it brings.
static void SetFastPanel(bool fast)
{
    FastPanel = fast;
    Show({"btnFastPanel"}, fast);
    Show({"btnNormalPanel"}, !fast);
}

static void TogglePause()
{
    // A pause for a reason other than Story is left alone, as neither branch applies.
    if (GameState != GAME_STATE_PAUSED)
        PauseGame(PauseFor::Story);
    else if (IsPausedFor(PauseFor::Story))
        RestartGame();
}

void Developers::Rest(bool paused)
{
    Show({"btnPauseGame"}, Main::IsForDevelopers() && !paused);
    Show({"btnContinueGame"}, Main::IsForDevelopers() && paused);
}

// Reaches its end, halts, goes on.
static void EndCountdown()
{
    // Without a countdown to act on, TimerTask is null and the button does nothing; the two below
    // check the same.
    if (TimerTask)
        TimerTask->TimerCounter = 0;
}

static void HaltCountdown()
{
    if (TimerTask)
        Watchers::PauseTimer(*TimerTask);
}

static void ContinueCountdown()
{
    if (TimerTask)
        Watchers::ResumeTimer(*TimerTask);
}

// --- all buttons

namespace {
// Empty words make Begin hide the button. The scroll buttons of the log use this, since
// ToggleLogView shows them together with it.
struct Tool
{
    Button button;
    const char *words;
};
}

static const Tool tools[] = {
    {{"btn1FPS", Select<1>}, "1 fps"},
    {{"btn5FPS", Select<5>}, "5 fps"},
    {{"btn10FPS", Select<10>}, "10 fps"},
    {{"btn25FPS", Select<25>}, "normal"},
    {{"btn50FPS", Select<50>}, "50 fps"},
    {{"btn150FPS", Select<150>}, "150 fps"},
    {{"btnShowLog", ToggleLogView}, "log"},
    {{"btnPauseGame", TogglePause}, "pause"},
    {{"btnContinueGame", TogglePause}, "go on"},
    {{"btnFastTesting", [] { SetFastTesting(true); }}, "hurry"},
    {{"btnNormalTesting", [] { SetFastTesting(false); }}, "no hurry"},
    {{"btnNormalPanel", [] { SetFastPanel(true); }}, "skip texts"},
    {{"btnFastPanel", [] { SetFastPanel(false); }}, "read texts"},
    {{"btnAbortFlow", [] { AbortFlowRequested = true; }}, "break off"},
    {{"btnShowMap", DesignView::ToggleTerrain}, "floor"},
    {{"btnShowActions", [] { TraceLog(ActionsReport()); }}, "log flags"},
    {{"btnShowVars", [] { TraceLog(VarsReport()); }}, "log vars"},
    {{"btnShowMouse", [] { TraceLog(MouseStateReport()); }}, "log input"},
    {{"btnShowAux", ToggleAuxViews}, "zones"},
    {{"btnShowVis", SortSceneDepths}, "sort"},
    {{"btnShowPanel", ToggleTexts}, "texts"},
    {{"btnShowInv", ToggleBar}, "bar"},
    {{"btnTimerAlcanzar", EndCountdown}, "time up"},
    {{"btnTimerPausar", HaltCountdown}, "halt time"},
    {{"btnTimerContinuar", ContinueCountdown}, "run time"},
    {{"mcScrollUpLog", ScrollLogPage<-1>}, ""},
    {{"mcScrollDownLog", ScrollLogPage<1>}, ""},
};

static void Name(const Clip *button, const char *words)
{
    if (Clip *field = button ? button->Child("txtName") : nullptr)
        field->SetText(words);
}

void Developers::Begin()
{
    if (!Main::IsForDevelopers())
        return;
    const Clip &root = Stage::Root();
    for (const auto &[button, words] : tools) {
        Name(root.Child(button.name), words);
        Show({button.name}, *words != 0);
    }
    Show({"btnTimerAlcanzar", "btnTimerPausar", "btnTimerContinuar"}, false); // they come with a countdown
    // The loop has shown both buttons of each pair. This call and the next two hide the one that
    // does not apply, so they have to come after it.
    SetFastTesting(Main::FastTesting);
    SetFastPanel(false);
    Rest(false);
    // Only lights the border; the frame rate itself is not set here.
    ShowRate(Main::InitialFrameRate);
    WhenTraced = ShowLogEnd;
    if (Clip *release = root.Child("txtVersion")) // its colour tells of the last advert
        release->SetText(Main::ReleaseText);
    Show({"txtVersion", "mcVersionPaper"}, true);
    if (const Clip *window = root.Child("mcBugWindow")) {
        Name(window->Child("mcCopyGameData"), "Copy a report");
        Name(window->Child("mcProcessClipboard"), "Read the copied one");
    }
}

double Developers::Top()
{
    const Clip *upper = Main::IsForDevelopers() ? Stage::Root().Child("btnShowMap") : nullptr;
    return upper ? upper->Y() : Stage::Height;
}

bool Developers::IsTapped()
{
    return std::any_of(std::begin(tools), std::end(tools),
                       [](const Tool &tool) { return IsPressed(Stage::Root().Child(tool.button.name)); });
}

bool Developers::Press()
{
    // The window is asked before the table, so a tap that it takes sets off no button. Reading a
    // copied report replaces the clipboard's content with the decoded text.
    if (PressScreen("mcBugWindow", {{"mcBugCloseButton", [] { Show({"mcBugWindow"}, false); }},
                                    {"mcCopyGameData",
                                     [] {
                                         Clipboard::Write(GameDataReport());
                                         Stage::Root().Child("mcBugWindow")->Child("mcTextoCopiadoLabel")->Play();
                                     }},
                                    {"mcProcessClipboard", [] { Clipboard::Write(DecodeReport(Clipboard::Read())); }}}))
        return true;
    return std::any_of(std::begin(tools), std::end(tools),
                       [](const Tool &tool) { return PressButton(Stage::Root(), {tool.button}); });
}

void Developers::OpenBugWindow()
{
    Show({"mcBugWindow"}, true);
}
