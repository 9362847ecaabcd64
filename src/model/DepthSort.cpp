/*
 * Brings the clips of the current room into drawing order, where a higher child index is nearer to
 * the eye. SortSceneDepths is the way in: SortPeople picks the method from the room's settings,
 * then mcCerca is raised, and LightExits reads the finished order. Results about sides and touches
 * are left in the items themselves and are overwritten for the next character, so they must be
 * used before it is handled.
 */
#include "model/Engine.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Scene.h"
#include "model/SortRule.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include <algorithm>

// Who stands in front of what: the order of the clips in the current room. Only clips that are out of order are moved.
// Rooms choose one of three ways: the characters that walk against the things that they touch; all characters merged into the
// room's first rule (Scene::SortDepths); or all characters into every rule.

namespace {
using namespace Engine;

struct Body // of a character
{
    explicit Body(Clip &block) : Block(block), Box(Geometry::Bounds(block, *curScene->Movie)) {}
    Clip &Block;
    Rect Box; // in the room
};

void Raise(const Item &item)
{
    // Adding a clip that is already in the room moves it to the top.
    curScene->Movie->AddChild(item.mc);
}

bool Touches(Item &item, const Body &body)
{
    const Rect &thing = item.Bounds;
    // A cheap test against the stored Bounds comes first. A box that lies lower than the thing is
    // not sorted out here but left to BoxesMeet.
    bool apart = body.Box.left > thing.right || body.Box.right < thing.left || body.Box.bottom < thing.top;
    item.HitGraph = !apart && item.Graph() && Geometry::BoxesMeet(*item.Graph(), body.Block);
    return *item.HitGraph;
}

// --- one character

// The character's side of a thing. Of a rule, things that it does not touch have a side too.
Word SideOf(Item &item, const Body &body, bool always)
{
    if (CharacterAlwaysForward || CharacterAlwaysBackward)
        return CharacterAlwaysForward ? "FRONT" : "BACK";
    // The side is the character's: a thing that is always forward puts the character at the BACK.
    if (item.AlwaysForward || item.AlwaysBackward)
        return item.AlwaysForward ? "BACK" : "FRONT";
    // Touches comes first even when always is set, because it also records HitGraph.
    if (!Touches(item, body) && !always)
        return "NONE";
    // With a rule the front line decides; without one, touching a front part is enough.
    return (item.HaveRule ? item.IsInFrontOf(body.Block, body.Box) : item.HitsFront(body.Block)) ? "FRONT" : "BACK";
}

void SortCharacterDepth(Clip &character)
{
    CurWalkingMovie = &character;
    const Item *self = Item::Of(&character);
    if (!self || !self->Block())
        return;
    const Body body(*self->Block());
    const auto &things = curScene->BoundsItems;
    for (Item *item : things) {
        item->SortType = "NONE";
        // Counts the character itself and hidden things as done, so that the next loop passes over
        // them.
        item->SortValidated = item->mc->Name() == character.Name() || !item->mc->Visible();
    }
    std::vector<SortRule *> rules; // of things that it touches
    for (Item *item : things) {
        if (item->SortValidated)
            continue;
        item->SortType = SideOf(*item, body, false);
        item->SortValidated = true;
        SortRule *rule = item->SortType != "NONE" && item->HaveRule ? item->SortRule : nullptr;
        if (!rule || std::find(rules.begin(), rules.end(), rule) != rules.end())
            continue;
        rules.push_back(rule);
        for (Item *other : rule->Items)
            if (rule->Strict && other->SortType == "NONE") {
                other->SortType = SideOf(*other, body, true);
                // Keeps the outer loop from asking again without always, which could set the side
                // back to NONE.
                other->SortValidated = true;
            }
    }

    Clip &room = *curScene->Movie;
    for (const Item *item : things) {
        if (item->SortType == "NONE")
            continue;
        // Looked up anew for each thing, as earlier moves shift the indices. With the character at
        // 3, a FRONT thing at 5 changes places with it, and a BACK thing at 1 is lifted to the
        // top.
        bool isBelow = room.IndexOf(item->mc) < room.IndexOf(&character);
        if (item->SortType == "FRONT" && !isBelow)
            room.SwapChildren(item->mc, &character);
        else if (item->SortType == "BACK" && isBelow)
            Raise(*item);
    }
    for (SortRule *rule : rules)
        if (rule->Enabled)
            rule->Process();
}

// --- all characters, into every rule

// Marks the things of a rule that a character touches, itself or through another one who touches it.
void MarkTouched(const SortRule &rule, const Item &character, const Body &body)
{
    for (Item *item : rule.Items) {
        const Clip *front = item->HitFrontVisibility ? item->mc->Child("mcFront") : nullptr;
        item->HitCharacterSortRuleDirect =
            rule.ProcessAllItems || Touches(*item, body) || (front && Geometry::BoxesMeet(*front, body.Block));
        item->HitCharacterSortRule = item->HitCharacterSortRuleDirect;
        item->HitCharacterSortRuleIndirect = false;
    }
    // Follows one link only: the other character must itself overlap this one.
    for (const Item *other : curScene->SortItems) {
        const Clip *block = other != &character ? other->Block() : nullptr;
        if (block && Geometry::BoxesMeet(*block, body.Block))
            for (Item *item : rule.Items)
                if (!item->HitCharacterSortRule && item->Graph() && Geometry::BoxesMeet(*item->Graph(), *block))
                    item->HitCharacterSortRule = item->HitCharacterSortRuleIndirect = true;
    }
}

// The list of the rule to which the character belongs.
size_t FindPlace(const SortRule &rule, const Body &body)
{
    // List i lies between item i - 1 and item i. Each change from behind to in front sets the
    // place, so the answers behind, front, behind, front give 3. Once in front, only things
    // touched directly can change the answer; before that, untouched ones are skipped if the
    // character touches any.
    bool touchesAny =
        std::any_of(rule.Items.begin(), rule.Items.end(), [](const Item *item) { return item->HitCharacterSortRule; });
    size_t place = rule.Items.size();
    bool isInFront = false;
    for (size_t i = 0; i < rule.Items.size(); i++) {
        Item &item = *rule.Items[i];
        if (isInFront ? !item.HitCharacterSortRuleDirect : touchesAny && !item.HitCharacterSortRule)
            continue;
        bool before = isInFront;
        isInFront = item.IsInFrontOf(body.Block, body.Box);
        if (isInFront && !before)
            place = i;
    }
    return place;
}

void RaiseAll(bool Item::*marked)
{
    // Goes backwards, so that the first item of a rule ends up above its others.
    for (const SortRule *rule : curScene->SortRules)
        for (auto item = rule->Items.rbegin(); item != rule->Items.rend(); ++item)
            if ((*item)->*marked && (*item)->mc->Visible())
                Raise(**item);
}

void SortDepthsByYBase()
{
    for (SortRule *rule : curScene->SortRules)
        rule->Reset();
    for (Item *character : curScene->SortItems) {
        if (!character->mc->Visible() || !character->Block())
            continue;
        const Body body(*character->Block());
        for (SortRule *rule : curScene->SortRules) {
            // There is one list more than there are items: 0 is in front of them all, the last
            // behind them all.
            size_t place = character->AlwaysForward ? 0 : rule->Items.size();
            if (!character->AlwaysForward && !character->AlwaysBackward) {
                MarkTouched(*rule, *character, body);
                place = FindPlace(*rule, body);
            }
            rule->SortLists[place].Characters.push_back(character);
        }
    }

    // Each raise covers what was raised before, hence the order: things always at the back, each
    // rule from its last item to its first, then things always forward.
    RaiseAll(&Item::AlwaysBackward);
    for (SortRule *rule : curScene->SortRules) {
        for (size_t i = rule->Items.size(); i > 0; i--) {
            rule->SortLists[i].Process(*curScene->Movie);
            if (const Item &item = *rule->Items[i - 1]; !item.AlwaysForward && !item.AlwaysBackward)
                Raise(item);
        }
        rule->SortLists[0].Process(*curScene->Movie);
    }
    RaiseAll(&Item::AlwaysForward);
}

// Nobody stands before it.
bool LiesOpen(const Item &item)
{
    const Clip &room = *curScene->Movie, *picture = item.Graph();
    // Only a visible character that is above the thing and overlaps its picture counts. A thing
    // without a picture is not open.
    return picture && std::none_of(curScene->SortItems.begin(), curScene->SortItems.end(), [&](const Item *character) {
               const Clip *block = character->mc->Visible() ? character->Block() : nullptr;
               return block && room.IndexOf(character->mc) > room.IndexOf(item.mc) && Geometry::BoxesMeet(*picture, *block);
           });
}

void SortPeople()
{
    const Scene &room = *curScene;
    if (room.SortByRules)
        return room.SortByDefaultRule ? curScene->SortDepths() : SortDepthsByYBase();
    // When nobody walks, the room's own character is still sorted, if there is one.
    if (WalkingMovieCharacters.empty() && room.Personaje)
        SortCharacterDepth(*room.Personaje);
    for (const MovieCharacter *character : WalkingMovieCharacters)
        SortCharacterDepth(*character->CurMovie);
}
}

void Engine::SortSceneDepths()
{
    // Exits are not lit anew either while sorting is off.
    if (VisibilityDisabled)
        return;
    MultiCharacterMode = curScene->SortByRules && curScene->nVisibleChars > 1;
    SortPeople();
    // Leaves before the eye, the dark at the edges: nobody ever stands nearer.
    Clip &room = *curScene->Movie;
    // Must come after the sorting, which puts other clips on top.
    if (Clip *near = room.Child("mcCerca"); near && room.IndexOf(near) != room.ChildCount() - 1)
        room.AddChild(near);
    LightExits();
}

void Engine::LightExits()
{
    for (const Item *item : curScene->Items)
        if (item->mc && item->mc->Name().starts_with("mcFlecha"))
            item->mc->SetPaintedLast(LiesOpen(*item));
}
