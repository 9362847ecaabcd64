#pragma once
#include "model/Texts.h"
#include "model/Word.h"
#include "runtime/Value.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

class Clip;
struct Friend;
struct Item;

// One branch of a CONDITIONAL task.
struct TaskCondition
{
    Word Condition; // clauses joined by ";", or "ELSE"
    Word TaskName;  // of the same friend
    Word ItemName, CharacterName;
    std::optional<Word> MovieName, MoviePath1, MoviePath2;
    double DeltaX = 20, DeltaY = 20; // pixels that count as the same place
    bool UseMousePoint = false;      // where the pointer is now, not where the flow was started
};

// Somebody who hears a line.
struct Listener
{
    Word Item;
    Word Face; // none: as before
    bool Nods = false;
};

// One entry of the menu of a carried thing.
struct TaskMenuOption
{
    TaskMenuOption(std::string_view label, Word taskName) : Label(label), TaskName(taskName), Messages{Label} {}

    std::string Label; // in the player's language
    Word TaskName;     // of the same friend, or "DRAG_ACTION"
    Texts Messages;

    void AddMessage(std::string_view text);
};

// Using one item on another.
struct DragCombination
{
    Item *TargetItem;
    Item *DragItem;
    Friend *Way; // of the target: what happens
};

// Items that belong together.
struct ItemFamily
{
    Word Name;
    std::vector<Item *> Items;
    static inline std::vector<Item *> Collected; // those that she has had, of all families
    bool IsComplete() const;
};

// How a puzzle clip keeps its state in saved games.
struct SaveHook
{
    Word Name;
    std::function<std::string()> Save;
    std::function<void(const std::string &)> Load;
};

// A clip that is called every frame while its game runs. The present rooms have none.
struct Minigame : Object
{
    static constexpr char SavedLetter = 'Y';
    Minigame() : Object(SavedLetter) {}

    enum States
    {
        StateReset = 101,
        StateRunning = 102,
        StatePaused = 103,
        StateEnded = 104
    };
    Word Name;
    Clip *Movie = nullptr;
    int State = StateReset;
};
