/*
 * Arms event watchers by story flags and judges the armed ones in every frame. MarkEventWatchers
 * only notes an enabling flag; the next Process turns the note into an armed watcher through
 * EnableEvent, starts it, and learns from CheckCode whether it fired. DoCheckEvent makes that
 * judgement: the watcher must not rest, its flags and orientation must allow it, and its row in
 * the kinds table must say that the event happened. Waiting is true only while a watcher is armed,
 * and Fire ends it, so one arming gives at most one firing.
 */
#include "tasks/Watchers.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <cmath>

// The root is asked first, so a path that exists in both places means the root's clip. Null when
// neither has it.
Clip *Watchers::FindMovieByPath(std::string_view path)
{
    if (Clip *clip = Names::eval(&Stage::Root(), path).AsClip())
        return clip;
    return Names::eval(Engine::curScene->Movie, path).AsClip();
}

// It watches in the room whose script runs, wherever its item may be.
void Watchers::Enlist(Task &watcher)
{
    Engine::curScene->EventTasks.push_back(&watcher);
    watcher.ParentFriend->EventTask = &watcher;
}

// False only for a HIT_CHAR watcher whose zone is not a child of its item's own room, which need
// not be the current one.
bool Watchers::Prepare(Task &watcher)
{
    const Item &item = *watcher.ParentFriend->Item;
    if (!watcher.ItemName || watcher.ItemName->empty() || *watcher.ItemName == "CURRENT_DELAY")
        watcher.ItemName = item.ID;
    if (watcher.AutoStart)
        Engine::AddAction(watcher.EnableAction);
    if (watcher.mcTimer)
        watcher.mcTimer->Set("Parent", &watcher);
    if (watcher.SubType != "HIT_CHAR")
        return true;

    Clip *zone = item.Scene->Movie->Child(watcher.HitMovieName);
    if (!zone)
        watcher.HaltOn("the room has no clip " + watcher.HitMovieName.Text());
    else if (Main::TestVersion || item.Scene->HideHitClips)
        zone->SetVisible(Main::TestVersion);
    return zone;
}

// --- the events. A clip that is missing does nothing.

namespace {
// Only the origin of the mark counts, not its size: a large clip that overlaps the shape with its
// edge alone does not hit it.
bool Covers(const Clip *shape, const Clip *mark)
{
    return shape && mark && Geometry::HitsShape(*shape, Geometry::ToStage(*mark, {}));
}

bool ShowsFrame(const Task &watcher)
{
    const Clip *clip = Watchers::FindMovieByPath(watcher.FrameMovieName);
    // Both ends belong to the range, and swOutsideRange turns the answer round. For 5 to 10, frame
    // 10 counts as inside; frame 11 counts only with the switch set. A missing clip is false
    // either way.
    return clip && (clip->Frame() >= watcher.FrameFrom && clip->Frame() <= watcher.FrameTo) != watcher.swOutsideRange;
}

bool ClipsMeet(const Task &watcher)
{
    const Clip *one = Watchers::FindMovieByPath(watcher.HitMovie1), *other = Watchers::FindMovieByPath(watcher.HitMovie2);
    // With swHitPoint the origin of HitMovie1 must lie in the shape of HitMovie2; otherwise it is
    // enough that their boxes meet.
    return one && other && (watcher.swHitPoint ? Covers(other, one) : Geometry::BoxesMeet(*other, *one));
}

bool CharacterIsInZone(const Task &watcher)
{
    const Clip *character = Engine::curScene->Personaje;
    if (!character)
        return false;
    const Clip *base = character->Child("mcBase");
    if (!base)
        watcher.HaltOn("the clip " + character->Name() + " has no mcBase");
    return Covers(Watchers::FindMovieByPath(watcher.HitMovieName), base);
}

struct Kind
{
    std::string_view SubType;
    bool (*Happened)(const Task &watcher);
};
// DoCheckEvent looks up the SubType here, and a type without a row halts the watcher. A new event
// needs a row and a test that changes nothing in the watcher.
constexpr Kind kinds[] = {
    {"TIMER", [](const Task &watcher) { return watcher.TimerCounter == 0; }},
    {"HIT_CHAR", CharacterIsInZone},
    {"HIT_MOVIE",
     [](const Task &watcher) {
         return Covers(Watchers::FindMovieByPath(watcher.HitMovie2), Watchers::FindMovieByPath(watcher.HitMovie1));
     }},
    {"HIT_MOVIE_RECT", ClipsMeet},
    {"HIT_MOVIE_FRAME", [](const Task &watcher) { return ShowsFrame(watcher) && ClipsMeet(watcher); }},
    {"MATCH_FRAME", ShowsFrame},
    {"X_VALUE",
     [](const Task &watcher) {
         const Clip *clip = Watchers::FindMovieByPath(watcher.XValueMovie);
         // The margin itself is excluded: for an XValue of 300, 251 and 349 fit, 250 and 350 do
         // not.
         return clip && std::abs(clip->X() - watcher.XValue) < 50;
     }},
    {"FAMILY_COMPLETE",
     [](const Task &watcher) {
         const ItemFamily *family = Engine::FindItemFamily(watcher.FamilyName);
         return family && family->IsComplete();
     }},
    {"HAVE_ACTION", [](const Task &) { return true; }}, // the flags that it needs are all there is to it
};

bool IsAllowed(const Task &watcher)
{
    if ((!watcher.RequiredAction.empty() && !Engine::HasAction(watcher.RequiredAction)) ||
        Engine::HasAction(watcher.ForbiddenAction))
        return false;
    if (watcher.OrientationMovie.empty())
        return true;
    const Clip *clip = Watchers::FindMovieByPath(watcher.OrientationMovie);
    // A scale of 0 counts as positive, and an OrientationValue other than POSITIVE asks for a
    // mirrored clip. If the clip is missing, the watcher is not allowed to fire.
    return clip && (clip->ScaleX() >= 0) == (watcher.OrientationValue == "POSITIVE");
}

// While certain flows run it lets things happen.
bool Rests(const Task &watcher)
{
    const Friend *flow = Engine::curFlowFriend;
    return Engine::SceneChangeTask || (flow && (Engine::ListContains(watcher.SuspendFlowsList, flow->Name) ||
                                                Engine::ListContains(watcher.SuspendItemsList, flow->Item->ID)));
}

void Fire(Task &watcher)
{
    watcher.Waiting = false;
    if (watcher.SubType == "TIMER")
        Watchers::HideTimer(watcher);
    if (watcher.OnFireFunction)
        watcher.OnFireFunction();
    else {
        Actions::DoDelay(watcher); // first: what it launches begins when the main flow ends
        // Without a current flow, swStopMainFlowOnly skips the call: a null argument is how the
        // other case asks for its wider stop.
        if (!watcher.swLaunchNow && (!watcher.swStopMainFlowOnly || Engine::curFlowFriend))
            Engine::StopFlows(watcher.swStopMainFlowOnly ? Engine::curFlowFriend : nullptr);
    }
    watcher.CheckCode = Task::HasFired;
    Engine::AddActions(watcher.ActionOnFire);
    Engine::AddActions(watcher.ActionsOnFire);
}
}

