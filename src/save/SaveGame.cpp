#include "runtime/System.h"
#include "save/SaveState.h"

// Whoever waits for the end of a save goes on.
Engine::Progress Engine::SaveGame()
{
    System::SayOnce("SaveGame is not built yet");
    return Progress::Done;
}

Engine::Progress Engine::LoadGame()
{
    System::SayOnce("LoadGame is not built yet");
    return Progress::Done;
}
