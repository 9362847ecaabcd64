/*
 * Hides the window of dialogue choices at the start. The other entry points only report through
 * System::SayOnce and leave the state of a dialogue as it is.
 */
#include "text/DialogRunner.h"
#include "runtime/Clip.h"
#include "runtime/System.h"

void BlockAdmin::StopDialog()
{
    System::SayOnce("BlockAdmin::StopDialog is not built yet");
}

void BlockAdmin::TickDelays()
{
    System::SayOnce("BlockAdmin::TickDelays is not built yet");
}

void BlockAdmin::ProcessBlock()
{
    System::SayOnce("BlockAdmin::ProcessBlock is not built yet");
}

void Engine::InitDialogOptions()
{
    DialogWindow->SetVisible(false);
}

void Engine::OnDialogOptionPressed(Clip &)
{
    System::SayOnce("OnDialogOptionPressed is not built yet");
}