void Actions::DoCheckEvent(Task &watcher)
{
    // Ahead of the test for resting, so a countdown is ticked even while its watcher may not fire.
    if (watcher.SubType == "TIMER")
        Watchers::TickTimer(watcher);
    if (Rests(watcher))
        return;
    auto kind =
        std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind &each) { return watcher.SubType == each.SubType; });
    if (kind == std::end(kinds))
        return watcher.HaltOn("there is no event " + watcher.SubType.Text());
    if (IsAllowed(watcher) && kind->Happened(watcher))
        Fire(watcher);
    else
        watcher.State = Task::Finished; // it has nothing to clean up; this happens in every frame
}

bool Watchers::Process()
{
    // Worked out anew in each pass: it ends up true only if the pass reached an armed timer that
    // its flow restriction did not hold back.
    Engine::TimerRunning = false;
    const Friend *flow = Engine::curFlowFriend;
    for (const Scene *scene : Engine::CheckedScenes)
        for (Task *watcher : scene->EventTasks) {
            if (watcher->swOwnSceneOnly && scene != Engine::curScene)
                continue;
            // After the room test, so a watcher bound to its own room keeps its note until that
            // room is current.
            if (watcher->HasEnableAction)
                EnableEvent(*watcher);
            if (!watcher->Waiting)
                continue;
            bool isTimer = watcher->SubType == "TIMER";
            // The restriction holds only while a flow runs. A timer held back by it is still
            // ticked, but cannot fire.
            if (watcher->swFlowRestricted && flow && !Engine::ListContains(watcher->RunFlowsList, flow->Name)) {
                if (isTimer)
                    TickTimer(*watcher);
                continue;
            }
            Engine::TimerRunning |= isTimer;
            // The judgement of the last frame left it Finished, and it has to start afresh.
            watcher->State = Task::Idle;
            watcher->Start();
            if (watcher->CheckCode == Task::HasFired) {
                // Cleared so that a later pass does not take this firing for a new one. The
                // watchers after it are not judged in this frame.
                watcher->CheckCode = 0;
                return true;
            }
        }
    return false;
}

// --- signals

bool Engine::MarkEventWatchers(Word action)
{
    // An empty name would match the first watcher that leaves one of its flags empty.
    if (action.empty())
        return false;
    for (const Scene *scene : CheckedScenes)
        for (Task *watcher : scene->EventTasks) {
            if (watcher->EnableAction == action)
                watcher->HasEnableAction = true;
            else if (watcher->DisableAction == action)
                Watchers::DisableEvent(*watcher);
            else if (watcher->PauseAction == action) {
                if (watcher->Waiting && watcher->TimerState == "E")
                    Watchers::PauseTimer(*watcher);
            } else
                continue;
            // The first watcher that names the flag takes it, even if it had nothing to pause;
            // those after it do not hear of it.
            return true;
        }
    return false;
}

void Watchers::EnableEvent(Task &watcher)
{
    // The flags of an earlier firing are taken back, so the next one can raise them again.
    watcher.HasEnableAction = false;
    Engine::RemoveActions(watcher.ActionOnFire);
    Engine::RemoveActions(watcher.ActionsOnFire);
    watcher.Finish();
    watcher.Waiting = true;
    if (watcher.SubType != "TIMER")
        return;
    if (watcher.TimerState == "P")
        ResumeTimer(watcher);
    else
        StartTimer(watcher);
}

void Watchers::DisableEvent(Task &watcher)
{
    watcher.HasEnableAction = false;
    if (watcher.SubType == "TIMER") {
        // Returns before Waiting and a launched friend are touched.
        if (watcher.TimerState == "S")
            return;
        StopTimer(watcher);
    }
    watcher.Waiting = false;
    watcher.Finish();

    const Friend *launched = watcher.LaunchedFriend();
    if (launched && Engine::FriendToLunch && Engine::FriendToLunch->Name == launched->Name)
        Engine::FriendToLunch = nullptr; // it has fired, but nothing has come of it yet
}
