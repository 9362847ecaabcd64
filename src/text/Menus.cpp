/*
 * Puts both menus into their closed state and makes the touch zones of the scene menu transparent.
 * The handlers of presses only report through System::SayOnce.
 */
#include "text/Menus.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

void Engine::InitMenus()
{
    // Children are used without a test, so the stage must already hold both menus with their
    // parts.
    for (std::string_view name : {"mcMenuInv", "mcMenuScene"}) {
        Clip &menu = *Stage::Root().Child(name);
        menu.SetVisible(false);
        menu.Child("mcTarget")->SetVisible(false);
    }
    for (std::string_view zone : {"mcTouchHand", "mcTouchMouth", "mcTouchEye"}) // hit, but not seen
        Stage::Root().Child("mcMenuScene")->Child(zone)->SetAlpha(0);
}

void Engine::CloseInventoryMenu()
{
    System::SayOnce("CloseInventoryMenu is not built yet");
}

void Engine::PressMenuSceneOption(Clip &)
{
    System::SayOnce("PressMenuSceneOption is not built yet");
}

void Engine::OnMenuOptionPressed(Clip &)
{
    System::SayOnce("OnMenuOptionPressed is not built yet");
}
