#include "runtime/System.h"
#include "save/SaveState.h"

// Whoever waits for the end of a save goes on.
Engine::Progress Engine::SaveGame(std::string_view slotFolder)
{
    System::SayOnce("SaveGame is not built yet");
    SavingGame = !slotFolder.empty();
    return Progress::Done;
}

Engine::Progress Engine::LoadGame(std::string_view)
{
    System::SayOnce("LoadGame is not built yet");
    return Progress::Done;
}
