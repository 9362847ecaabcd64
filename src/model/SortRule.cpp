/*
 * Orders the clips of a room in depth. A rule swaps its own items pairwise until earlier ones lie
 * on top, and each of its lists raises the characters gathered in it by their height on the
 * screen.
 */
#include "model/SortRule.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include <algorithm>

SortRule::SortRule(Word name, ::Scene &scene) : Object(SavedLetter), Name(name), Scene(&scene), SortLists(1) {}

void SortRule::AddItem(std::string_view id)
{
    Item *item = Scene->FindItem(id);
    if (!item || !item->mc)
        return;
    if (item->HasFrontCompuesto)
        HasFrontCompuesto = Scene->HasComplexFronts = true;
    if (item->FrontAlias)
        item->FrontAliasItem = Scene->FindItem(*item->FrontAlias);
    Items.push_back(item);
    // Keeps SortLists one longer than Items, as the constructor began with a single list.
    SortLists.emplace_back();
    // An item points to one rule only, so the last claim wins; a disabled rule leaves the item's
    // present rule alone.
    if (Enabled)
        Claim(*item);
}

void SortRule::Claim(Item &item)
{
    item.HaveRule = true;
    item.RuleName = Name;
    item.SortRule = this;
}

void SortRule::ClaimItems()
{
    for (Item *item : Items)
        Claim(*item);
}

void SortRule::ClearSortLists()
{
    for (SortList &list : SortLists)
        list.Characters.clear();
}

void SortRule::Reset()
{
    ClearSortLists();
    Activated = false;
}

// Things of the rule change places among themselves; everything else stays where it is.
void SortRule::Process()
{
    if (Engine::VisibilityDisabled)
        return;
    bool bySide = Strict || Engine::MultiCharacterMode;
    Clip &room = *Scene->Movie;
    // With the first item at child index 3 and the second at 7, the two trade places: the first
    // now has 7 and is drawn on top.
    for (size_t i = 0; i < Items.size(); i++)
        for (size_t j = i + 1; j < Items.size(); j++) {
            Item &front = *Items[i], &back = *Items[j];
            if (front.mc->Visible() && back.mc->Visible() && (!bySide || front.SortType == back.SortType) &&
                room.IndexOf(front.mc) < room.IndexOf(back.mc))
                room.SwapChildren(front.mc, back.mc);
        }
}

void SortRule::SortList::Process(Clip &room)
{
    // A character at Y 300 is raised after one at Y 200 and so covers it; equal Y keeps the list's
    // order.
    std::stable_sort(Characters.begin(), Characters.end(),
                     [](const Item *one, const Item *other) { return one->mc->Y() < other->mc->Y(); });
    for (const Item *character : Characters)
        if (!character->AlwaysBackward)
            room.AddChild(character->mc);
    // A second pass, so that these end above all characters raised before, whatever their Y.
    for (const Item *character : Characters)
        if (character->AlwaysForward)
            room.AddChild(character->mc);
}
