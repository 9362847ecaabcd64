/*
 * Checks that doors lie on their side of the picture and that going through one brings her in
 * beside the way back, not facing it. AllDoors gathers the arrows that can be clicked, with the
 * room changes their ways lead to, also through delayed sequences. The tests then measure these
 * doors in the coordinates of their rooms.
 */
#include "House.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <algorithm>
#include <cmath>
#include <set>

// Whoever goes through a door comes in beside the one that leads back, and doesn't face it.
namespace {
using Steps = std::vector<const Task *>;

// Also by the sequences that the way begins.
void AddRoomChanges(Friend *way, std::set<const Friend *> &seen, Steps &changes)
{
    // Sequences can launch each other in a circle; a way that was seen before ends the walk, as
    // does a delay that launches nothing.
    if (!way || !seen.insert(way).second)
        return;
    for (Task *task : way->Tasks)
        if (task->TaskType == "SCENE" && task->SubType == "CHANGE")
            changes.push_back(task);
        else if (task->TaskType == "DELAY")
            AddRoomChanges(task->LaunchedFriend(), seen, changes);
}

struct Door
{
    const Item *arrow;
    // A door can hold several changes, since its way may branch, or none.
    Steps changes;

    // Measured on the picture, in the coordinates of the room, so that it compares with the
    // targets below.
    Point Place() const { return Geometry::Bounds(*arrow->mc->Child("mcGraph"), *arrow->Scene->Movie).Centre(); }
    bool LeadsTo(const Scene &room) const
    {
        return std::any_of(changes.begin(), changes.end(), [&](const Task *step) { return step->SceneName == room.Name; });
    }
};

std::vector<Door> AllDoors()
{
    std::vector<Door> doors;
    for (const Item *item : Engine::Items)
        if (item->MouseFriend && item->mc && item->mc->Name().starts_with("mcFlecha")) {
            // Fresh for each door: two doors may launch the same sequence, and both have to get
            // its changes.
            std::set<const Friend *> seen;
            AddRoomChanges(item->MouseFriend, seen, doors.emplace_back(Door{item, {}}).changes);
        }
    return doors;
}

// Once the goblins are beaten, she goes past their room.
bool PassesTheGoblins(const Scene &from, const Scene &to)
{
    return (from.Name == "CUARTO_GATO" && to.Name == "CUARTO_ARBOL_PUERTA") ||
           (from.Name == "CUARTO_DUENDES" && to.Name == "CUARTO_GATO");
}
}

TEST_F(House, DoorsLieOnTheSideThatTheyAreNamedAfter)
{
    constexpr double middle = Stage::Width / 2;
    for (const Door &door : AllDoors()) {
        const std::string &name = door.arrow->mc->Name();
        const bool isLeft = name.starts_with("mcFlechaIzquierda"), isRight = name.starts_with("mcFlechaDerecha");
        // Arrows with neither side in their name pass here, whatever their place.
        EXPECT_TRUE(isLeft ? door.Place().x < middle : !isRight || door.Place().x > middle)
            << door.arrow->Scene->Name.Text() << ", " << name;
    }
}

TEST_F(House, DoorsLeadToTheDoorThatLeadsBack)
{
    const std::vector<Door> doors = AllDoors();
    int looked = 0;
    for (const Door &door : doors)
        for (const Task *change : door.changes) {
            const Scene &from = *door.arrow->Scene, &to = *Engine::FindScene(change->SceneName->Text());
            const std::string &entry = change->MovieName.Text();
            if (!entry.starts_with("mcFlecha") || PassesTheGoblins(from, to))
                continue; // staged
            // "mcFlechaIzquierda.mcTarget" gives mcFlechaIzquierda. Without a dot, find returns
            // npos and the whole name is taken.
            const Clip *arrow = to.Movie->Child(entry.substr(0, entry.find('.')));
            const Point at = Geometry::Bounds(*arrow->Child("mcTarget"), *to.Movie).Centre();
            const std::string what = from.Name.Text() + ", " + door.arrow->mc->Name() + ": in " + to.Name.Text() + " she ";
            const auto back = std::find_if(doors.begin(), doors.end(), [&](const Door &other) {
                constexpr double beside = 110;
                const Point place = other.Place();
                // A door that leads back but lies 110 or more from where she comes in doesn't
                // count as the way back.
                return other.arrow->Scene == &to && other.LeadsTo(from) && std::hypot(place.x - at.x, place.y - at.y) < beside;
            });
            looked++;
            if (back == doors.end()) {
                ADD_FAILURE() << what << "comes in far from the way back";
                continue;
            }
            // Negative when the way back is to her left. With the door at 30 and her at 100 it is
            // -70, so LEFT would fail; within 20 either side will do.
            const double side = back->Place().x - at.x;
            EXPECT_FALSE((change->Position == "LEFT" && side < -20) || (change->Position == "RIGHT" && side > 20))
                << what << "faces the door through which she came";
        }
    // Without this the test would also pass if the filters above skipped the doors.
    EXPECT_GT(looked, 60);
}
