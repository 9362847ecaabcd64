/*
 * Keeps the item families, the save hooks and the minigames, and finds them by name. Minigames are
 * driven by calling functions by name on their controller clips, and State decides which of them a
 * call reaches: running ones are processed or paused, paused ones restarted.
 */
#include "model/Records.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Registries.h"
#include "model/Registry.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include <algorithm>

void TaskMenuOption::AddMessage(std::string_view text)
{
    Messages.emplace_back(text);
    // Languages count from 1 here: with an index of 2 the second message added becomes the label,
    // so messages must be added in the order of the languages.
    if (int(Messages.size()) == Engine::curLanguageIndex)
        Label = text;
}

namespace {
template <class T> T *Find(std::deque<T> &list, std::string_view name)
{
    auto found = std::find_if(list.begin(), list.end(), [&](const T &entry) { return entry.Name == name; });
    return found != list.end() ? &*found : nullptr;
}

// A deque, because adding at its end leaves the earlier entries in place, and pointers to them are
// handed out.
std::deque<ItemFamily> families;
}

bool ItemFamily::IsComplete() const
{
    auto isCollected = [](const Item *item) { return std::find(Collected.begin(), Collected.end(), item) != Collected.end(); };
    // A family without items counts as complete.
    return std::all_of(Items.begin(), Items.end(), isCollected);
}

ItemFamily *Engine::AddItemFamily(Word name)
{
    return &families.emplace_back(ItemFamily{.Name = name, .Items = {}});
}

ItemFamily *Engine::FindItemFamily(std::string_view name)
{
    return Find(families, name);
}

SaveHook *Engine::RegisterSaveHook(Word name)
{
    // A name can be taken only once. The second attempt stops the engine, hides the whole stage
    // and returns null.
    if (Find(SaveHooks, name)) {
        StopEngine("two puzzles keep their state under the name " + name.Text());
        Stage::Root().SetAlpha(0);
        return nullptr;
    }
    return &SaveHooks.emplace_back(SaveHook{.Name = name, .Save = {}, .Load = {}});
}

// --- minigames

Minigame *Engine::AddMinigame(Word name, Clip &controller)
{
    Minigame &game = Register(Minigames);
    game.Name = name;
    game.Movie = &controller;
    return &game;
}

Minigame *Engine::FindMinigame(std::string_view name)
{
    auto found = std::find_if(Minigames.begin(), Minigames.end(), [&](const Minigame *game) { return game->Name == name; });
    return found != Minigames.end() ? *found : nullptr;
}

void Engine::PauseMinigames()
{
    for (Minigame *game : Minigames)
        if (game->State == Minigame::StateRunning) {
            Names::Call(*game->Movie, "Pause");
            // Set after the call, so the game ends up paused whatever its Pause did to the state.
            game->State = Minigame::StatePaused;
        }
}

void Engine::ProcessMinigames()
{
    for (const Minigame *game : Minigames)
        if (game->State == Minigame::StateRunning)
            Names::Call(*game->Movie, "Process");
}

void Engine::RestartMinigames()
{
    // The state is not changed here; a game whose Restart leaves it alone stays paused.
    for (const Minigame *game : Minigames)
        if (game->State == Minigame::StatePaused)
            Names::Call(*game->Movie, "Restart"); // which sets it running again
}

void Engine::ResetMinigames()
{
    // Every game is reset, whatever state it is in.
    for (Minigame *game : Minigames) {
        Names::Call(*game->Movie, "Reset");
        game->State = Minigame::StateReset;
    }
}
