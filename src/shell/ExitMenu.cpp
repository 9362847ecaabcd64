#include "shell/ExitMenu.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

void Engine::ShowExitMenu()
{
    System::SayOnce("ShowExitMenu is not built yet");
    Stage::Root().Child("mcExit")->SetVisible(true);
}

void Engine::ShowExitMenuButtons(bool)
{
    System::SayOnce("ShowExitMenuButtons is not built yet");
}

void Engine::StartMenuSave()
{
    System::SayOnce("StartMenuSave is not built yet");
}
