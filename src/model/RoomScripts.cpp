/*
 * Finds the script of each room by its name and runs it with that room as curScene, stopping the
 * engine if there is none or if it reported a mistake.
 */
#include "model/RoomScripts.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"

// "CUARTO_COCO" gives "SF_CuartoCocoTasks". Other names keep their underscores: "PATIO_ROOM" gives
// "SF_Patio_roomTasks".
std::string Engine::RoomScriptName(std::string_view room)
{
    bool hasWords = room.starts_with("CUARTO_") || (Text::Contains(room, "CUARTO_") && room.find("_ROOM", 1) == room.npos);
    std::string first = Text::First(room, 1);
    return "SF_" + (hasWords ? CapitalizeWords(room) : first + Text::Lower(room.substr(first.size()))) + "Tasks";
}

namespace {
void LoadRoomScript(Scene &scene)
{
    Engine::curScene = &scene; // whose name stands before its script's mistakes
    std::string name = Engine::RoomScriptName(scene.Name);
    if (RoomScript script = FindRoomScript(name))
        script();
    else if (Value function = Names::Find(Stage::Root(), name); function.Callable())
        (*function.Callable())({});
    else
        return Engine::StopEngine(scene.Name.Text() + ": there is no room script " + name);

    if (Clip *animated = scene.Movie->Child(scene.AnimatedMovieName))
        animated->GoToAndStop(1);
    // ReportBuildError only sets the flag, so it is tested once the script has returned.
    if (Engine::BuildError)
        return Engine::StopEngine(scene.Name.Text() + ": its room script has made a mistake");
}
}

bool Engine::LoadRoomScripts()
{
    if (!ForEachInSlices(Scenes, LoadRoomScript))
        return false;
    // Reached only when ForEachInSlices has answered true, not after each slice.
    RefreshVarClips();
    return true;
}
