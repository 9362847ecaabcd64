/*
 * Sends a character to a tapped point, a thing, a clip or another character. DoWalk finds the
 * walker, then the place, opens the floor that would be in the way, asks for a path and closes the
 * floor again. If somebody sets out, the task stays open and hangs on the walker as WalkTask;
 * EndWalk later turns the two who met and closes the floor under the walker. Most helpers that
 * fail have already ended or halted the task or stopped its flow, and the caller just returns.
 * Cells opened for the search must be closed on every path, or others could walk through what
 * stands there.
 */
#include "interaction/Input.h"
#include "interaction/Walking.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Floors.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "shell/Log.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <cmath>

using namespace Engine;

void Actions::ReadWalk(Task &task, const std::string &)
{
    task.WaitTerrainUntilFinish = true;
}

bool Actions::PrepareWalk(Task &task)
{
    const Scene &room = *task.ParentFriend->Item->Scene;
    // What the task says itself goes before the settings of its room. DoWalk and SetOut take true
    // for a value that is still empty.
    task.ReleaseNearBases = task.ReleaseNearBases.value_or(room.ReleaseNearBases);
    task.FreeTargetPointIfBlocked = task.FreeTargetPointIfBlocked.value_or(room.FreeTargetPointIfBlocked);
    return true;
}

// --- who walks

static MovieCharacter *FindWalker(Task &task)
{
    // Without a name it is the one whom the player leads. On null the task has been dealt with
    // here, and the caller has nothing left to do.
    Item *item = curScene->CurCharacterItem;
    if (!task.CharacterMovieName.empty()) {
        const Clip *clip = curScene->FindMovie(task.Resolve(task.CharacterMovieName));
        item = Item::Of(clip);
        if (!item || !item->MovieCharacter) {
            task.HaltOn("there is no character " + task.CharacterMovieName.Text());
            return nullptr;
        }
    } else if (!item) {
        StopFlows(task.ParentFriend);
        return nullptr;
    }
    task.Item = task.ItemCharacter = item;
    // For ITEM this name is the thing to walk to and must be kept. In the other cases it becomes
    // the walker's own.
    if (task.ItemName && task.SubType != "ITEM")
        task.ItemName = item->ID;
    MovieCharacter &walker = *item->MovieCharacter;
    if (task.swBringCharacter && walker.CurrentScene != curScene)
        ChangeCharacterScene(walker.MovieName, curScene, true, true);
    // Checked after the character may have been brought here. DoWalk relies on it when it goes on
    // with CurItem as the item in this room.
    if (walker.CurItem == item)
        return &walker;
    task.GiveUp(walker.MovieName.Text() + " is in another room");
    return nullptr;
}

// --- the floor while the way is looked for

static bool IsOnBase(const Item &item)
{
    return curScene->IsCellBlocked({item.mc->X(), item.mc->Y()});
}

// Whoever stands on closed cells stands on its own base. The known cells may be those of another place.
static void FreeBaseAtItem(Item &item, bool restoreOthers)
{
    if (!IsOnBase(item))
        return;
    // Cells that are marked as closed but due for a new scan are opened first, before the base is
    // looked at where it stands now.
    if (item.BaseBlocked && item.ReScanBase)
        SetItemBaseBlocked(*curScene, item, false, true);
    // It stands on closed cells although its base counts as open, so the mark is set right and the
    // known cells are dropped before the call below opens the base.
    if (!item.BaseBlocked) {
        item.BaseCached = false;
        item.BaseBlocked = true;
    }
    SetItemBaseBlocked(*curScene, item, false, restoreOthers);
    item.ReScanBase = true;
    DesignView::Refresh();
}

// --- where to

