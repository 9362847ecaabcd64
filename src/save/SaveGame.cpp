#include "runtime/System.h"
#include "save/SaveState.h"

Engine::Progress Engine::SaveGame(std::string_view)
{
    System::SayOnce("SaveGame is not built yet");
    return Progress::Done;
}

Engine::Progress Engine::LoadGame(std::string_view)
{
    System::SayOnce("LoadGame is not built yet");
    return Progress::Done;
}
