/*
 * Reads the conditions under which parts of a drawing show, and applies them to the clips of their
 * owners. Items and characters enter themselves in lists when they get their first condition, and
 * the refresh functions walk these lists, for all rooms or for the current one. Each owner then
 * picks the clips in which it can be seen, and ClipCondition sets the part in them alike. An item
 * without conditions of its own passes the refresh on to its character.
 */
#include "model/Parts.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include <algorithm>

ClipCondition::ClipCondition(std::string_view partPath, std::string_view condition) : PartPath(partPath)
{
    // "HAVE@KEY;DYNVAR@door=open" gives two clauses: HAVE with the name KEY, and DYNVAR with the
    // name DOOR and the value OPEN. Names and values are put in capitals, but the type is taken as
    // written.
    for (const std::string &text : Text::Split(condition, ";")) {
        auto parts = Text::Split(text, "@");
        if (parts.size() == 1) // a flag alone
            parts.insert(parts.begin(), "HAVE");
        auto sides = Text::Split(Text::Upper(parts[1]), "=");
        // Without a name before the "=", the whole text becomes the name and the value stays
        // empty.
        if (sides.size() > 1 && !sides[0].empty())
            Clauses.push_back({parts[0], sides[0], sides[1]});
        else
            Clauses.push_back({parts[0], Text::Upper(parts[1]), {}});
    }
}

bool ClipCondition::CheckConditions(const Clip *clip) const
{
    // With no clauses at all the condition holds, and the part is shown.
    return std::all_of(Clauses.begin(), Clauses.end(), [&](const Clause &clause) {
        if (clause.Type == "HAVE")
            return Engine::HasAction(clause.Name);
        if (clause.Type == "DONTHAVE")
            return !Engine::HasAction(clause.Name);
        // Without a clip this fails, so an item's part with such a clause stays hidden. A mirrored
        // clip, with a scale of -1, fails POSITIVE and passes NEGATIVE.
        if (clause.Type == "ORIENTATION")
            return clip && !(clause.Name == "POSITIVE" && clip->ScaleX() < 0) &&
                   !(clause.Name == "NEGATIVE" && clip->ScaleX() > 0);
        if (clause.Type == "DYNVAR") {
            auto value = Engine::GetVar(clause.Name);
            // A variable that has no value fails the clause, whatever it is compared with.
            return value && Engine::CompareValues(*value, "=", clause.Value.Text());
        }
        return true;
    });
}

void ClipCondition::Apply(const Clip *oriented, std::initializer_list<Clip *> owners) const
{
    // Worked out once from the oriented clip, so that every copy of the owner shows the same, even
    // one that faces the other way.
    bool shown = CheckConditions(oriented);
    for (Clip *owner : owners)
        if (Clip *part = owner ? Names::eval(owner, PartPath).AsClip() : nullptr; part && part->Visible() != shown)
            part->SetVisible(shown);
}

// --- declaring and refreshing them

static void AddOnce(auto &list, auto *owner)
{
    if (std::find(list.begin(), list.end(), owner) == list.end())
        list.push_back(owner);
}

void Item::AddConditionalPart(std::string_view partPath, std::string_view condition)
{
    // Without a clip the condition is dropped, and the item enters neither list.
    if (!mc)
        return;
    // The first list serves the refresh over all rooms, the second the one that looks at a single
    // room.
    AddOnce(Engine::PartItems, this);
    AddOnce(Scene->PartItems, this);
    PartConditions.emplace_back(partPath, condition);
}

void MovieCharacter::AddConditionalPart(std::string_view partPath, std::string_view condition)
{
    AddOnce(Engine::PartCharacters, this);
    PartConditions.emplace_back(partPath, condition);
}

// The same character in the room that is being left can still be seen.
static Clip *LeftBehind(const Clip &character)
{
    return Engine::PrevScene ? Engine::PrevScene->Movie->Child(character.Name()) : nullptr;
}

void Item::UpdateConditionalParts()
{
    if (PartConditions.empty()) {
        if (MovieCharacter)
            MovieCharacter->UpdateConditionalParts();
        return;
    }
    // A clip hidden in the room is passed as null and left untouched, while the copy elsewhere is
    // still brought up to date.
    Clip *inRoom = mc->Visible() ? mc : nullptr, *elsewhere = IsCharacter ? LeftBehind(*mc) : Inventario::CopyOf(*this);
    for (const ClipCondition &condition : PartConditions)
        condition.Apply(nullptr, {inRoom, elsewhere});
}

void MovieCharacter::UpdateConditionalParts()
{
    if (!CurMovie || PartConditions.empty())
        return;
    Clip *previous = LeftBehind(*CurMovie);
    // The copy in the room being left follows the orientation of the current clip, not its own.
    for (const ClipCondition &condition : PartConditions)
        condition.Apply(CurMovie, {CurMovie, previous});
}

void Scene::RefreshConditionalParts()
{
    for (Item *item : PartItems)
        item->UpdateConditionalParts();
}

static bool Plays(const Clip &clip)
{
    return clip.Get("IsPlaying").IsTrue();
}

void Engine::RefreshConditionalParts(bool force)
{
    for (Item *item : PartItems) {
        const Clip *graph = item->Graph();
        // The first such item ends the whole refresh: later items and all characters are left as
        // they were.
        if (!graph)
            return StopEngine(item->Where() + ": an item with conditional parts has no mcGraph");
        // Unforced, an item is skipped while neither its clip nor its mcGraph plays.
        if (force || Plays(*item->mc) || Plays(*graph))
            item->UpdateConditionalParts();
    }
    for (MovieCharacter *character : PartCharacters)
        if (character->CurMovie && character->CurMovie->Visible() && (force || Plays(*character->CurMovie)))
            character->UpdateConditionalParts();
}

void Engine::RefreshSceneCharacters()
{
    for (MovieCharacter *character : PartCharacters)
        if (character->CurItem && character->CurItem->Scene == curScene && character->CurMovie->Visible())
            character->UpdateConditionalParts();
}

void Engine::RefreshSceneConditionalParts()
{
    for (const Item *item : curScene->Characters)
        item->MovieCharacter->UpdateConditionalParts();
    curScene->RefreshConditionalParts();
}

void Engine::RefreshAfterStoryChange()
{
    // Flags and variables may change before there is a current room; then there is nothing to
    // refresh.
    if (!curScene)
        return;
    curScene->RefreshConditionalParts();
    RefreshSceneCharacters();
}