// Two who meet stand face to face: beside the other, on the nearer side that is free, as far away as the guide is from it.
static Point PlaceBeside(Task &task, Item &walker, const Clip &partner, const Clip &guide)
{
    // All is reckoned on the stage, and the place found is turned into the room's own coordinates
    // at the end.
    const Point from = Geometry::ToStage(*walker.mc, {}), other = Geometry::ToStage(partner, {}),
                aim = Geometry::ToStage(guide, {});
    const bool byTap = task.ParentFriend->Item->Tipo == 'T';
    auto isFree = [&](Point way, double length) {
        return curScene->IsWalkablePoint({other.x + way.x * length, other.y + way.y * length}, byTap);
    };
    // The way is an offset from the partner, so {-50, 0} is the place 50 to its left.
    struct Side
    {
        Point way; // from the other to there
        std::string_view flag;
        bool free = false, clear = false;
    };
    auto choose = [&](Side first, Side second, bool clearance) -> std::optional<Point> {
        for (Side *side : {&first, &second}) {
            side->free = isFree(side->way, 1);
            // Clearance asks for a fifth more room behind the place: at an offset of 50 the point
            // at 60 must be free too.
            side->clear = side->free && (!clearance || isFree(side->way, 1.2));
        }
        // If either side has clearance, only such sides count. If neither has, one that is merely
        // free will do.
        bool anyClear = first.clear || second.clear;
        auto isGood = [&](const Side &side) { return anyClear ? side.clear : side.free; };
        // From the walker to the place itself, not to the partner. With the partner at x 200, an
        // offset of 50 and the walker at 120 on the same height, left is 30 away and right 130, so
        // left is taken.
        auto distance = [&](const Side &side) {
            return std::hypot(from.x - other.x - side.way.x, from.y - other.y - side.way.y);
        };
        if (!isGood(first) && !isGood(second))
            return {};
        // On equal distances the second side is taken, which is right or down.
        const Side &side = !isGood(second) || (isGood(first) && distance(first) < distance(second)) ? first : second;
        AddAction(side.flag);
        walker.FaceToFaceAction = side.flag;
        return Point{other.x + side.way.x, other.y + side.way.y};
    };

    const double dx = std::abs(aim.x - other.x), dy = std::abs(aim.y - other.y);
    std::optional<Point> place;
    if (task.swTryHorizontal)
        place = choose({{-dx, 0}, "WALK_CHARACTER_LEFT"}, {{dx, 0}, "WALK_CHARACTER_RIGHT"}, task.swNeedClearance);
    // Above and below are tried only if no place to the left or right was found.
    if (!place && task.swTryVertical)
        place = choose({{0, -dy}, "WALK_CHARACTER_UP"}, {{0, dy}, "WALK_CHARACTER_DOWN"}, true);
    // With no free side the guide itself is the aim, and no flag tells of a side.
    return Geometry::FromStage(*curScene->Movie, place.value_or(aim));
}

static const Clip *FindAim(Task &task)
{
    if (task.SubType == "MOVIE")
        return curScene->FindMovie(task.Resolve(task.MovieName));
    const Item *item = task.SubType == "TARGET" ? task.ParentFriend->TargetItem : task.NamedItem();
    const Clip *clip = item ? item->mc : nullptr;
    // A clip named by MOVIE has been returned above, so this concerns things: without
    // swUseTargetPoint an ITEM is walked to at its own origin.
    if (!clip || (task.SubType == "ITEM" && !task.swUseTargetPoint))
        return clip;
    // A mcTarget may hold another one, and ITEM prefers the inner. TARGET stays with the outer,
    // and gets null if there is none.
    const Clip *target = clip->Child("mcTarget"), *inner = target ? target->Child("mcTarget") : nullptr;
    return inner && task.SubType == "ITEM" ? inner : target;
}

// A tap at the edge of the picture leads no further than where the whole figure is seen, if one can stand there.
static Point PlaceOfTap(const Item &walker)
{
    const Clip *figure = walker.mc->Child("mcGraph");
    const double half = figure ? Geometry::Box(*figure, Geometry::ToStage(*figure)).Width() / 2 : 0;
    auto placeAt = [](double x) { return Geometry::FromStage(*curScene->Movie, {x, ReleaseYMouse}); };
    // With a figure 80 wide on a stage of 800, a tap at x 10 becomes 40 and one at 790 becomes
    // 760.
    const Point inside = placeAt(std::clamp(ReleaseXMouse, half, Stage::Width - half));
    return curScene->IsCellBlocked(inside) ? placeAt(ReleaseXMouse) : inside;
}

