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
#include "shell/AdsManager.h"
#include "tasks/Actions.h"

// A break is two tasks. The first tells by a flag whether there is an advert; a story shows it only then.

static constexpr std::string_view IsReady = "ADS_RETURNED";

// What was decided, for developers.
enum Decision : uint32_t
{
    Requested = 0x666666,
    TooSoon = 0x000099,
    NotLoaded = 0x500000
};

static void Tell(Decision decision)
{
    if (Clip *release = Stage::Root().Child("txtVersion"))
        release->SetTextColour(decision);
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
    Adverts::Announce();
    if (Main::Ads->IsLoaded(AdKind::Interstitial)) {
        Engine::AddAction(IsReady);
        return task.Finish();
    }
    Engine::RemoveAction(IsReady);
    Engine::RequestAdTask = &task;
    Main::Ads->Request(AdKind::Interstitial);
}

// A request that has waited behind an automatic save. No story comes to it.
void Actions::ContinueRequestAd(Task &task)
{
    Engine::RequestAdTask = nullptr;
    if (Adverts::IsTooSoon())
        return task.Finish();
    DoRequestAd(task);
}

void Actions::DoShowAd(Task &task)
{
    Engine::ShowAdTask = &task;
    if (task.ParentFriend->FreeFlow)
        Engine::SetMouseTotal(true); // until it ends
    if (!Main::AdsEnabled)
        return Adverts::GoOn();
    const bool isLoaded = Main::Ads->IsLoaded(AdKind::Interstitial);
    if (isLoaded && !Adverts::IsTooSoon())
        return Adverts::Begin();
    Tell(isLoaded ? TooSoon : NotLoaded);
    Adverts::GoOn();
}
