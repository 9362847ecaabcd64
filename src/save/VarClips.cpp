/*
 * Both calls say once that they are not built; HasVarClips always answers false.
 */
#include "runtime/System.h"
#include "save/SaveState.h"

void Engine::RefreshVarClips(std::string_view)
{
    System::SayOnce("RefreshVarClips is not built yet");
}

bool Engine::HasVarClips(std::string_view)
{
    System::SayOnce("HasVarClips is not built yet");
    return false;
}
