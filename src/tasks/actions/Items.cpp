/*
 * Changes items in the room: frames, size, visibility, depth, blocked cells and the settings that
 * decide how they react. ReadItem prepares the task; DoItem finds the item, frees its cells if
 * they may change, and hands over to a helper by SubType. Changes that take time leave the task
 * unfinished: StepItem moves them on, FollowItem keeps up with a playing picture, and EndItem
 * brings shadow and front line up to date. They share the Item, CurrentMovie and mcTarget that
 * FindTaskItem stores, so it must run before the helpers.
 */
#include "interaction/InBetween.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include <cmath>

void Actions::FreeBase(Item &item)
{
    Engine::SetItemBaseBlocked(*item.Scene, item, false, true);
    DesignView::Refresh();
}

Clip *Actions::DrivenClip(const Item &item)
{
    // A thing with a graph and at most two frames of its own is driven by the graph; with three
    // frames or more the clip itself is driven. Characters are driven whole.
    Clip *graph = item.mc->Child("mcGraph");
    return graph && !item.IsCharacter && item.mc->FrameCount() <= 2 ? graph : item.mc;
}

namespace {
// Does what stands on the floor change? Then its cells are free until the task has ended.
bool ChangesTerrain(const Task &task, const Item &item)
{
    // Without a base, or with a base of one frame, a new picture of a thing leaves the covered
    // cells as they are. A character never counts as staying put.
    const Clip *base = item.mc->Child("mcBase");
    bool staysPut = !item.IsCharacter && (!base || base->FrameCount() == 1);
    if (&item == item.Scene->CurCharacterItem || item.mc->Get("Moving").IsTrue())
        return false;
    if (task.ShowsFrame())
        return !staysPut && !(Text::Contains(task.SubType, "PLAY") && task.SyncMode == "ASYNC");
    // Every SubType not listed here counts as a change of the floor, so a new one that leaves the
    // base alone belongs in the list.
    return !task.SubType.IsOneOf({"BRING_FORWARD", "SEND_BACKWARD", "ALWAYS_FORWARD", "ALWAYS_BACKWARD", "ALPHA", "MOUSE_ENABLED",
                                  "MOUSE_DISABLED", "INFO", "GRAPH_FRAME", "CHANGE_OWNER"});
}

// --- what the subtypes do

void ShowItem(Task &task, Item &item)
{
    Clip &clip = *item.mc;
    bool show = task.val.IsTrue();
    const MovieCharacter *character = item.MovieCharacter;
    // Without swBringCharacter a character who is in another scene is not fetched; only this
    // item's clip is shown.
    bool isElsewhere = character && character->CurMovie && character->CurrentScene != item.Scene;
    if (clip.Visible() != show) {
        if (show)
            Inventario::PurgeItem(item); // used up, it has come back into the world
        if (show && isElsewhere && task.swBringCharacter)
            Engine::ChangeCharacterScene(clip.Name(), item.Scene, true, true);
        else {
            clip.SetVisible(show);
            if (const Clip *thrower = task.TargetMovieName ? Actions::FindClip(*task.TargetMovieName, task) : nullptr)
                InBetween::Throw(*thrower, clip);
            if (task.pRefreshTerrain && clip.Child("mcBase")) {
                // The sort rule runs before the cells are blocked, and only on showing. Hiding
                // frees them with the same call.
                if (show && item.HaveRule && item.SortRule)
                    item.SortRule->Process();
                Engine::SetItemBaseBlocked(*item.Scene, item, show, true);
            }
        }
    }
    item.UpdateConditionalParts();
}

// To where its own mark stands now.
void MoveToMark(Clip &clip)
{
    const Clip *mark = clip.Child("mcSincro");
    if (!mark)
        return;
    // The mark's origin is expressed in the parent's coordinates: with the clip at 100, unscaled,
    // and the mark at 10 within it, the clip goes to 110. The mark moves along, so a second call
    // would go on to 120.
    Point place = Geometry::Convert({}, *mark, *clip.Parent());
    clip.SetX(place.x);
    clip.SetY(place.y);
}

// As large as another clip, or as in the beginning. False: there is no such clip.
bool FindNewSize(Task &task, const Item &item)
{
    double width = item.StartWidth, height = item.StartHeight;
    if (!task.TargetMovieName) {
        // 50 and 0.5 both mean half. Exactly 1 is full size, not one percent, and a missing value
        // counts as 1.
        auto factor = [](double given) { return given > 1 ? given / 100 : given; }; // in percent
        width *= factor(task.ResizeWidthPercent.value_or(1));
        height *= factor(task.ResizeHeightPercent.value_or(1));
    } else if (*task.TargetMovieName != "ORIGINAL") {
        const Clip *model = Actions::FindClip(*task.TargetMovieName, task);
        if (!model)
            return false;
        width = model->Width(), height = model->Height();
    }
    task.ResizeWidth = width, task.ResizeHeight = height;
    return true;
}

void Resize(Task &task, Item &item)
{
    Clip &clip = *item.mc;
    if (!FindNewSize(task, item))
        return task.GiveUp("there is no clip " + task.TargetMovieName->Text());
    task.MovingClip = &clip;
    // CurrentX to DeltaY hold widths and heights here, not places; StepSize reads them back as
    // such.
    task.CurrentX = clip.Width(), task.CurrentY = clip.Height();
    task.TargetX = task.ResizeWidth, task.TargetY = task.ResizeHeight;
    auto step = [&](std::optional<double> given, double way) {
        // TweenFrames wins over the given step: from 100 to 40 in 20 frames is 60 / 20, and
        // copysign makes it -3. Without frames a given 5 becomes -5. The sign always comes from
        // the way to go.
        double size = task.TweenFrames && *task.TweenFrames > 0 ? std::abs(way) / *task.TweenFrames : std::abs(given.value_or(0));
        return std::copysign(size, way);
    };
    task.DeltaX = step(task.DeltaWidth, *task.TargetX - task.CurrentX);
    task.DeltaY = step(task.DeltaHeight, *task.TargetY - task.CurrentY);
    if (task.SubType == "RESIZE_TWEEN" && !Main::FastTesting) {
        task.State = Task::Stepped;
        return;
    }
    clip.SetWidth(task.ResizeWidth);
    clip.SetHeight(task.ResizeHeight);
    task.Finish();
}

// Its looks in the room and in the bar.
// False: the task has ended, or waits for the graph.
bool ShowGraphFrame(Task &task, Item &item)
{
    // The order changes first; the bar is drawn again near the end, when the new picture is set.
    if (task.swMoveFirst.value_or(false))
        Inventario::MoveToFront(item);
    item.curGraphFrame = Engine::ResolveTaskArgument(task.GraphFrameValue, &task);

    std::vector<Clip *> graphs{item.Graph()};
    // The bar has a clip of its own for the thing, so both graphs get the same frame. Either may
    // be missing, hence the check in the loop.
    if (const Clip *copy = Inventario::CopyOf(item))
        graphs.push_back(copy->Child("mcGraph"));
    bool plays = task.GraphPlayMode != "STOP";
    for (Clip *graph : graphs)
        if (graph) {
            Engine::TakeOverClip(*graph);
            plays ? graph->GoToAndPlay(item.curGraphFrame.Joined()) : graph->GoToAndStop(item.curGraphFrame.Joined());
            graph->Set("IsPlaying", plays);
        }
    if (task.swMoveFirst.value_or(false))
        Inventario::ShowItems();
    // Only a playing picture with SyncMode SYNC makes the task wait, and it waits for the graph in
    // the room, not for the one in the bar.
    if (!plays || task.SyncMode != "SYNC" || !item.Graph())
        return true;
    Actions::WaitForEnd(task, *item.Graph());
    return false;
}

// False: the task has ended, or waits for the clip.
bool ShowItemFrames(Task &task, Item &item)
{
    Clip &clip = *item.mc;
    if (!Actions::ShowFrames(task, *task.mcTarget))
        return false;
    // A clip in AniMovieTarget means the task is still waiting for it, so the terrain waits as
    // well and DoItem must not finish the task.
    task.WaitTerrainUntilFinish = task.AniMovieTarget;
    if (!task.ShowsFrame())
        return !task.AniMovieTarget;
    if (Text::Contains(task.SubType, "STOP"))
        item.curGraphFrame = Engine::ResolveTaskArgument(task.FrameLabel.Text(), &task);
    if (task.mcTarget == &clip) {
        if (task.Expresion && !task.Expresion->empty())
            task.ApplyExpression();
    } else if (Clip *shadow = clip.Child("mcSombra")) // some pictures bring their own
        shadow->SetVisible(!task.mcTarget->Child("mcSombra"));
    item.UpdateConditionalParts();
    return !task.AniMovieTarget;
}

void ChangeItem(Task &task, Item &item)
{
    Word what = task.SubType;
    bool value = task.val.IsTrue();
    if (what == "VISIBLE")
        ShowItem(task, item);
    else if (what == "ALWAYS_WALKABLE") {
        item.AlwaysWalkable = value;
        // Turning it off blocks the cells at once, but only under an item that is visible.
        if (!value && item.mc->Visible())
            Engine::SetItemBaseBlocked(*item.Scene, item, true, true);
    } else if (what == "BLOCK_BASE" || what == "FREE_BASE") {
        bool block = what == "BLOCK_BASE";
        item.BaseBlocked = !block; // it is done whatever was before
        if (!Engine::SkipTerrainMapping)
            Engine::SetItemBaseBlocked(*item.Scene, item, block, true);
    } else if (what == "ALWAYS_FORWARD")
        item.AlwaysForward = value;
    else if (what == "ALWAYS_BACKWARD")
        item.AlwaysBackward = value;
    else if (what == "BRING_FORWARD" || what == "SEND_BACKWARD")
        Actions::Restack(task, *item.mc);
    else if (what == "DROP_DISABLED" || what == "DROP_ENABLED")
        item.DropBlocked = what == "DROP_DISABLED";
    else if (what == "MOUSE_DISABLED" || what == "MOUSE_ENABLED")
        item.MouseBlocked = what == "MOUSE_DISABLED";
    else if (what == "ORIENTATION")
        Actions::Mirror(task, *item.mc);
    else if (what == "SINCRO")
        MoveToMark(*item.mc);
    else if (what == "RESTORE_VISUAL_PROPERTIES") {
        Engine::TakeOverClip(*task.mcTarget);
        item.RestoreStartState();
    } else if (what == "INFO") {
        item.Messages = task.Messages;
        if (Main::Quillmoor)
            Inventario::ShowRollMessage(true);
    } else if (what == "FORCE_OWNER")
        item.ForceOwner = value;
    else if (what == "CHANGE_OWNER") {
        item.Owner = task.val.Joined();
        if (task.swRefreshInventory)
            Inventario::ShowItems();
    } else
        task.GiveUp("nothing can be changed by " + what.Text());
}

// None: the task has ended.
Item *FindTaskItem(Task &task)
{
    Item *item = task.NamedItem();
    if (!item)
        task.GiveUp("there is no item " + task.ItemName.value_or("").Text());
    else if (!item->mc) // only a name
        task.Finish();
    if (!item || !item->mc)
        return nullptr;
    task.Item = item;
    task.CurrentMovie = item->mc;
    bool isWhole = task.SubType == "GOTOANDPLAYMC" || task.SubType == "GOTOANDSTOPMC";
    task.mcTarget = isWhole ? item->mc : Actions::DrivenClip(*item);
    item->mc->Set("ParentItem", item);
    // When the whole clip is driven, the name says so from here on. GOTOANDPLAY becomes
    // GOTOANDPLAYMC, and FollowItem, which asks for the short name, leaves it alone.
    if (task.mcTarget == item->mc && (task.SubType == "GOTOANDPLAY" || task.SubType == "GOTOANDSTOP"))
        task.SubType = task.SubType.Text() + "MC";
    return item;
}
}

