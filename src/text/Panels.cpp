#include "text/Panels.h"
#include "runtime/System.h"

void Engine::HidePopUp(std::string_view, bool)
{
    System::SayOnce("HidePopUp is not built yet");
}

void Engine::RefreshRollOver()
{
    System::SayOnce("RefreshRollOver is not built yet");
}
