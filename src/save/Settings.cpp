#include "save/Settings.h"
#include "engine/Main.h"
#include "runtime/System.h"
#include "save/SaveState.h"
#include "text/Languages.h"

void Engine::InitStorageFolders()
{
    StorageReady = true;
}

void Engine::InitStorageAccess()
{
    System::SayOnce("InitStorageAccess is not built yet");
    Main::Language = Main::DeviceLanguage;
    ApplyLanguage();
}

void Engine::SaveSettings()
{
    System::SayOnce("SaveSettings is not built yet");
}