static std::optional<Point> FindPlace(Task &task, Item &walker)
{
    if (task.SubType == "MOUSE") {
        const Point tap = PlaceOfTap(walker);
        task.TargetX = tap.x;
        task.TargetY = tap.y;
        return tap;
    }
    Point place;
    if (task.SubType == "CHARACTER") {
        // The flags of an earlier meeting go first, so that afterwards the story finds the side of
        // this one.
        RemoveActions("WALK_CHARACTER_RIGHT;WALK_CHARACTER_LEFT;WALK_CHARACTER_UP;WALK_CHARACTER_DOWN");
        Word name = task.TargetMovieCharacter.value_or(walker.mc->Name());
        task.TargetCharMovie = curScene->Movie->Child(task.Resolve(name));
        if (task.MovieName.empty())
            task.MovieName = "mcTarget";
        const Clip *partner = task.TargetCharMovie;
        const Clip *guide = partner ? partner->Child(task.Resolve(task.MovieName)) : nullptr;
        if (!guide)
            return {};
        // Asked before the base is freed, as the answer is needed afterwards to know whether to
        // close it again.
        const bool isOnBase = IsOnBase(walker);
        FreeBaseAtItem(walker, true); // it may stand beside the other already
        place = PlaceBeside(task, walker, *partner, *guide);
        if (isOnBase) // its way out may lead over what stands near, but nobody meets there
            SetItemBaseBlocked(*curScene, walker, true, true);
    } else if (const Clip *aim = FindAim(task))
        place = Geometry::Convert({}, *aim, *curScene->Movie);
    else
        return {};
    return Point{task.swKeepX ? walker.mc->X() : place.x, task.swKeepY ? walker.mc->Y() : place.y};
}

static bool SetOut(const Task &task, MovieCharacter &walker, Point to)
{
    // The aim may lie on closed cells, such as the base of the thing itself. Taps and meetings are
    // left out, since their places were tested against the floor already.
    bool opensTarget = (task.FreeTargetPointIfBlocked.value_or(true) || FreeTargetPointsIfBlocked) && !SkipTerrainMapping &&
                       task.SubType != "MOUSE" && task.SubType != "CHARACTER" && curScene->OpenCellCross(to);
    bool goes = ProcessTerrainClick(to, walker);
    // Closed again whether or not a way was found.
    if (opensTarget)
        curScene->CloseOpenedCells();
    return goes;
}

// Nobody walks. The story ends there, or goes on and can ask for the flag; whoever walks up to somebody must not hang on where
// that one stands. A tap beside the ways is nothing to speak of.
static void Refuse(Task &task, std::string_view why)
{
    if (task.SubType != "MOUSE") {
        System::SayOnce(task.Where() + ": " + std::string(why));
        FlushLog();
    }
    if (task.swStopFlowIfUnreachable && task.SubType != "CHARACTER")
        return StopFlows(task.ParentFriend);
    AddAction("NOT_WALKABLE");
    task.Finish();
}