void Actions::ReadItem(Task &task, const std::string &value)
{
    // The frame is kept as written and resolved only when ShowGraphFrame runs, so it gets the
    // value of that moment.
    task.GraphFrameValue = task.val;
    task.pRefreshTerrain = task.ShowsFrame() || task.SubType.IsOneOf({"RESIZE_DIRECT", "RESIZE_TWEEN", "VISIBLE", "SINCRO",
                                                                      "RESTORE_VISUAL_PROPERTIES"});
    if (task.SubType == "INFO")
        task.AddMessage(value);
}

void Actions::DoItem(Task &task)
{
    Item *item = FindTaskItem(task);
    if (!item)
        return;
    if (task.RefreshTerrainState == 1)
        task.pRefreshTerrain = ChangesTerrain(task, *item);

    bool shows = task.SubType == "VISIBLE" && task.val.IsTrue() && !item->mc->Visible();
    if (shows && Main::TestVersion && item->mc->Child("mcBase") && !item->AlwaysWalkable &&
        item->mc->Get("mcMoveInvisibleFrameCounter") == Value(double(Engine::NewVersion)))
        return task.HaltOn("it shows " + item->ID.Text() + " in the frame in which that was moved");

    // VISIBLE that changes nothing must not free the cells: ShowItem would skip its blocking, and
    // they would stay free under a visible item.
    if (task.pRefreshTerrain && (task.SubType != "VISIBLE" || item->mc->Visible() != task.val.IsTrue())) {
        if (task.SubType != "BLOCK_BASE" && task.SubType != "FREE_BASE")
            item->ReScanBase = true;
        FreeBase(*item);
    }

    if (task.SubType == "ALPHA")
        return ChangeAlpha(task);
    // Resize finishes the task itself or leaves it to StepSize, so the Finish at the end must not
    // be reached.
    if (task.SubType == "RESIZE_TWEEN" || task.SubType == "RESIZE_DIRECT")
        return Resize(task, *item);
    if (task.ShowsFrame() || task.SubType == "PLAY" || task.SubType == "STOP") {
        if (!ShowItemFrames(task, *item))
            return;
    } else if (task.SubType == "GRAPH_FRAME") {
        if (!ShowGraphFrame(task, *item))
            return;
    } else
        ChangeItem(task, *item);
    task.Finish();
}

