#include "screens/Adverts.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "interaction/InputRules.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "shell/AdsManager.h"
#include "tasks/Actions.h"
#include "tasks/Task.h"

// A break is two tasks. The first tells by a flag whether there is an advert; a story shows it only then.

static constexpr std::string_view IsReady = "ADS_RETURNED";

void Actions::DoRequestAd(Task &task)
{
    if (Main::TestVersion && task.ParentFriend->FreeFlow)
        return task.HaltOn("advert breaks belong to the main flow");
    if (!Main::NetworkAvailable || !Main::AdsEnabled || Main::Ads->AdUnavailable) {
        Engine::RemoveAction(IsReady);
        return task.Finish();
    }
    if (Adverts::IsTooSoon())
        return task.Finish();
    Adverts::Announce();
    if (Main::Ads->IsLoaded(AdKind::Interstitial)) {
        Engine::AddAction(IsReady);
        return task.Finish();
    }
    Engine::RemoveAction(IsReady);
    Engine::RequestAdTask = &task;
    Main::Ads->Request(AdKind::Interstitial);
}

void Actions::DoShowAd(Task &task)
{
    Engine::ShowAdTask = &task;
    if (task.ParentFriend->FreeFlow)
        Engine::SetMouseTotal(true); // until it ends
    if (Main::AdsEnabled && !Adverts::IsTooSoon() && Main::Ads->IsLoaded(AdKind::Interstitial))
        Adverts::Begin();
    else
        Adverts::GoOn();
}
