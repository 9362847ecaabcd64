#include "interaction/Walking.h"
#include "runtime/System.h"

void Engine::StopWalkingCharacter(MovieCharacter &)
{
    System::SayOnce("StopWalkingCharacter is not built yet");
}

void Engine::ProcessProximity(Clip &, bool)
{
    System::SayOnce("ProcessProximity is not built yet");
}

void Engine::ProcessWalkingCharacters()
{
    System::SayOnce("ProcessWalkingCharacters is not built yet");
}

void Engine::SortSceneDepths()
{
    System::SayOnce("SortSceneDepths is not built yet");
}
