#include "shell/Log.h"
#include "engine/Main.h"
#include "runtime/System.h"

void Engine::FlushLog()
{
    if (Main::FlushLog)
        System::SayOnce("FlushLog is not built yet");
}
