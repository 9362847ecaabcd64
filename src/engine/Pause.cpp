#include "engine/Pause.h"
#include "runtime/System.h"

void Engine::PauseGame()
{
    System::SayOnce("PauseGame is not built yet");
}

void Engine::FinishGame(Word, Word, bool)
{
    System::SayOnce("FinishGame is not built yet");
}
