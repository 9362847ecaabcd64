/*
 * Runs single commands on the stage, such as calling a function by its path, changing the depth of
 * two clips or marking rooms on the map. DoFunction and DoMap choose by SubType and do their work
 * in one call; neither waits for a clip or a later frame.
 */
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/SkipIntro.h"
#include "tasks/Actions.h"

using namespace Engine;

static Clip *RoomOf(const Item *item)
{
    return item && item->Scene ? item->Scene->Movie : nullptr;
}

// The first that answers to the path; none: nothing happens.
static void CallFunction(const Task &task)
{
    const Friend &flow = *task.ParentFriend;
    // The root comes first, then the rooms of the flow's item and target, then the current room. A
    // missing room is passed over, and a path that leads to something that cannot be called lets
    // the search go on.
    for (Clip *scope : {&Stage::Root(), RoomOf(flow.Item), RoomOf(flow.TargetItem), curScene->Movie}) {
        const Value found = scope ? Names::eval(scope, task.FunctionPath.value_or("").Text()) : Value();
        if (const Value::Function *function = found.Callable()) {
            (*function)({});
            return;
        }
    }
}

static void SwapDepths(const Task &task)
{
    Clip &room = *curScene->Movie;
    Clip *front = room.Child(task.FrontMovieName), *back = room.Child(task.BackMovieName);
    // ORDER_DEPTHS swaps only when front lies lower: 2 against 5 is swapped, 5 against 2 stays.
    // SWAP_DEPTHS swaps every time, so doing it twice restores the old order.
    if (front && back && (task.SubType == "SWAP_DEPTHS" || room.IndexOf(front) < room.IndexOf(back)))
        room.SwapChildren(front, back);
}

void Actions::DoFunction(Task &task)
{
    const Word what = task.SubType;
    if (what == "CUSTOM")
        CallFunction(task);
    else if (what == "SHOWSKIP" || what == "HIDESKIP")
        SkipIntro::Show(what == "SHOWSKIP");
    else if (what == "STOPALLSOUNDS")
        StopAllSounds();
    else if (what == "SWAP_DEPTHS" || what == "ORDER_DEPTHS")
        SwapDepths(task);
    else if (what == "SHOWMAP")
        DesignView::DrawTerrain();
    else if (what == "SWAPDEPTHS")
        return task.HaltOn("SWAPDEPTHS is no function");
    task.Finish();
}

// MAP: the marks of the rooms on the map screen, where there is one.
void Actions::DoMap(Task &task)
{
    Clip *map = Stage::Root().Child("mcCuartoMapa");
    auto nameOf = [](std::string_view room) { return CapitalizeWords(Text::ReplaceAll(room, "CUARTO_", "")); };
    const bool updates = task.SubType == "UPDATE" || task.SubType == "SHOW_UPDATE";
    // SHOW_UPDATE goes through both blocks, UPDATE only through the second.
    if (map && task.SubType != "UPDATE") {
        const std::string room = nameOf(task.val.Joined());
        map->ShowChildren({"mcSigno" + room}, false);
        map->ShowChildren({"mc" + room + "Mapa"}, true);
        if (task.SubType == "SHOW_X")
            map->ShowChildren({"mcEquis" + room}, true);
    }
    if (map && updates) {
        Names::Call(*map, "Update");
        // The mark that plays here is that of the previous room, not of the one in val; without a
        // previous room none plays.
        if (Clip *mark = PrevScene ? map->Child("mc" + nameOf(PrevScene->Name)) : nullptr) {
            mark->SetVisible(true);
            mark->GoToAndPlay(1);
        }
    }
    task.Finish();
}
