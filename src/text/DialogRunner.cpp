#include "text/DialogRunner.h"
#include "runtime/System.h"

void BlockAdmin::StopDialog()
{
    System::SayOnce("BlockAdmin::StopDialog is not built yet");
}
