#include "screens/Conversation.h"
#include "engine/Main.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Friend.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "tasks/Task.h"
#include "text/Voice.h"

using namespace Engine;

void Conversation::MakeRunner()
{
    static BlockAdmin runner(DialogWindow);
    runner.AdjustPanelPosition = Main::AdjustPanelPositionDefault;
    runner.OptionFrame1 = 3;
    runner.OptionFrame2 = 4;
    DialogRunner = &runner;
}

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

// --- the calls of the others

void Conversation::Begin(Task &task)
{
    System::SayOnce("Conversations are not built yet");
    task.Finish();
}

void Conversation::Skip()
{
    Block *line = DialogTask ? DialogRunner->curBlock : nullptr;
    if (!line || line->BlockType != "B" || line->BlockSkip || !SkipsLine(line->ClickSkips && DialogTask->ClickSkips) ||
        !Stage::Root().Shows(DialogTask->ParentFriend->FreeFlow ? "mcPopUp2" : "mcPopUp"))
        return;
    line->curTalkDelay = line->TalkDelay;
    line->curAditionalDelay = line->AditionalDelay;
    if (line->Voice && line->Voice->CurDialog)
        line->Voice->StopDialog();
    IgnoreMouseUp = true;
}

bool Conversation::Press()
{
    if (DialogWindow->Visible())
        for (std::string_view name : {"mcOption1Button", "mcOption2Button", "mcOption3Button"})
            if (Clip *button = DialogWindow->Child(name); IsPressed(button)) {
                OnDialogOptionPressed(*button);
                return true;
            }
    return false;
}

void Conversation::End()
{
    if (DialogRunner) {
        DialogRunner->DialogWindow->SetVisible(false);
        DialogRunner->DialogWindowVisible = false;
    }
    HideDialogOptions();
    DialogTask = nullptr;
}

void Conversation::CloseFor(const Friend *flow)
{
    if (DialogTask && (!flow || DialogTask->ParentFriend->Name == flow->Name))
        DialogRunner->StopDialog();
}

// --- choices

void Engine::InitDialogOptions()
{
    DialogWindow->SetVisible(false);
}

void Engine::HideDialogOptions()
{
    if (DialogWindow)
        DialogWindow->ShowChildren({"mcOption1", "mcOption2", "mcOption3"}, false);
}

void Engine::OnDialogOptionPressed(Clip &)
{
    System::SayOnce("OnDialogOptionPressed is not built yet");
}
