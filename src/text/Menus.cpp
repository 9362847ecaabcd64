#include "text/Menus.h"
#include "runtime/System.h"

void Engine::CloseInventoryMenu()
{
    System::SayOnce("CloseInventoryMenu is not built yet");
}
