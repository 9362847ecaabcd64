#include "screens/FullScreen.h"
#include "engine/Engine.h"
#include "interaction/Buttons.h"
#include "interaction/Inventario.h"
#include "model/Friend.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "tasks/Task.h"

static void Close()
{
    System::SayOnce("Screens are not built yet");
}

bool FullScreen::Press()
{
    return Engine::PressScreen("mcPerdiste", {{"mcCerrar", Close}}) ||
           Engine::PressScreen("mcScreen", {{"mcCloseScreen", Close}});
}

void FullScreen::End(Task &task)
{
    if (ScreenTask && ScreenTask != &task) { // a screen that has been replaced leaves the new one alone
        if (task.SubType == "END")
            ScreenTask->Finish();
        return;
    }
    HideScreenClip();
    if (task.swHideSceneOnScreen)
        Engine::curScene->RestoreView();
    if (task.swHideInventoryOnScreen)
        Inventario::SetVisible(true);
    ScreenTask = nullptr;
}

void FullScreen::CloseFor(const Friend *flow)
{
    if (ScreenTask && (!flow || ScreenTask->ParentFriend->Name == flow->Name))
        ScreenTask->Finish();
}

void FullScreen::HideScreenClip()
{
    if (!ScreenTask || !ScreenTask->swHideScreenOnLoad)
        return;
    if (curMovieScreen)
        curMovieScreen->SetVisible(false);
    Stage::Root().ShowChildren({"mcFondo"}, false);
}
