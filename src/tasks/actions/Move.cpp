#include "model/Engine.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "tasks/Actions.h"
#include <cmath>

// MOVE: a thing, a clip or a character is put elsewhere, at once or in steps.

static Clip *FindMover(Task &task)
{
    if (task.SubType == "ITEM") {
        const Item *item = task.NamedItem();
        return item ? item->mc : nullptr;
    }
    if (task.SubType == "MOVIE")
        return Actions::FindClip(task.MovieName, task);
    if (task.CharacterMovieName.empty())
        return Engine::curScene->Personaje;
    return Engine::curScene->Movie->Child(task.Resolve(task.CharacterMovieName));
}

// The floor under it is free until it has arrived. The one whom the player leads never closes any.
static void LeaveFloor(Task &task, Item &item)
{
    if (task.SubType == "CHARACTER") { // whose floor is closed again, and who turns at the end
        task.ItemName = item.ID;
        task.ItemCharacter = &item;
    }
    item.mc->Set("Moving", true);
    item.ReScanBase = true;
    if (task.RefreshTerrainState == 1)
        task.pRefreshTerrain = &item != item.Scene->CurCharacterItem;
    if (task.pRefreshTerrain)
        Actions::FreeBase(item);
}

// "TARGET": to where one stands at the thing whose story this is, and turned as its name says.
static void AimAtOwner(Task &task)
{
    const Item &owner = *task.ParentFriend->Item;
    if (task.TargetMovieName || !owner.mc || !owner.mc->Child("mcTarget"))
        return;
    task.TargetMovieName = owner.mc->Name() + ".mcTarget";
    if (task.Position.empty())
        for (auto [side, facing] : {std::pair("DERECHA", "RIGHT"), {"IZQUIERDA", "LEFT"}, {"ARRIBA", "BACK"}, {"ABAJO", "FRONT"}})
            if (Text::Contains(owner.ID, side))
                task.Position = facing;
}

// None: it is to go to a guide that does not exist.
static std::optional<Point> FindPlace(Task &task, const Clip &mover, bool isDirect)
{
    Clip &around = *mover.Parent();
    const Point here{mover.X(), mover.Y()};
    Point there{here.x + task.DistanceX, here.y + task.DistanceY};
    if (isDirect && task.swToMouse)
        return Geometry::FromStage(around, Stage::Pointer());
    if (task.TargetMovieName) {
        const Clip *guide = Names::eval(&around, Engine::ResolveTaskArgument(task.TargetMovieName->Text(), &task)).AsClip();
        if (!guide)
            guide = Actions::FindClip(*task.TargetMovieName, task);
        if (!guide)
            return {};
        if (const Clip *target = guide->Child("mcTarget"); target && task.swUseTargetPoint)
            guide = target;
        there = Geometry::Convert({}, *guide, around);
        there = {task.swKeepX ? here.x : there.x + task.OffsetX, task.swKeepY ? here.y : there.y + task.OffsetY};
    }
    return there;
}

static void Place(Task &task, Clip &mover, Point at)
{
    mover.SetX(at.x);
    mover.SetY(at.y);
    Item *item = Item::Of(&mover);
    if (!task.ProcessProximity)
        task.ProcessProximity = item && item->IsCharacter;
    if (*task.ProcessProximity)
        Engine::ProcessProximity(mover, true);
    if (item)
        item->UpdateBounds();
}

// The first of its steps is taken at once, the others by StepMove.
static void BeginSteps(Task &task, Clip &mover, Point to)
{
    auto begin = [&](double from, double target, double &step, double &current, std::optional<double> &end) {
        const double way = target - from;
        if (task.TweenFrames)
            step = *task.TweenFrames > 0 ? way / *task.TweenFrames : 0;
        step = std::copysign(step, way);
        bool arrives = step == 0 || std::abs(step) >= std::abs(way);
        current = arrives ? target : from + step;
        end = target;
    };
    begin(mover.X(), to.x, task.DeltaX, task.CurrentX, task.TargetX);
    begin(mover.Y(), to.y, task.DeltaY, task.CurrentY, task.TargetY);
    Place(task, mover, {task.CurrentX, task.CurrentY});
    task.State = Task::Stepped;
}

void Actions::DoMove(Task &task)
{
    const bool isDirect = task.MoveMode != "TWEEN" || Main::FastTesting;
    if (task.DistanceX == 0)
        task.DistanceX = task.DeltaX;
    if (task.DistanceY == 0)
        task.DistanceY = task.DeltaY;
    Clip *mover = task.MovingClip = FindMover(task);
    if (!mover)
        return task.GiveUp("there is nothing to move");
    Item *item = Item::Of(mover);
    if (item && task.SubType != "MOVIE")
        LeaveFloor(task, *item);
    else
        task.pRefreshTerrain = false;

    if (isDirect && task.TargetName == "TARGET")
        AimAtOwner(task);
    std::optional<Point> to = FindPlace(task, *mover, isDirect);
    if (!to) {
        std::string mistake = "there is no guide " + task.TargetMovieName->Text();
        return isDirect ? task.GiveUp(mistake) : task.HaltOn(mistake);
    }
    if (!isDirect)
        return BeginSteps(task, *mover, *to);

    if (!mover->Visible() && item && !item->AlwaysWalkable && mover->Child("mcBase")) // test builds find things shown too early
        mover->Set("mcMoveInvisibleFrameCounter", double(Engine::NewVersion));
    Place(task, *mover, *to);
    if (item && item->IsCharacter)
        Engine::SortSceneDepths();
    task.Finish();
}

void Actions::StepMove(Task &task)
{
    if (!task.MovingClip) // a saved game may come from other rooms
        return task.Finish();
    const bool arrives = ApproachTarget(task);
    Place(task, *task.MovingClip, {task.CurrentX, task.CurrentY});
    if (arrives)
        task.Finish();
}

void Actions::EndMove(Task &task)
{
    if (!task.MovingClip)
        return;
    task.MovingClip->Set("Moving", {});
    if (Item *item = Item::Of(task.MovingClip)) {
        item->ComputeFrontLine();
        item->UpdateBounds();
    }
}

// --- in steps

bool Actions::Approach(double &value, double step, double target)
{
    constexpr double hair = 1e-6; // many equal steps add up to a little less or more
    value += step;
    if (step != 0 && (step < 0 ? value - target : target - value) > hair)
        return false;
    value = target;
    return true;
}

bool Actions::ApproachTarget(Task &task)
{
    bool x = Approach(task.CurrentX, task.DeltaX, task.TargetX.value_or(task.CurrentX));
    bool y = Approach(task.CurrentY, task.DeltaY, task.TargetY.value_or(task.CurrentY));
    if (task.SortSceneDepths)
        Engine::CheckVisibilityEnterFrame = true;
    return x && y;
}
