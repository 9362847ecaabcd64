#include "model/Engine.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include <algorithm>

void Scene::CollectSortItems()
{
    for (Item *item : Items) {
        if (!item->IsCharacter && !item->SortAsCharacter)
            continue;
        SortItems.push_back(item);
        if (!item->Block())
            item->mc->Set("mcBlock", item->Graph());
    }
}

SortRule *Scene::AddSortRule(Word name)
{
    SortRule *rule = Engine::NewSortRule(*this, name);
    SortRules.push_back(rule);
    if (!DefaultSortRule)
        DefaultSortRule = rule;
    return rule;
}

SortRule *Scene::GetSortRule(Word name) const
{
    auto found = std::find_if(SortRules.begin(), SortRules.end(), [&](const SortRule *rule) { return rule->Name == name; });
    return found != SortRules.end() ? *found : nullptr;
}

namespace {
bool StandsNearer(const Item *one, const Item *other)
{
    auto group = [](const Item &item) { return item.AlwaysForward ? 0 : item.AlwaysBackward ? 2 : 1; };
    int first = group(*one), second = group(*other);
    return first != second ? first < second : one->mc->Y() > other->mc->Y();
}

// Puts clips of a room one below the other, from the top on.
struct Stack
{
    Clip &room;
    int top = room.ChildCount() - 1;

    void Add(const Item &item) { room.MoveChild(item.mc, top--); }
};

// The last of the rule's items behind the given one that the character overlaps and stands behind; else that one.
size_t LookAhead(const SortRule &rule, size_t from, Clip &block, const Rect &bounds)
{
    for (size_t i = rule.Items.size() - 1; i > from; i--) {
        Item &item = *rule.Items[i];
        if (item.mc->Visible() && !item.AlwaysBackward && item.Graph() && Geometry::BoxesMeet(*item.Graph(), block) &&
            !item.IsInFrontOf(block, bounds, true))
            return i;
    }
    return from;
}
}

// Merges the characters, nearest first, into the order of the room's first rule. The first one that is not in front of a thing
// keeps all behind it from being tried against that thing.
void Scene::SortDepths()
{
    std::stable_sort(SortItems.begin(), SortItems.end(), StandsNearer);
    VisibleSortItems.clear();
    for (Item *item : SortItems)
        if (item->mc->Visible()) {
            item->UpdateBounds();
            VisibleSortItems.push_back(item);
        }

    Stack stack{*Movie};
    auto next = VisibleSortItems.begin(), end = VisibleSortItems.end();
    static const std::vector<Item *> none;
    const std::vector<Item *> &things = DefaultSortRule ? DefaultSortRule->Items : none;
    for (size_t i = 0; i < things.size(); i++) {
        if (!things[i]->mc->Visible())
            continue;
        auto isInFront = [&](const Item &character) {
            if (things[i]->AlwaysForward || things[i]->AlwaysBackward)
                return !things[i]->AlwaysForward;
            if (character.AlwaysForward || character.AlwaysBackward)
                return character.AlwaysForward;
            Clip *block = character.Block();
            if (!block || !things[i]->IsInFrontOf(*block, character.Bounds))
                return false;
            size_t behind = DefaultSortRule->LookAheadOverlaps ? LookAhead(*DefaultSortRule, i, *block, character.Bounds) : i;
            if (behind == i)
                return true;
            while (i < behind)
                stack.Add(*things[i++]);
            return false;
        };
        while (next != end && isInFront(**next))
            stack.Add(**next++);
        stack.Add(*things[i]);
    }
    while (next != end)
        stack.Add(**next++);
}
