#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "rooms/House.h"
#include "rooms/Plot.h"
#include "runtime/Clip.h"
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
    Item *user; // what is used while one stands there
    std::string name;
    Point at;           // in the room
    bool opens = false; // the walk opens blocked ground there
};

struct Floor
{
    std::vector<Spot> entries, goals;
};
std::map<Scene *, Floor> floors;

Spot SpotOf(const Scene &room, const Clip &clip, Item *user = nullptr)
{
    std::string name = (user ? user->ID.Text() + ", " : "") + clip.Parent()->Name() + "." + clip.Name();
    return {user, name, Geometry::Convert({}, clip, *room.Movie)};
}

const Clip *Target(const Item *item)
{
    return item && item->mc ? item->mc->Child("mcTarget") : nullptr;
}

void AddWalk(const Task &task, Scene &room)
{
    Item *user = task.ParentFriend->Item;
    const Clip *goal = nullptr;
    if (task.SubType == "TARGET")
        goal = Target(user);
    else if (task.SubType == "ITEM")
        goal = Target(ItemIn(room, task.ItemName));
    else if (task.SubType == "MOVIE" && IsKnown(task.MovieName))
        goal = room.FindMovie(task.MovieName);
    else // to where the pointer or somebody else is then
        return;
    if (!goal) {
        ADD_FAILURE() << task.Where() << ": there is no " << task.MovieName.Text() << " to walk to in " << room.Name.Text();
        return;
    }
    Spot spot = SpotOf(room, *goal, user);
    spot.opens = task.FreeTargetPointIfBlocked.value_or(false);
    floors[&room].goals.push_back(spot);
}

void AddEntry(const Task &task)
{
    Scene *room = task.SubType == "CHANGE" ? Engine::FindScene(task.SceneName.value_or("").Text()) : nullptr;
    if (!room || (!task.ItemName && !IsKnown(task.MovieName)))
        return;
    if (const Clip *entry = task.ItemName ? Target(ItemIn(*room, task.ItemName)) : room->FindMovie(task.MovieName)) {
        Spot spot = SpotOf(*room, *entry);
        spot.at = Geometry::Bounds(*entry, *room->Movie, Geometry::Lines::LeftOut).Centre();
        floors[room].entries.push_back(spot);
    } else
        ADD_FAILURE() << task.Where() << ": there is no " << task.MovieName.Text() << " to enter by in " << room->Name.Text();
}

// Does somebody who was put somewhere walk away from there, or does the story take them on? It also does with one who is left in
// a pose, not on her feet, or out of sight: in the water nobody walks, nor in a scarecrow.
bool WalksOn(const Task &put, const Item &item)
{
    bool isLed = &item == item.Scene->CurCharacterItem;
    bool stands = true;
    for (const Task *later : put.ParentFriend->Tasks) {
        auto before = Before(*later);
        if (std::find(before.begin(), before.end(), &put) == before.end())
            continue;
        Word walker = later->CharacterMovieName;
        if (later->TaskType == "WALK" && (walker.empty() ? isLed : walker == item.mc->Name()))
            return true;
        if (later->TaskType == "DELAY" || (later->TaskType == "MOVE" && ItemIn(*item.Scene, later->ItemName) == &item) ||
            (ChangesRoom(*later) && (later->SceneName != item.Scene->Name || !later->MovieName.empty())))
            return false;
        if (later->TaskType == "POSITION" && (ItemIn(*item.Scene, later->ItemName) == &item || (isLed && !later->ItemName)))
            stands = true;
        else if (later->SubType.Text().starts_with("GOTO") && ItemIn(*item.Scene, later->ItemName) == &item)
            stands = false;
        else if (later->SubType == "VISIBLE" && ItemIn(*item.Scene, later->ItemName) == &item)
            stands = later->val.IsTrue();
    }
    return isLed && stands; // led by the player
}

void AddPlace(const Task &task, const Scene &here)
{
    Item *item = ItemIn(here, task.ItemName);
    if (!item || !item->IsCharacter || !task.TargetMovieName || !IsKnown(*task.TargetMovieName) || !WalksOn(task, *item))
        return;
    if (const Clip *guide = item->Scene->FindMovie(*task.TargetMovieName))
        floors[item->Scene].goals.push_back(SpotOf(*item->Scene, *guide, task.ParentFriend->Item));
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

void Block(Scene &room, Item &item)
{
    item.BaseBlocked = false;
    Engine::SetItemBaseBlocked(room, item, true, true);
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

void Check(Scene &room, Floor &floor)
{
    room.WalkGrid = room.TerrainGrid;
    for (Item *item : room.Items)
        if (item->BaseBlocked && Stays(*item))
            Block(room, *item);
    const CellGrid bare = room.WalkGrid;

    std::erase_if(floor.entries, [&](const Spot &entry) {
        bool isOff = !bare.Walkable(room.CellAt(entry.at));
        EXPECT_FALSE(isOff) << room.Name.Text() << ": nobody can walk away from " << entry.name;
        return isOff;
    });
    floor.goals.insert(floor.goals.end(), floor.entries.begin(), floor.entries.end());
    std::set<std::string> done;
    for (const Spot &goal : floor.goals) {
        if (!done.insert(goal.name).second)
            continue;
        room.WalkGrid = bare;
        if (goal.user && goal.user->Scene == &room && !goal.user->IsCharacter)
            Block(room, *goal.user);
        if (goal.opens)
            room.OpenCellCross(goal.at);
        const CellGrid reached = Reach(room.WalkGrid, room.CellAt(goal.at));
        for (const Spot &entry : floor.entries)
            if (!reached.Walkable(room.CellAt(entry.at))) {
                ADD_FAILURE() << room.Name.Text() << ", " << goal.name << ": there is no way from " << entry.name;
                break;
            }
    }
}
}

TEST(WaysTest, EverybodyGetsWhereTheStoriesSendThem)
{
    ASSERT_EQ(LoadWithFloors(), "");
    for (Scene *room : Engine::Scenes)
        for (const Clip *exit : room->Movie->Children())
            if (const Clip *target = exit->Child("mcTarget"); target && exit->Name().starts_with("mcFlecha"))
                floors[room].entries.push_back(SpotOf(*room, *target));
    for (const Task *task : Engine::Tasks) {
        if (ChangesRoom(*task))
            AddEntry(*task);
        Scene *room = RoomOf(*task);
        if (!room)
            continue;
        if (task->TaskType == "WALK")
            AddWalk(*task, *room);
        else if (task->TaskType == "MOVE" && task->SubType == "ITEM")
            AddPlace(*task, *room);
    }
    for (auto &[room, floor] : floors)
        Check(*room, floor);
}
