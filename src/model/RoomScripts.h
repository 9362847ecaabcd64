#pragma once
#include <string>
#include <string_view>

// Every room is built by its own script, SF_CuartoCocoTasks::BuildTasks for "CUARTO_COCO".
using RoomScript = void (*)();
RoomScript FindRoomScript(std::string_view className); // the list of them stands in rooms/

namespace Engine {
std::string RoomScriptName(std::string_view room);
bool LoadRoomScripts(); // goes on with the next room in the next frame after a false
}