// --- in steps

// While an item's picture plays, all that goes by its looks follows. A whole clip plays without that, also after a load, when its
// task has the SubType of the room's script again.
static void FollowAnimation(Task &task)
{
    Item *item = task.Item.As<Item>();
    if (!item || task.mcTarget == task.CurrentMovie)
        return;
    if (const Clip *graph = task.CurrentMovie->Child("mcGraph"); graph && task.swSyncShadow)
        Engine::SyncPartFrame(task.CurrentMovie->Child("mcSombra"), *graph);
    if (task.SortSceneDepths)
        Engine::CheckVisibilityEnterFrame = true;
    item->UpdateBounds();
    item->UpdateConditionalParts();
}

static void StepSize(Task &task)
{
    const bool arrives = Actions::ApproachTarget(task);
    task.CurrentMovie->SetWidth(task.CurrentX);
    task.CurrentMovie->SetHeight(task.CurrentY);
    if (arrives)
        task.Finish();
}

void Actions::StepItem(Task &task)
{
    if (!task.CurrentMovie) // a saved game may come from other rooms
        task.Finish();
    else if (task.SubType == "GOTOANDPLAY")
        FollowAnimation(task);
    else if (task.SubType == "RESIZE_TWEEN")
        StepSize(task);
    else
        StepAlpha(task);
}

