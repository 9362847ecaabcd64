#include "screens/SceneMenu.h"
#include "interaction/Input.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"

static Clip &Menu()
{
    return *Stage::Root().Child("mcMenuScene");
}

void SceneMenu::Prepare()
{
    Menu().SetVisible(false);
    Menu().ShowChildren({"mcTarget"}, false);
    for (std::string_view zone : {"mcTouchHand", "mcTouchMouth", "mcTouchEye"}) // hit, but not seen
        Menu().Child(zone)->SetAlpha(0);
}

void SceneMenu::Begin(Task &task)
{
    System::SayOnce("SceneMenu::Begin is not built yet");
    task.Finish();
}

bool SceneMenu::PressBeside()
{
    if (!Opener || Engine::IsMouseOver(Menu(), true))
        return false;
    Close();
    return true;
}

bool SceneMenu::Press()
{
    return false;
}

void SceneMenu::Close()
{
    if (Opener)
        Opener->Finish();
}

void SceneMenu::CloseFor(const Friend *flow)
{
    if (Engine::BelongsTo(Opener, flow))
        Close();
}

void SceneMenu::End()
{
    Menu().SetVisible(false);
    Opener = nullptr;
}
