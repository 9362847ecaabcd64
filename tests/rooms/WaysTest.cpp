#include "Plot.h"
#include "engine/Engine.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "tasks/Task.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <map>
#include <set>

// A walk to a point that cannot be reached ends its story without a word. So in every room one can walk between all points where
// somebody comes in, is put, or is sent: guides, targets of things and exits, outside the picture too.
using namespace Plot;

namespace {
struct Spot
{
    const Item *user; // what is used while one stands there
    const Clip *clip;
    Point at;           // in the room
    bool opens = false; // the walk opens blocked ground there

    std::string Name() const { return (user ? user->ID.Text() + ", " : "") + clip->Parent()->Name() + "." + clip->Name(); }
};

struct Floor
{
    std::vector<Spot> entries, goals;
};
std::map<Scene *, Floor> floors;

// --- who goes where

void Add(std::vector<Spot> &spots, const Item *user, const Clip *clip, const Scene &room, bool opens = false)
{
    if (clip)
        spots.push_back({user, clip, Geometry::Convert({}, *clip, *room.Movie), opens});
}

void AddWalk(const Task &task, Scene &room)
{
    const Item *user = task.ParentFriend->Item;
    const Clip *goal = nullptr;
    if (task.SubType == "TARGET")
        goal = user->mc;
    else if (task.SubType == "ITEM") {
        const Item *item = ItemIn(room, task.ItemName.value_or(""));
        goal = item ? item->mc : nullptr;
    } else if (task.SubType == "MOVIE" && IsKnown(task.MovieName))
        goal = room.FindMovie(task.MovieName);
    else
        return;
    if (goal && task.SubType != "MOVIE")
        goal = goal->Child("mcTarget");
    if (goal)
        Add(floors[&room].goals, user, goal, room, task.FreeTargetPointIfBlocked.value_or(false));
    else
        ADD_FAILURE() << task.Where() << ": there is no " << task.MovieName.Text() << " to walk to in " << room.Name.Text();
}

void AddEntry(const Task &task)
{
    Scene *room = task.SubType == "CHANGE" ? Engine::FindScene(task.SceneName.value_or("").Text()) : nullptr;
    if (!room || (!task.ItemName && !IsKnown(task.MovieName)))
        return;
    const Item *item = task.ItemName ? ItemIn(*room, task.ItemName.value_or("")) : nullptr;
    const Clip *entry =
        task.ItemName ? (item && item->mc ? item->mc->Child("mcTarget") : nullptr) : room->FindMovie(task.MovieName);
    if (entry)
        floors[room].entries.push_back(
            {nullptr, entry, Geometry::Bounds(*entry, *room->Movie, Geometry::Lines::LeftOut).Centre()});
    else
        ADD_FAILURE() << task.Where() << ": there is no " << task.MovieName.Text() << " to enter by in " << room->Name.Text();
}

// Whoever is put somewhere must get away from there, unless the story itself takes them on.
void AddPlace(const Task &task, Scene &here)
{
    const Item *item = ItemIn(here, task.ItemName.value_or(""));
    if (!item || !item->IsCharacter || !task.TargetMovieName || !IsKnown(*task.TargetMovieName))
        return;
    bool isLed = item == item->Scene->CurCharacterItem, walks = isLed;
    for (const Task *later : task.ParentFriend->Tasks) {
        auto before = Before(*later);
        if (std::find(before.begin(), before.end(), &task) == before.end())
            continue;
        if (later->TaskType == "WALK" &&
            (later->CharacterMovieName.empty() ? isLed : later->CharacterMovieName == item->mc->Name()))
            break;
        bool isTakenOn = (later->TaskType == "MOVE" && ItemIn(here, later->ItemName.value_or("")) == item) ||
                         later->TaskType == "DELAY" ||
                         (ChangesRoom(*later) && (later->SceneName != item->Scene->Name || !later->MovieName.empty()));
        if (isTakenOn)
            return;
    }
    if (const Clip *guide = item->Scene->FindMovie(*task.TargetMovieName); guide && walks)
        Add(floors[item->Scene].goals, task.ParentFriend->Item, guide, *item->Scene);
}

// --- the floor

// Things that never go away. All others are gone when a way is looked for, but for the one that is used.
bool Stays(const Item &item)
{
    return std::none_of(Engine::Tasks.begin(), Engine::Tasks.end(), [&](const Task *task) {
        if (item.IsCharacter && task->CharacterMovieName == item.mc->Name())
            return true;
        return task->ItemName == item.ID && (task->TaskType.IsOneOf({"MOVE", "INVENTORY"}) ||
                                             task->SubType.IsOneOf({"VISIBLE", "FREE_BASE", "ALWAYS_WALKABLE"}));
    });
}

void Close(CellGrid &floor, const Item &item)
{
    for (Cell cell : item.BaseCache)
        floor.Set(cell, false);
}

CellGrid Reach(const CellGrid &floor, Cell from)
{
    CellGrid reached(floor.Rows(), floor.Cols());
    std::vector<Cell> edge{from};
    while (!edge.empty()) {
        Cell cell = edge.back();
        edge.pop_back();
        if (!floor.Walkable(cell) || reached.Walkable(cell))
            continue;
        reached.Set(cell, true);
        for (int row = -1; row <= 1; row++)
            for (int col = -1; col <= 1; col++)
                edge.push_back({cell.Row + row, cell.Col + col});
    }
    return reached;
}

CellGrid ReachOf(Scene &room, const CellGrid &bare, const Spot &spot)
{
    room.WalkGrid = bare;
    if (spot.user && spot.user->Scene == &room && !spot.user->IsCharacter)
        Close(room.WalkGrid, *spot.user);
    if (spot.opens)
        room.OpenCellCross(spot.at);
    return Reach(room.WalkGrid, room.CellAt(spot.at));
}

void Check(Scene &room, Floor &floor)
{
    CellGrid bare = room.TerrainGrid;
    for (Item *item : room.Items)
        if (item->BaseBlocked && item->Tipo != 'T' && Stays(*item))
            Close(bare, *item);
    std::erase_if(floor.entries, [&](const Spot &entry) {
        bool isOff = !bare.Walkable(room.CellAt(entry.at));
        EXPECT_FALSE(isOff) << room.Name.Text() << ": nobody can walk away from " << entry.Name();
        return isOff;
    });
    floor.goals.insert(floor.goals.end(), floor.entries.begin(), floor.entries.end());
    std::set<std::string> done;
    for (const Spot &goal : floor.goals)
        if (done.insert(goal.Name()).second) {
            CellGrid reached = ReachOf(room, bare, goal);
            for (const Spot &entry : floor.entries)
                if (!reached.Walkable(room.CellAt(entry.at))) {
                    ADD_FAILURE() << room.Name.Text() << ", " << goal.Name() << ": there is no way from " << entry.Name();
                    break;
                }
        }
}
}

TEST(WaysTest, EverybodyGetsWhereTheStoriesSendThem)
{
    ASSERT_EQ(Load(), "");
    for (Scene *room : Engine::Scenes)
        for (const Clip *exit : room->Movie->Children())
            if (exit->Name().starts_with("mcFlecha"))
                Add(floors[room].entries, nullptr, exit->Child("mcTarget"), *room);
    for (const Task *task : Engine::Tasks) {
        Scene *room = task->ParentFriend->Item->Scene ? RoomOf(*task) : nullptr;
        if (!room)
            continue;
        if (task->TaskType == "WALK")
            AddWalk(*task, *room);
        else if (task->TaskType == "MOVE" && task->SubType == "ITEM")
            AddPlace(*task, *room);
        else if (ChangesRoom(*task))
            AddEntry(*task);
    }
    for (auto &[room, floor] : floors)
        if (!room->Movie->GetDrawing()->standIn)
            Check(*room, floor);
}
