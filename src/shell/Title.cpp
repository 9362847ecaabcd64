#include "shell/Title.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

void Engine::BeginGameFrame()
{
    Stage::Root().GoToAndStop("BeginGame");
}

void Engine::ShowFinalScreen()
{
    System::SayOnce("ShowFinalScreen is not built yet");
}
