#include "screens/Hints.h"
#include "engine/Main.h"
#include "engine/Pause.h"
#include "interaction/Buttons.h"
#include "model/Flags.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "shell/Adverts.h"
#include "shell/ExitMenu.h"

// None: all are closed.
static void ShowOnly(std::string_view panel)
{
    for (const std::string_view name : {"mcIntroHint", "mcNoInternet", "mcViewHint", "mcLoadingReward"})
        Stage::Root().Child(name)->SetVisible(name == panel);
}

void HintPanels::GiveHint()
{
    ShowOnly("mcViewHint");
    Engine::ShowHint();
}

static void RequestHintAd()
{
    Engine::RewardedAdMode = true;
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
    Engine::ExitMenuMovie->SetAlpha(0); // it lies beneath until the game goes on
    Engine::RequestPauseToggle();
}

bool HintPanels::Press()
{
    using Engine::PressScreen;
    return PressScreen("mcNoInternet", {{"mcVolver", Close}}) || PressScreen("mcViewHint", {{"mcAux", Close}}) ||
           PressScreen("mcIntroHint", {{"mcVolver", Close}, {"mcHint", RequestHintAd}});
}
