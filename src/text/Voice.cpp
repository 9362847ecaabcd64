#include "text/Voice.h"
#include "runtime/System.h"

void Voice::Process()
{
    System::SayOnce("Voice::Process is not built yet");
}
