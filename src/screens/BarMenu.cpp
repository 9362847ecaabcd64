#include "screens/BarMenu.h"
#include "interaction/Input.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"

static Clip &Menu()
{
    return *Stage::Root().Child("mcMenuInv");
}

void BarMenu::Prepare()
{
    Menu().SetVisible(false);
    Menu().ShowChildren({"mcTarget"}, false);
}

void BarMenu::Begin(Task &task)
{
    System::SayOnce("BarMenu::Begin is not built yet");
    task.Finish();
}

bool BarMenu::PressBeside()
{
    if (!Opener || Engine::IsMouseOver(Menu(), true))
        return false;
    Close();
    return true;
}

bool BarMenu::Press()
{
    return false;
}

void BarMenu::Close()
{
    if (Opener)
        Opener->Finish();
}

void BarMenu::CloseFor(const Friend *flow)
{
    if (Engine::BelongsTo(Opener, flow))
        Close();
}

void BarMenu::End()
{
    Menu().SetVisible(false);
    Opener = nullptr;
}
