#include "screens/Adverts.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Friend.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "shell/AdsManager.h"
#include "tasks/Actions.h"
#include <utility>

// A break is two tasks. The first tells by a flag whether there is an advert; a story shows it only then.

static constexpr std::string_view IsReady = "ADS_RETURNED";

// What was decided, for developers.
enum Decision : uint32_t
{
    Requested = 0x666666,
    TooSoon = 0x000099,
    NotLoaded = 0x500000
};

static bool AdShownBefore = false; // in this run

static void Tell(Decision decision)
{
    if (Clip *release = Stage::Root().Child("txtVersion"))
        release->SetTextColour(decision);
}

static void LookForAdvert(Task &task)
{
    Adverts::Announce();
    if (Main::Ads->IsLoaded(AdKind::Interstitial)) {
        Engine::RequestAdTask = nullptr;
        Engine::AddAction(IsReady);
        return task.Finish();
    }
    Engine::RemoveAction(IsReady);
    Engine::RequestAdTask = &task;
    Main::Ads->Request(AdKind::Interstitial);
}

void Actions::DoRequestAd(Task &task)
{
    if (Main::TestVersion && task.ParentFriend->FreeFlow)
        return task.HaltOn("advert breaks belong to the main flow");
    Tell(Requested);
    if (!System::IsOnline() || !Main::AdsEnabled || Main::Ads->AdUnavailable) {
        Engine::RemoveAction(IsReady);
        return task.Finish();
    }
    if (Adverts::IsTooSoon())
        return task.Finish();
    LookForAdvert(task);
}

void Actions::DoShowAd(Task &task)
{
    AdShownBefore = true;
    Engine::ShowAdTask = &task;
    if (task.ParentFriend->FreeFlow)
        Engine::SetMouseTotal(true); // until it ends
    if (!Main::AdsEnabled)
        return Adverts::GoOn();
    const bool isTooSoon = Adverts::IsTooSoon();
    if (!isTooSoon && Main::Ads->IsLoaded(AdKind::Interstitial))
        return Adverts::Begin();
    Tell(isTooSoon ? TooSoon : NotLoaded);
    Adverts::GoOn();
}

void Actions::EndShowAd(Task &task)
{
    if (task.ParentFriend->FreeFlow)
        Engine::SetMouseTotal(false);
}

// The game may be saved before the advert comes. No story asks for that.
bool Actions::ContinueRequestAd()
{
    if (!std::exchange(Engine::ForceAutoSaveAd, false) || !Engine::RequestAdTask)
        return false;
    if (Adverts::IsTooSoon(AdShownBefore ? 1 : 2))
        Adverts::GoOn();
    else
        LookForAdvert(*Engine::RequestAdTask);
    return true;
}
