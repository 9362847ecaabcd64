/*
 * Both closing functions only report through System::SayOnce.
 */
#include "text/Screens.h"
#include "runtime/System.h"

void Engine::CloseScreen()
{
    System::SayOnce("CloseScreen is not built yet");
}

void Engine::CloseLoseScreen()
{
    System::SayOnce("CloseLoseScreen is not built yet");
}
