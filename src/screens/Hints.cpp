/*
 * Leads the player from the lantern to a hint, by way of an advert where there is one.
 * PressHintButton asks for a pause, Rest opens the panels for that pause and closes them when it
 * ends, and OnAdvert moves between them as news arrives. The visible panels double as state: they
 * tell whether a hint is still awaited.
 */
#include "screens/Hints.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "screens/Adverts.h"
#include "shell/Log.h"
#include "tasks/Scheduler.h"

using namespace Engine;

// None: all are closed.
static void ShowOnly(std::string_view panel)
{
    for (const std::string_view name : {"mcIntroHint", "mcNoInternet", "mcViewHint", "mcLoadingReward"})
        Stage::Root().Child(name)->SetVisible(name == panel);
}

static void GiveHint()
{
    ShowOnly("mcViewHint");
    ShowHint();
}

static void Close()
{
    RequestPauseToggle(); // its end closes them all
}

// --- a hint costs an advert, or the patience to wait for one that does not come

static void RequestHintAd()
{
    constexpr double patience = 5000;
    // While mcLoadingReward is shown a request is under way, so another tap asks for nothing.
    if (!Main::AdsEnabled || IsPauseEnding() || Stage::Root().Shows("mcLoadingReward"))
        return;
    if (!System::IsOnline())
        return ShowOnly("mcNoInternet");
    if (Main::Ads->IsLoaded(AdKind::Rewarded))
        return Adverts::Show(AdKind::Rewarded);
    if (!Main::Ads->IsReady())
        return GiveHint();
    // Added without hiding mcIntroHint, because OnAdvert takes a visible mcIntroHint as the sign
    // that a hint is awaited.
    Stage::Root().ShowChildren({"mcLoadingReward"}, true);
    Main::Ads->Request(AdKind::Rewarded, patience);
}

void HintPanels::OnAdvert(AdsManager::News news)
{
    const bool waiting = Stage::Root().Shows("mcIntroHint"); // for a hint, and it is still to come
    switch (news) {
    case AdsManager::News::Ready:
        if (Stage::Root().Shows("mcLoadingReward")) {
            ShowOnly("mcIntroHint");
            Adverts::Show(AdKind::Rewarded);
        }
        break;
    case AdsManager::News::None:
    case AdsManager::News::Earned:
        // Giving the hint hides mcIntroHint, so a Closed that follows Earned no longer finds
        // anybody waiting and leaves the hint open.
        if (waiting)
            GiveHint();
        break;
    case AdsManager::News::Closed:
        if (IsPausedFor(PauseFor::Advert)) // it came too late, over the game
            Adverts::GoOn();
        else if (waiting)
            Close();
    }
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
    // A flow begun at frame 100 lets the button work from 120 on; a missing StartFrame counts as
    // 0.
    if (curFlowFriend && NewVersion - curFlowFriend->StartFrame.value_or(0) < tooSoon)
        return;
    // curHintIndex counts from 1, and 0 means none. Once marked as shown, the hint is given by
    // OpenPanels without the offer of an advert.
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
        GiveHint();
    else
        ShowOnly("mcIntroHint");
}

void HintPanels::Rest(bool paused)
{
    Clip &root = Stage::Root();
    // A pause for another reason opens no panel here, but still puts the lantern away.
    if (!paused) {
        ShowOnly("");
        root.ShowChildren({"mcSetupGame"}, true);
    } else if (IsPausedFor(PauseFor::Hint))
        OpenPanels();
    root.ShowChildren({"mcHintButton"}, !paused && IsHintButtonVisible && (Main::AdsEnabled || Main::TestVersion));
}
