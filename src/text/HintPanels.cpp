/*
 * Runs the hint panels around the pause. A press on the hint button asks for a pause, and
 * RestHints, told of it, opens either the hint itself or the offer of one. The closing buttons ask
 * for the pause to be toggled, and RestHints(false) then hides what is left and brings the button
 * back.
 */
#include "text/HintPanels.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "shell/Adverts.h"
#include "shell/Log.h"
#include "tasks/Scheduler.h"

// None: all are closed.
static void ShowOnly(std::string_view panel)
{
    for (const std::string_view name : {"mcIntroHint", "mcNoInternet", "mcViewHint", "mcLoadingReward"})
        Stage::Root().Child(name)->SetVisible(name == panel);
}

void Engine::GiveHint()
{
    ShowOnly("mcViewHint");
    ShowHint();
}

static void RequestHintAd()
{
    if (!Main::AdsEnabled)
        return;
    if (Main::NetworkAvailable)
        Engine::ShowRewardAd();
    else
        ShowOnly("mcNoInternet");
}

static void Close()
{
    ShowOnly("");
    Engine::RequestPauseToggle();
}

bool Engine::PressHintPanel()
{
    return PressScreen("mcNoInternet", {{"mcVolver", Close}}) || PressScreen("mcViewHint", {{"mcAux", Close}}) ||
           PressScreen("mcIntroHint", {{"mcVolver", Close}, {"mcHint", RequestHintAd}});
}

void Engine::PressHintButton()
{
    if (Stage::Root().Child("mcHintButton")->Frame() != 1)
        return;
    // Goes before the test of curHintIndex below, which counts from 1: hint 3 is Hints[2], and 0
    // means there is none.
    FindCurrentHint();
    FlushLog();
    constexpr int tooSoon = 20; // frames after the beginning of a flow
    // A flow begun at frame 95 ignores the button at 110, as 15 is below 20, and takes it from 115
    // on.
    if (curFlowFriend && NewVersion - curFlowFriend->StartFrame.value_or(0) < tooSoon)
        return;
    if (!Main::AdsEnabled && curHintIndex)
        Hints[curHintIndex - 1].Shown = true; // it costs nothing
    PressPauseButton(PauseFor::Hint);
}

static void OpenPanels()
{
    Engine::FindCurrentHint();
    Stage::Root().ShowChildren({"mcSetupGame"}, false);
    const int hint = Engine::curHintIndex;
    if (hint && Engine::Hints[hint - 1].Shown)
        Engine::GiveHint();
    else
        ShowOnly("mcIntroHint");
}

void Engine::RestHints(bool paused)
{
    Clip &root = Stage::Root();
    if (!paused)
        ShowOnly("");
    else {
        // Noted before the button is hidden below; read afterwards it would be false, and the
        // button would not return after the pause.
        IsHintButtonVisible = root.Shows("mcHintButton");
        if (IsPausedFor(PauseFor::Hint))
            OpenPanels();
    }
    root.ShowChildren({"mcHintButton"}, !paused && IsHintButtonVisible && (Main::AdsEnabled || Main::TestVersion));
    if (!paused)
        root.ShowChildren({"mcSetupGame"}, true);
}
