/*
 * Lets an item be tapped or not, and gives one way of using a thing a new caption. Each command
 * does its work in one call and then finishes.
 */
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Texts.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"

// ENABLE_EVENTS, DISABLE_EVENTS, DESTROY_EVENTS: whether a thing can be tapped.
static void LetTaps(Task &task, bool enabled)
{
    // A missing item halts the story only in test builds, and only when taps are to be enabled;
    // otherwise the task just ends.
    Item *item = task.NamedItem();
    if (item) {
        enabled ? item->EnableMouseEvents() : item->DisableMouseEvents();
        item->MouseClickBlocked = !enabled;
    } else if (enabled && Main::TestVersion)
        return task.HaltOn("there is no such item");
    task.Finish();
}

void Actions::DoEnableEvents(Task &task)
{
    LetTaps(task, true);
}

void Actions::ReadDestroyEvents(Task &task, const std::string &value)
{
    task.ItemName = value;
}

void Actions::DoDisableEvents(Task &task)
{
    LetTaps(task, false);
}

// MODIFY_SELF_FRIEND: a way of using the thing gets another caption.
void Actions::DoModifySelfFriend(Task &task)
{
    const Item *target = task.ParentFriend->TargetItem;
    Friend *way = target ? target->GetFriend(task.FriendName) : nullptr;
    if (way && task.SubType == "ROLLMSG") {
        size_t language = Engine::curLanguageIndex;
        // Languages count from 1: with two messages, index 2 writes the second, while 0 or 3 falls
        // back to the first.
        way->Messages[language >= 1 && language <= way->Messages.size() ? language - 1 : 0] = task.TextValue.value_or("");
        Inventario::ShowRollMessage();
    }
    task.Finish();
}
