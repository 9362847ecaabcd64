#include "model/RoomScripts.h"

RoomScript FindRoomScript(std::string_view)
{
    return nullptr;
}
