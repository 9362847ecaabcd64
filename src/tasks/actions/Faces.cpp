/*
 * Puts an expression on the items that show one character, so that it looks alike in all rooms.
 * Faces picks the items, DoExpresion locks or unlocks them if asked, and the task's
 * ApplyExpression comes last, when the new locks are in place.
 */
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "tasks/Actions.h"
#include <algorithm>

// A character's items in all rooms, or the one item that is named.
static std::vector<Item *> Faces(Task &task)
{
    // An unknown name gives a list with one null in it, not an empty list; DoExpresion looks for
    // that null before it touches an item.
    if (task.ItemName)
        return {task.NamedItem()};
    const Item *character = task.ItemCharacter ? task.ItemCharacter : Engine::curScene->CurCharacterItem;
    std::string name = task.CharacterMovieName.Text();
    if (name.empty() && character && character->mc)
        name = character->mc->Name();
    std::vector<Item *> faces;
    std::copy_if(Engine::Items.begin(), Engine::Items.end(), std::back_inserter(faces),
                 [&](const Item *item) { return item->mc && item->mc->Name() == name; });
    return faces;
}

void Actions::ReadExpresion(Task &task, const std::string &value)
{
    task.Expresion = value;
}

void Actions::DoExpresion(Task &task)
{
    auto faces = Faces(task);
    if (std::find(faces.begin(), faces.end(), nullptr) != faces.end())
        return task.HaltOn("there is no item " + task.ItemName->Text());
    if (task.SubType == "LOCK" || task.SubType == "UNLOCK") {
        Word face = task.SubType == "LOCK" ? task.val.Joined() : "Normal";
        for (Item *item : faces) {
            // Normal is stored as an empty lock: LOCK with ANGRY keeps ANGRY in both fields,
            // UNLOCK leaves an empty lock and Normal.
            item->LockedExpresion = face == "Normal" ? "" : face;
            item->NormalExpresion = face;
            if (item->mc)
                item->mc->Set("Expresion", face.Text());
        }
        task.Expresion = face;
    }
    task.ApplyExpression();
    task.Finish();
}
