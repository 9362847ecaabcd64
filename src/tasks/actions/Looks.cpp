#include "model/Engine.h"
#include "model/Parts.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "tasks/Actions.h"

// VISIBILITY: the order of depth is kept up to date, or left as it is.
void Actions::DoVisibility(Task &task)
{
    if (task.SubType == "ENABLED" || task.SubType == "DISABLED")
        Engine::VisibilityDisabled = task.SubType == "DISABLED";
    else if (task.SubType == "PROCESS")
        Engine::CheckVisibilityEnterFrame = true;
    task.Finish();
}

// PROXIMITY: everybody, or one character, shrinks with distance.
void Actions::DoProximity(Task &task)
{
    if (task.SubType == "ENABLED" || task.SubType == "DISABLED")
        Engine::CheckProximity = task.SubType == "ENABLED";
    else if (task.SubType == "CHARACTER_ENABLED" || task.SubType == "CHARACTER_DISABLED") {
        std::string name = task.Resolve(task.CharacterMovieName);
        MovieCharacter *character = Engine::FindMovieCharacter(name);
        if (!character)
            return task.HaltOn("there is no character " + name);
        character->ProcessProximity = task.SubType == "CHARACTER_ENABLED";
    }
    task.Finish();
}

void Actions::ReadPosition(Task &task, const std::string &value)
{
    task.Position = value;
}

// POSITION: somebody turns to a side, frozen or not; or to the side opposite to where another one looks.
void Actions::DoPosition(Task &task)
{
    Item *character = task.CharacterName.empty() ? Engine::curScene->CurCharacterItem : task.ItemCharacter;
    if (!character)
        return task.Finish();
    if (character->MovieCharacter && character->MovieCharacter->swWalking)
        task.HaltOn(character->ID.Text() + " cannot turn while walking");
    if (task.SubType == "DYNAMIC" && task.PositionType == Word("LATERAL_OPPOSITE"))
        if (const Item *other = task.NamedItem(); other && other->mc) {
            const Value side = other->mc->Get("LastOrientation");
            if (side == Value("LEFT") || side == Value("RIGHT"))
                task.Position = side == Value("LEFT") ? "RIGHT" : "LEFT";
        }
    if (task.pRefreshTerrain) {
        FreeBase(*character);
        character->ReScanBase = true;
    }
    character->Scene->SetStandFrame(task.Position, character, true, "Stand", &task);
    task.ApplyExpression();
    task.Finish();
}

// WATCH: somebody who stands turns to look at a thing, a clip or another person.
void Actions::DoWatch(Task &task)
{
    Scene &room = *Engine::curScene;
    Item *watcher = task.CharacterName.empty() ? room.CurCharacterItem : task.ItemCharacter;
    if (!task.CharacterMovieName.empty())
        watcher = room.FindItemByMovieName(task.CharacterMovieName.Text());
    const Clip *target = nullptr;
    if (task.SubType == "ITEM") {
        const Item *item = task.NamedItem();
        target = item ? item->mc : nullptr;
    } else if (watcher && task.SubType == "CHARACTER")
        target = watcher->Scene->Movie->Child(task.TargetCharacterMovieName);
    else
        target = FindClip(task.MovieName, task);
    if (!watcher || !target)
        return task.GiveUp("there is nobody to look, or nothing to look at");
    watcher->Scene->SetStandFrame(Engine::FacingDirectionTo(*watcher->mc, *target), watcher, true,
                                  task.FramePrefix.value_or("Stand"), &task);
    task.ApplyExpression({}, false, watcher);
    task.Finish();
}

// CHARACTER_POSITION: in front of another clip of the room, or behind it; only the two change places.
void Actions::DoCharacterPosition(Task &task)
{
    const Item *character = task.ItemCharacter ? task.ItemCharacter : Engine::curScene->CurCharacterItem;
    Clip *room = character ? character->Scene->Movie : nullptr;
    if (Clip *other = room ? room->Child(task.MovieName) : nullptr) {
        bool isBehind = room->IndexOf(character->mc) < room->IndexOf(other);
        if (task.SubType == (isBehind ? "FRONT" : "BACK"))
            room->SwapChildren(character->mc, other);
    }
    task.Finish();
}

// DISFRAZ: costumes follow the story at once.
void Actions::DoDisfraz(Task &task)
{
    Engine::RefreshConditionalParts(true);
    task.Finish();
}
