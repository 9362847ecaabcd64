/*
 * Runs the picture menu over a tapped thing, which belongs to one task at a time through Opener.
 * Begin places the clip and sets the owner, PressBeside lights the picture under the finger or
 * closes the menu when the tap is beside it, and Press starts the chosen step when the tap ends.
 * Closing asks the owner to finish; Opener itself is only cleared in End.
 */
#include "screens/SceneMenu.h"
#include "interaction/Buttons.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"

// What is hit, drawn as the light of a picture that is being chosen, and the step that it calls.
static constexpr std::pair<std::string_view, Word Task::*> entries[] = {
    {"mcTouchHand", &Task::MenuHandTask}, {"mcTouchMouth", &Task::MenuMouthTask}, {"mcTouchEye", &Task::MenuEyeTask}};

static Clip &Menu()
{
    return *Stage::Root().Child("mcMenuScene");
}

static void PutOut()
{
    for (auto [name, call] : entries)
        Menu().Child(name)->SetAlpha(0);
}

void SceneMenu::Prepare()
{
    Menu().SetVisible(false);
    Menu().ShowChildren({"mcTarget"}, false);
    PutOut();
}

// Above the finger that has tapped the thing, and on the screen.
static void Place()
{
    // The left and right sides may be overstepped by 5, while top and bottom keep 10 free. A tap
    // that gives x = -12 puts the menu at -5, and one that gives y = -12 puts it at 10.
    constexpr double over = 5, inside = 10; // it may reach over the sides
    Clip &menu = Menu();
    const Clip &target = *menu.Child("mcTarget");
    const double width = menu.Width(), height = menu.Height();
    double x = Stage::Pointer().x - target.X(), y = Stage::Pointer().y - target.Y();
    if (x < 0)
        x = -over;
    if (x + width > Stage::Width)
        x = Stage::Width - width + over;
    if (y < 0)
        y = inside;
    if (y + height > Stage::Height)
        y = Stage::Height - height - inside;
    menu.SetX(x);
    menu.SetY(y);
}

void SceneMenu::Begin(Task &task)
{
    SpeechPanel::Main.Clear();
    if (Item *her = Engine::curScene->CurCharacterItem)
        task.ApplyExpression(her->NormalExpresion, true, her);
    // A picture that was lit when the menu last closed would still shine.
    PutOut();
    Place();
    Menu().SetVisible(true);
    task.mcMenuScene = &Menu();
    Opener = &task;
}

bool SceneMenu::PressBeside()
{
    if (!Opener)
        return false;
    for (auto [name, call] : entries)
        if (Clip *picture = Menu().Child(name); Engine::IsPressed(picture, true))
            picture->SetAlpha(1);
    if (Engine::IsMouseOver(Menu(), true))
        return false;
    Close();
    return true;
}

bool SceneMenu::Press()
{
    if (!Opener)
        return false;
    for (auto [name, call] : entries) {
        if (!Engine::IsPressed(Menu().Child(name), true))
            continue;
        // Held by reference, since the step started below may open a menu of its own and so change
        // Opener.
        Task &task = *Opener;
        Item *her = Engine::curScene->CurCharacterItem;
        const Item *thing = task.ParentFriend->TargetItem;
        if (her && thing && thing->mc && task.swTurnOnMenu)
            her->Scene->SetStandFrame(Engine::FacingDirectionTo(*her->mc, *thing->mc), her);
        task.StartTaskByName(task.*call);
        task.Finish();
        if (her)
            her->UpdateConditionalParts();
        return true;
    }
    // The tap ended on no picture: the light from PressBeside goes out and the menu stays open.
    PutOut();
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

void SceneMenu::End(Task &task)
{
    if (Opener != &task) // the step that was chosen has opened another
        return;
    Menu().SetVisible(false);
    Opener = nullptr;
}
