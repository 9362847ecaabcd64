#include "runtime/System.h"
#include "tasks/Actions.h"

void Actions::ContinueRequestAd(Task &)
{
    System::SayOnce("ContinueRequestAd is not built yet");
}