void Actions::DoWalk(Task &task)
{
    if (!curScene->WalkRange)
        return task.HaltOn("the room has no mcWalkRange");
    bool byTap = task.ParentFriend->Item->Tipo == 'T';
    // A tap beside the floor ends the flow before anybody is looked for or brought into the room.
    if (task.SubType == "MOUSE" && !curScene->IsWalkablePoint({ReleaseXMouse, ReleaseYMouse}, byTap))
        return StopFlows(task.ParentFriend);
    MovieCharacter *walker = FindWalker(task);
    if (!walker)
        return;
    // The check comes before WalkTask is set, so the walk under way keeps its own task.
    if (walker->swWalking)
        return task.GiveUp(walker->MovieName.Text() + " is on another way already");
    Item &item = *walker->CurItem;
    std::optional<Point> to = FindPlace(task, item);
    if (!to && task.SubType == "CHARACTER")
        return task.GiveUp("there is nobody to walk to");
    if (!to)
        return task.SubType == "TARGET" ? task.HaltOn("what was tapped has no mcTarget")
                                        : Refuse(task, "the place to walk to does not exist");

    // StopWalkingCharacter and ProcessTerrainClick are handed the walker but not the task, so it
    // must hang on the walker before either is called. It is taken off again below if nobody sets
    // out.
    walker->WalkTask = &task;
    // Whoever stands exactly there already has arrived, and the walk ends without a path.
    if (task.SubType.IsOneOf({"TARGET", "ITEM", "MOVIE"}) && *to == Point{item.mc->X(), item.mc->Y()})
        return StopWalkingCharacter(*walker);
    task.ApplyExpression(item.NormalExpresion, true, &item);
    walker->UpdateConditionalParts();

    // If near bases may be crossed, the others are not restored while the way is looked for, and
    // RestoreWalkItemBases has to follow however the search ends.
    const bool throughNearBases = task.ReleaseNearBases.value_or(true);
    FreeBaseAtItem(item, !throughNearBases);
    // Its own base has just been freed, so a cell that is still closed belongs to something else,
    // and no path is asked for.
    const bool isStuck = IsOnBase(item), goes = !isStuck && SetOut(task, *walker, *to);
    if (throughNearBases)
        RestoreWalkItemBases(*curScene);
    if (goes)
        return;
    walker->WalkTask = nullptr;
    if (isStuck) // the story goes on, so that she can at least leave
        task.GiveUp(walker->MovieName.Text() + " stands where nobody can walk");
    else
        Refuse(task, walker->MovieName.Text() + " finds no way to " + Text::FromNumber(to->x) + " " + Text::FromNumber(to->y));
}

// --- at the end

// Two who have met look at each other. From above or below they stay as they are.
static void FaceEachOther(const Task &walk, Item &walker)
{
    Item *partner = Item::Of(walk.TargetCharMovie);
    // Positive when the walker stands to the right: at 300 and 200 it is 100, so the walker looks
    // left and the partner right.
    const double way = partner ? walker.mc->X() - partner->mc->X() : 0; // the place on the chosen side may be out of reach
    // This also catches a missing partner, whose distance was set to 0, so the partner can be used
    // below.
    if (std::abs(way) < 1)
        return;
    std::string_view walkerSide = way > 0 ? "LEFT" : "RIGHT", partnerSide = way > 0 ? "RIGHT" : "LEFT";
    walker.Scene->SetStandFrame(walkerSide, &walker);
    if (walk.swTurnPartner)
        partner->Scene->SetStandFrame(partnerSide, partner, true);
    else if (partner->MovieCharacter) {
        // Without a turn the picture is only mirrored. One drawn looking right that should look
        // left gets a negative ScaleX of the same size.
        bool asDrawn = partner->MovieCharacter->DrawnOrientation == partnerSide;
        partner->mc->SetScaleX(std::copysign(partner->mc->ScaleX(), asDrawn ? 1 : -1));
    }
}

void Actions::EndWalk(Task &task)
{
    Item *walker = task.Item.As<Item>();
    if (task.CanStop.value_or(false))
        task.ParentFriend->LastWalkTask = true;
    Inventario::ShowRollMessage();
    // FindWalker sets the item, so a task that ended before that may have none.
    if (!walker)
        return;
    if (task.SubType == "CHARACTER" && task.swFaceEachOther)
        FaceEachOther(task, *walker);
    // The floor closes again under anyone but the one whom the player leads.
    if (curScene->Personaje && curScene->Personaje != walker->mc)
        SetItemBaseBlocked(*walker->Scene, *walker, true, true);
}
