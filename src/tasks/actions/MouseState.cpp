#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/MovieCharacter.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"

using namespace Engine;

// One rule, switched by the task's value. Another value leaves it as it is.
static void SwitchRule(const Task &task)
{
    if (task.SubType == "TOTAL")
        Rules.EnabledInventoryItems = Word();
    else
        MouseDisabled = false;
    const bool blocks = task.MouseValue == Value("DISABLED");
    if (!blocks && task.MouseValue != Value("ENABLED"))
        return;
    if (task.SubType == "WALK")
        Rules.WalkBlocked = blocks;
    else if (task.SubType == "MENUSCENE") {
        Rules.MenuSceneBlocked = blocks;
        Rules.EnabledMenuItems = blocks ? task.EnabledMenuItems : Word();
    } else if (task.SubType == "INVENTORY") {
        Rules.InventoryBlocked = blocks;
        Rules.EnabledInventoryItems = blocks ? task.DraggableItems : Word();
    } else
        Rules.InventoryBlocked = MouseDisabled = Rules.MenuSceneBlocked = Rules.WalkBlocked = blocks;
}

// The rules of one character, which are in force while the player leads that one.
static void SetCharacterRules(Task &task)
{
    MouseDisabled = false;
    const Clip *led = curScene->Personaje;
    std::string name = led ? std::string(led->Name()) : "";
    if (task.CharacterMovieName != "CURRENT_CHARACTER")
        name = task.Resolve(task.CharacterMovieName);
    MovieCharacter *character = FindMovieCharacter(name);
    if (!character)
        return;
    MouseStateCharacterMode = true;
    const bool isLed = led && led->Name() == name;
    InputRules &rules = *character;
    if (task.SubType == "CHARACTER_DISABLED") {
        rules = task;
        if (isLed)
            Rules = rules;
        return;
    }
    const bool blocks = task.SubType == "CHARACTER_DISABLED_TOTAL";
    rules = {blocks, blocks, blocks, blocks, blocks};
    if (isLed)
        SetAllMouseBlocks(blocks);
}

void Actions::ReadMouseState(Task &task, const std::string &)
{
    task.MouseValue = task.val;
}

// MOUSE_STATE: what the player may do from now on.
void Actions::DoMouseState(Task &task)
{
    MouseStateCharacterMode = false;
    if (task.SubType.IsOneOf({"WALK", "MENUSCENE", "INVENTORY", "TOTAL"}))
        SwitchRule(task);
    else if (task.SubType.IsOneOf({"ENABLED", "DISABLED_TOTAL"}))
        SetAllMouseBlocks(task.SubType == "DISABLED_TOTAL");
    else if (task.SubType == "DISABLED") {
        MouseDisabled = false;
        Rules = task;
    } else if (task.SubType.IsOneOf({"CHARACTER_ENABLED", "CHARACTER_DISABLED", "CHARACTER_DISABLED_TOTAL"}))
        SetCharacterRules(task);
    Inventario::ObeyRules();
    task.Finish();
}

// ITEM_RESTRICTION: while it is set, only some things can be used, and a way of its item answers for all others.
void Actions::DoItemRestriction(Task &task)
{
    if (task.SubType == "START")
        TaskItemRestriction = &task;
    else if (task.SubType == "END")
        TaskItemRestriction = nullptr;
    else if (task.SubType == "ADD")
        AddEnabledItem(task.val.Joined());
    else if (task.SubType == "DROP")
        RemoveEnabledItem(task.val.Joined());
    task.Finish();
}
