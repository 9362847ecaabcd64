/*
 * Carries out CHARACTER and FREEZE tasks. DoCharacter first has FindPerson turn the task into a
 * character and the items that show it, then hands both to the helper for its SubType and finishes
 * the task. An empty Person halts the task, so the helpers can count on a character, but not on a
 * current item: with swAllCopies it may have none. The items matter to the changes that are made
 * per room, the character to the rest.
 */
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include <algorithm>

// CHARACTER: how one of them walks, where it is, and whom the player leads.

using namespace Engine;

namespace {
struct Person
{
    MovieCharacter *character = nullptr;
    std::vector<Item *> items; // that show it: in every room, or only one
};

// Copies are recognised by the name of their clip, which has to equal the character's MovieName.
// The list may be empty.
std::vector<Item *> AllCopies(const MovieCharacter &character)
{
    std::vector<Item *> copies;
    std::copy_if(Items.begin(), Items.end(), std::back_inserter(copies),
                 [&](const Item *item) { return item->IsCharacter && item->mc->Name() == character.MovieName; });
    return copies;
}

// Someone who is nowhere yet is where the current room shows it.
Person FindPerson(Task &task)
{
    if (task.CharacterMovieName.empty()) {
        bool meansCurrent = task.SubType == "ALWAYS_FORWARD" || task.SubType == "ALWAYS_BACKWARD" || task.SubType == "STOP_WALK";
        // An item given by the task comes first. Without one, only these three types fall back on
        // the character of the current room; the others find nobody, and DoCharacter halts.
        Item *item = task.ItemCharacter || !meansCurrent ? task.ItemCharacter : curScene->CurCharacterItem;
        return item ? Person{item->MovieCharacter, {item}} : Person{};
    }
    std::string name = task.Resolve(task.CharacterMovieName);
    MovieCharacter *character = FindMovieCharacter(name);
    if (!character)
        return {};
    // Has to happen before CurItem is read below, since the answer depends on where the character
    // now is.
    if (!character->CurrentScene && curScene->Movie->Child(name)) {
        MoveCharacterToScene(name, curScene, false);
        character->UpdateConditionalParts();
    }
    if (task.swAllCopies)
        return {character, AllCopies(*character)};
    task.ItemCharacter = character->CurItem;
    return character->CurItem ? Person{character, {character->CurItem}} : Person{};
}

// The alias is stored before the probes, so they work with the new style. A character without a
// clip just keeps the alias.
void ChangeWalk(MovieCharacter &character, Word style)
{
    character.WalkAlias = style;
    if (character.CurMovie) {
        ProbeFrontBackWalk(character, *character.CurMovie);
        ProbeLateralWalk(character, *character.CurMovie);
    }
}

void KeepInFront(const Task &task, const std::vector<Item *> &items)
{
    const bool forward = task.SubType == "ALWAYS_FORWARD", on = task.val.Joined() == "START";
    for (Item *item : items) {
        (forward ? CharacterAlwaysForward : CharacterAlwaysBackward) = on;
        // The two exclude each other: START with ALWAYS_FORWARD sets the first and clears the
        // second. A value other than START clears both.
        item->AlwaysForward = on && forward;
        item->AlwaysBackward = on && !forward;
    }
}

// In every room that shows it, and nobody leads the one before any more.
void Activate(const MovieCharacter &character, const std::vector<Item *> &items)
{
    if (!curScene->Movie->Child(character.MovieName))
        return;
    // A character that is in no room leaves ActivatedScene as it was.
    if (character.CurrentScene)
        ActivatedScene = character.CurrentScene;
    if (!ActivatedScene)
        return;
    // Read before ChangeCharacter, which may replace the one who leads. If nobody led, the new
    // name stands in, and the clearing below is skipped.
    const Word before = ActivatedScene->Personaje ? ActivatedScene->Personaje->Name() : character.MovieName;
    for (const Item *item : items)
        item->Scene->ChangeCharacter(item->ID, true);
    // When the lead passes from A to B, each other room still led by A loses its leader; rooms led
    // by someone else keep theirs.
    if (before != character.MovieName)
        for (Scene *scene : Scenes)
            if (scene != ActivatedScene && scene->Personaje && scene->Personaje->Name() == before)
                scene->ClearCurrentCharacter();
    Inventario::ShowItems();
}

void ChangeRoom(Task &task, const MovieCharacter &character)
{
    std::string name = task.Resolve(task.SceneName);
    ChangeCharacterScene(character.MovieName, name.empty() ? curScene : FindScene(name), task.pRefreshTerrain,
                         task.swHideInOldScene);
    // Fetched only after the move, which can change it. An empty SceneName meant the current room.
    Item *item = character.CurItem;
    if (!item || GameOver)
        return;
    // Fills in the normal expression only where the clip has none, so one that is already set
    // survives the change of room.
    if (item->mc->Get("Expresion").IsNone())
        item->mc->Set("Expresion", item->NormalExpresion.Text());
    task.ApplyExpression({}, false, item);
}

// Needs a current item; DoCharacter checks that before it calls.
void StopWalk(Task &task, MovieCharacter &character)
{
    StopWalkingCharacter(character);
    task.ApplyExpression(character.CurItem->NormalExpresion, true, character.CurItem);
    character.UpdateConditionalParts();
}
}

void Actions::ReadCharacter(Task &task, const std::string &value)
{
    // For these types the value is the character's name. WALK_ALIAS, by contrast, takes its style
    // from the task's val.
    if (task.SubType.IsOneOf({"ACTIVATE", "STOP_WALK", "PROXIMITY_DISABLED", "PROXIMITY_ENABLED"}))
        task.CharacterMovieName = value;
}

void Actions::DoCharacter(Task &task)
{
    auto [character, items] = FindPerson(task);
    if (!character)
        return task.HaltOn("there is no character " + task.CharacterMovieName.Text());
    const Word what = task.SubType;
    if (what == "WALK_ALIAS")
        ChangeWalk(*character, task.val.Joined());
    else if (what == "PROXIMITY_ENABLED" || what == "PROXIMITY_DISABLED")
        character->ProcessProximity = what == "PROXIMITY_ENABLED";
    else if (what == "ALWAYS_FORWARD" || what == "ALWAYS_BACKWARD")
        KeepInFront(task, items);
    else if (what == "ACTIVATE")
        Activate(*character, items);
    else if (what == "CHANGE_SCENE")
        ChangeRoom(task, *character);
    else if (what == "STOP_WALK" && character->CurItem)
        StopWalk(task, *character);
    // Also reached when nothing was done: by a SubType without a branch, or by STOP_WALK for a
    // character without a current item.
    task.Finish();
}

// FREEZE: a frozen character keeps its pose, whatever its stories say.
void Actions::DoFreeze(Task &task)
{
    // An empty name means the current room's character. If nobody is found, the task still
    // finishes.
    Item *character = task.CharacterName.empty() ? curScene->CurCharacterItem : FindItem(task.CharacterName.Text(), &task);
    if (character && task.SubType.IsOneOf({"START", "END"}))
        character->Frozen = task.SubType == "START";
    task.Finish();
}
