#include "rooms/Rooms.h"
#include "model/FatalStop.h"
#include "model/Registries.h"
#include "model/RoomScripts.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"

RoomScript FindRoomScript(std::string_view className)
{
#define FIND(room, script)                                                                                                       \
    if (className == #script)                                                                                                    \
        return script::BuildTasks;
    DAY_ROOMS(FIND)
    OTHER_WORLD_ROOMS(FIND)
#undef FIND
    return nullptr;
}

bool IsRoom(std::string_view name)
{
#define IS(room, script)                                                                                                         \
    if (name == #room)                                                                                                           \
        return true;
    DAY_ROOMS(IS)
    OTHER_WORLD_ROOMS(IS)
#undef IS
    return false;
}

void Main::RegisterScenes()
{
    auto add = [](std::string_view room, const char *music) {
        const std::string name = "mc" + Engine::CapitalizeWords(room);
        Clip *clip = Stage::Root().Child(name);
        if (!clip)
            Engine::StopEngine("art/screens/root.svg has no " + name);
        Engine::AddScene(room, clip, music);
    };
#define REGISTER(room, script) add(#room, music);
    const char *music = "loop_suspense_relax_3";
    DAY_ROOMS(REGISTER)
    music = "loop_suspenso_3_low";
    OTHER_WORLD_ROOMS(REGISTER)
#undef REGISTER
}
