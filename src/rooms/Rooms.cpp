#include "rooms/Rooms.h"
#include "engine/Loader.h"
#include "model/Registries.h"
#include "model/RoomScripts.h"
#include "runtime/Clip.h"
#include "runtime/Drawing.h"
#include "runtime/Stage.h"
#include "text/DialogRunner.h"
#include "text/Translations.h"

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

void Main::RegisterScenes()
{
    auto add = [](std::string_view room, const char *music) {
        Engine::AddScene(room, Stage::Root().Child("mc" + Engine::CapitalizeWords(room)), music);
    };
#define REGISTER(room, script) add(#room, music);
    const char *music = "loop_suspense_relax_3";
    DAY_ROOMS(REGISTER)
    music = "loop_suspenso_3_low";
    OTHER_WORLD_ROOMS(REGISTER)
#undef REGISTER
}

std::string BuildAllRooms(const std::string &folder)
{
    if (std::string error = Drawings::Load(folder + "/art"); !error.empty())
        return error;
    if (std::string error = Translations::Load(folder + "/texts"); !error.empty())
        return error;
    Stage::Start();
    Stage::Root().GoToAndStop("BeginGame");
    static BlockAdmin runner(nullptr);
    Engine::DialogRunner = &runner;

    Engine::MakePlaceholders();
    Main::RegisterScenes();
    do
        Engine::StartSlice();
    while (!Engine::LoadRoomScripts() && !Engine::GameOver);
    return Engine::GameOver ? "a room script has made a mistake" : "";
}
