#include "shell/Adverts.h"
#include "engine/Main.h"
#include "runtime/System.h"

void Engine::EnsureAdsInitialised()
{
    Main::ConsentValidated = true;
}

void Engine::OnAdClosed()
{
    System::SayOnce("OnAdClosed is not built yet");
}

void Engine::PauseAdTimers() {}

void Engine::ResumeAdTimers() {}
