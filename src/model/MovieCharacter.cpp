/*
 * Gives each clip name a single MovieCharacter, made when an item of that name is first added, so
 * that items in several rooms share it. It also keeps the list of those now walking.
 */
#include "model/MovieCharacter.h"
#include "interaction/Walking.h"
#include "model/Engine.h"
#include "model/NameIndex.h"
#include "model/Registries.h"
#include "model/Registry.h"
#include "runtime/Clip.h"
#include <algorithm>

namespace {
NameIndex<MovieCharacter> characters;
}

MovieCharacter::MovieCharacter(Word movieName, Scene &scene) : Object(SavedLetter), MovieName(movieName)
{
    scene.nVisibleChars++;
}

void MovieCharacter::StopWalking()
{
    Engine::StopWalkingCharacter(*this);
}

// --- all of them

void Engine::AddMovieCharacterFor(Item &item)
{
    Word name = item.mc->Name();
    MovieCharacter *character = FindMovieCharacter(name);
    if (!character) {
        character = &Register(MovieCharacters, name, *curScene);
        // The index stores the address, so a registered character must stay where it is in memory.
        characters.Add(name, *character);
    }
    item.MovieCharacter = character;
}

MovieCharacter *Engine::FindMovieCharacter(std::string_view clipName)
{
    return characters.Find(clipName);
}

void Engine::AddWalkingCharacter(MovieCharacter &character)
{
    auto &walking = WalkingMovieCharacters;
    if (std::find(walking.begin(), walking.end(), &character) == walking.end())
        walking.push_back(&character);
}

void Engine::RemoveWalkingCharacter(MovieCharacter &character)
{
    if (character.CurItem)
        character.CurItem->ReScanBase = true;
    // Erasing a character that is not in the list changes nothing, though its item is marked for a
    // rescan all the same.
    std::erase(WalkingMovieCharacters, &character);
}
