#pragma once
#include "model/Word.h"
#include "runtime/Value.h"
#include <vector>

struct Item;
struct Scene;

// The depth order of some things of a room, frontmost first, and the characters that stand between them.
struct SortRule : Object
{
    static constexpr char SavedLetter = 'L';
    SortRule(Word name, ::Scene &scene);

    // Characters that stand between two items of the rule.
    struct SortList
    {
        std::vector<Item *> Characters;
        void Process(Clip &room); // raises them, nearest on top
    };

    Word Name;
    ::Scene *Scene;
    std::vector<Item *> Items;
    std::vector<SortList> SortLists; // one more than items: k lies in front of item k, the last one behind all
    bool Enabled = true;             // items added meanwhile follow it
    bool Activated = false;
    bool LookAheadOverlaps = false; // a character may be held back by a later item that it overlaps
    bool HasFrontCompuesto = false; // an item has several front parts
    bool Strict = true;             // orders only things on the same side of the character
    bool ProcessAllItems = false;

    void AddItem(std::string_view id); // one that the room does not have is left out
    void ClearSortLists();
    void Reset();
    void ClaimItems();
    void Process();

private:
    void Claim(Item &item);
};
