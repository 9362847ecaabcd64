#include "screens/Hints.h"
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

using namespace Engine;

// None: all are closed.
static void ShowOnly(std::string_view panel)
{
    for (const std::string_view name : {"mcIntroHint", "mcNoInternet", "mcViewHint", "mcLoadingReward"})
        Stage::Root().Child(name)->SetVisible(name == panel);
}

void HintPanels::GiveHint()
{
    ShowOnly("mcViewHint");
    ShowHint();
}

static void RequestHintAd()
{
    if (!Main::AdsEnabled)
        return;
    if (Main::NetworkAvailable)
        ShowRewardAd();
    else
        ShowOnly("mcNoInternet");
}

static void Close()
{
    ShowOnly("");
    RequestPauseToggle();
}

bool HintPanels::Press()
{
    return PressScreen("mcNoInternet", {{"mcVolver", Close}}) || PressScreen("mcViewHint", {{"mcAux", Close}}) ||
           PressScreen("mcIntroHint", {{"mcVolver", Close}, {"mcHint", RequestHintAd}});
}

void HintPanels::PressHintButton()
{
    if (Stage::Root().Child("mcHintButton")->Frame() != 1)
        return;
    FindCurrentHint();
    FlushLog();
    constexpr int tooSoon = 20; // frames after the beginning of a flow
    if (curFlowFriend && NewVersion - curFlowFriend->StartFrame.value_or(0) < tooSoon)
        return;
    if (!Main::AdsEnabled && curHintIndex)
        Hints[curHintIndex - 1].Shown = true; // it costs nothing
    PressPauseButton(PauseFor::Hint);
}

static void OpenPanels()
{
    FindCurrentHint();
    Stage::Root().ShowChildren({"mcSetupGame"}, false);
    const int hint = curHintIndex;
    if (hint && Hints[hint - 1].Shown)
        HintPanels::GiveHint();
    else
        ShowOnly("mcIntroHint");
}

void HintPanels::Rest(bool paused)
{
    Clip &root = Stage::Root();
    if (!paused)
        ShowOnly("");
    else {
        IsHintButtonVisible = root.Shows("mcHintButton");
        if (IsPausedFor(PauseFor::Hint))
            OpenPanels();
    }
    root.ShowChildren({"mcHintButton"}, !paused && IsHintButtonVisible && (Main::AdsEnabled || Main::TestVersion));
    if (!paused)
        root.ShowChildren({"mcSetupGame"}, true);
}

void HintPanels::Restore()
{
    Stage::Root().ShowChildren({"mcHintButton"}, IsHintButtonVisible);
}
