/*
 * Loads a small drawing, gives one of its clips values and class functions, and looks up a table
 * of paths from that clip or from no clip at all. The names clash on purpose, so the results show
 * which wins: a placed child over a value, and a value over a function of the class. A path that
 * leads nowhere gives an empty Value rather than an error.
 */
#include "runtime/Names.h"
#include "TestFolder.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include <gtest/gtest.h>

TEST(Names, EvalWalksFromTheScopeOrTheRoot)
{
    const TestFolder folder;
    Storage::CreateFolder(folder / "screens");
    Storage::Write(folder / "screens/root.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><g id="root">
        <g data-name="mcRoom" data-class="mcRoom_7"><g data-name="mcDoor"><g data-name="mcKey"/></g></g>
        <g data-name="mcDoor"/><g data-name="mcBar"><g data-name="a.b"/></g></g></svg>)");
    ASSERT_EQ(Drawings::Load(folder.path), "");
    Stage::Start();

    Clip *root = &Stage::Root(), *room = root->Child("mcRoom"), *door = room->Child("mcDoor"), *key = door->Child("mcKey");
    Clip *bar = root->Child("mcBar");
    room->Set("Price", 0);
    room->Set("mcGraph", door);
    room->Set("mcDoor", "hidden by the placed one");
    // Functions belong to the class in data-class, not to the clip's name. Price is a function
    // here and a value of 0 above: finding 0 shows that a zero counts as found.
    Names::AddFunction("mcRoom_7", "HandleClick", [](Clip &clip, const Value::List &) { return clip.Name(); });
    Names::AddFunction("mcRoom_7", "Price", [](Clip &, const Value::List &) { return Value(); });

    // A slash in the path makes slashes the separators, so "mcBar/a.b" finds the child called
    // "a.b", while "mcBar.a.b" looks for "a" and fails. An empty step between or after dots fails
    // too.
    const struct
    {
        Clip *scope;
        Value path, found;
    } cases[] = {{room, "_root", root},
                 {room, "Main.Root", root},
                 {room, "Main.Root.mcDoor", root->Child("mcDoor")},
                 {room, "_root/mcRoom/mcDoor", door},
                 {room, "mcDoor", door},
                 {room, "mcDoor.mcKey", key},
                 {room, "mcGraph.mcKey", key}, // a value that is a clip
                 {room, "Price", 0},
                 {room, "mcBar", bar}, // not in the room, but on the root
                 {nullptr, "mcRoom.mcDoor", door},
                 {room, "mcBar/a.b", bar->Child("a.b")},
                 {room, "mcBar.a.b", {}},
                 {room, "mcdoor.mcKey", {}},
                 {room, "mcDoor..mcKey", {}},
                 {room, "mcDoor.", {}},
                 {room, "Price.mcKey", {}},
                 {room, "Main.Rooms.x", {}},
                 {room, "", {}},
                 {room, key, key}, // no text
                 {room, 5, 5},
                 {room, {}, {}}};
    for (const auto &c : cases)
        EXPECT_EQ(Names::eval(c.scope, c.path), c.found) << c.path.Joined();

    // The function comes back bound to the clip it was found on, so calling it without arguments
    // still gives that clip's name.
    const Value click = Names::eval(nullptr, "Main.Root.mcRoom.HandleClick");
    ASSERT_TRUE(click.Callable());
    EXPECT_EQ((*click.Callable())({}), "mcRoom");
    EXPECT_TRUE(Names::eval(nullptr, "mcDoor.HandleClick").IsNone());
}