void Actions::FollowItem(Task &task)
{
    if (task.SubType == "GOTOANDPLAY")
        StepItem(task);
}

// --- at the end

void Actions::EndItem(Task &task)
{
    Item &item = *task.Item.As<Item>();
    const bool newFrame = task.ShowsFrame() || task.SubType == "GRAPH_FRAME";
    // These can move or resize the item without a new frame, so the front line is computed before
    // the early return.
    if (task.SubType.IsOneOf({"RESTORE_VISUAL_PROPERTIES", "SINCRO", "ORIENTATION", "RESIZE_TWEEN", "RESIZE_DIRECT", "SCALE"}))
        item.ComputeFrontLine();
    Clip *clip = task.CurrentMovie;
    if (!clip || !newFrame)
        return;
    Engine::SyncClipParts(*clip);
    // A front with several frames may give another line in the new picture, so it is computed
    // again.
    if (const Clip *front = clip->Child("mcFront"); front && front->FrameCount() > 1)
        item.ComputeFrontLine();
    // A picture that brings its own shadow keeps the clip's hidden, as in ShowItemFrames. Whole
    // clips, with MC in the SubType, are left as they are.
    if (Clip *shadow = clip->Child("mcSombra"); shadow && task.SubType.IsOneOf({"GOTOANDPLAY", "GOTOANDSTOP"})) {
        const Clip *graph = clip->Child("mcGraph");
        if (!graph || !graph->Child("mcSombra"))
            shadow->SetVisible(true);
    }
}
