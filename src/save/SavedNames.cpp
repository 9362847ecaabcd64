/*
 * Keeps saved numbers meaningful when objects have been added, removed or reordered since the
 * save. Write lists the names of each kind in today's order; Read matches those lists with today's
 * objects and leaves the result in found, by saved number. Find and Knew answer from found, so
 * Read has to come before them, while AreThere and SavedRoom look at the lists themselves. Voices,
 * dialogs and gestures have no list and are found by their present place.
 */
#include "save/SavedNames.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Text.h"
#include "save/Slot.h"
#include "screens/Conversation.h"
#include <algorithm>
#include <unordered_map>

namespace {
using Objects = std::vector<Object *>;

template <auto &list> Objects All()
{
    return {list.begin(), list.end()};
}
Objects AllBlocks()
{
    // Without a DialogRunner the list is empty. The pointers lead into the runner's own Blocks, so
    // they are good only as long as those stay where they are.
    Objects all;
    if (Engine::DialogRunner)
        for (Block &block : Engine::DialogRunner->Blocks)
            all.push_back(&block);
    return all;
}

template <class T, auto member> std::string Name(const Object &object)
{
    return (static_cast<const T &>(object).*member).Text();
}

Objects NoOwners(const Object &)
{
    return {};
}
Objects OwnerOfFriend(const Object &object)
{
    return {static_cast<const Friend &>(object).Item};
}
Objects OwnersOfTask(const Object &object)
{
    Friend *owner = static_cast<const Task &>(object).ParentFriend;
    // The item before the way, as the letters "IF" in the table have it.
    return {owner->Item, owner};
}
Objects OwnerOfRule(const Object &object)
{
    return {static_cast<const SortRule &>(object).Scene};
}

// Those whose names only mean something within their owners come after these.
struct Kind
{
    char Letter;
    const char *File;
    Objects (*All)();
    std::string (*Name)(const Object &);
    // One letter for each object that Owners returns, in the same order: KeyOf and KeyOfSaved pair
    // them by place.
    std::string_view OwnerKinds = "";
    Objects (*Owners)(const Object &) = NoOwners;
};
// Read goes through these from the top, and AreThere asks for the first four, so the order matters
// to both.
const Kind kinds[] = {
    {'E', "scenes_id.txt", All<Engine::Scenes>, Name<Scene, &Scene::Name>},
    {'I', "items_id.txt", All<Engine::Items>, Name<Item, &Item::ID>},
    {'F', "friends_id.txt", All<Engine::Friends>, Name<Friend, &Friend::Name>, "I", OwnerOfFriend},
    {'T', "tasks_id.txt", All<Engine::Tasks>, Name<Task, &Task::ID>, "IF", OwnersOfTask},
    {'O', "movie_characters_id.txt", All<Engine::MovieCharacters>, Name<MovieCharacter, &MovieCharacter::MovieName>},
    {'K', "blocks_id.txt", AllBlocks, Name<Block, &Block::Name>},
    {'Y', "mini_games_id.txt", All<Engine::Minigames>, Name<Minigame, &Minigame::Name>},
    {'Z', "scene_groups_id.txt", All<Engine::SceneGroups>, Name<SceneGroup, &SceneGroup::ID>},
    {'L', "sort_rules_id.txt", All<Engine::SortRules>, Name<SortRule, &SortRule::Name>, "E", OwnerOfRule},
};

const Kind &KindOf(char letter)
{
    // Only for letters that are in the table; voices, dialogs and gestures are not.
    return *std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind &kind) { return kind.Letter == letter; });
}

// Neither may stand in a name, since entries are split at them with no escaping.
constexpr std::string_view BetweenEntries = "|", BetweenParts = "#";

// "57#1203#CAMINAR": a task of way 1203 of item 57.
std::string EntryOf(const Kind &kind, const Object &object)
{
    std::string entry;
    for (const Object *owner : kind.Owners(object))
        entry += std::to_string(owner->Index) + std::string(BetweenParts);
    return entry + kind.Name(object);
}

// The same with the owners' names: what two releases have in common.
std::string KeyOf(const Kind &kind, const Object &object)
{
    std::string key;
    for (size_t i = 0; const Object *owner : kind.Owners(object))
        key += KindOf(kind.OwnerKinds[i++]).Name(*owner) + std::string(BetweenParts);
    return key + kind.Name(object);
}

// A null stands where a saved object has no match today, so that the numbers after it still hold.
std::unordered_map<char, Objects> found; // by kind and saved number, from 0

// Turns the owners' saved numbers into their names of today. "57#1203#CAMINAR" has three parts for
// the two letters "IF": item 57 and way 1203 of the save are looked up, and their names are put
// before CAMINAR. With another count of parts, or an owner that is gone, there is no key and the
// entry stays unmatched.
std::optional<std::string> KeyOfSaved(const Kind &kind, const std::string &entry)
{
    const auto parts = Text::Split(entry, BetweenParts);
    if (parts.size() != kind.OwnerKinds.size() + 1)
        return {};
    std::string key;
    for (size_t i = 0; i < kind.OwnerKinds.size(); i++) {
        const char ownerKind = kind.OwnerKinds[i];
        const Object *owner = SavedNames::Find(ownerKind, Text::ToNumber(parts[i]).value_or(0));
        if (!owner)
            return {};
        key += KindOf(ownerKind).Name(*owner) + std::string(BetweenParts);
    }
    return key + parts.back();
}

// Several may share a name: they are told apart by their order.
Objects FindAll(const Kind &kind, const std::vector<std::string> &entries)
{
    const Objects all = kind.All();
    std::unordered_map<std::string, std::vector<size_t>> places;
    for (size_t i = 0; i < all.size(); i++)
        places[KeyOf(kind, *all[i])].push_back(i);

    Objects result;
    // The search goes on from behind the last match and starts over at the first free place if
    // nothing is left there. With A, B, A today and "B|A" saved, B takes place 1, and A then takes
    // place 2 rather than 0.
    for (size_t expected = 0; const std::string &entry : entries) {
        Object *&match = result.emplace_back(nullptr);
        const auto key = KeyOfSaved(kind, entry);
        const auto named = key ? places.find(*key) : places.end();
        if (named == places.end() || named->second.empty())
            continue;
        auto &free = named->second;
        auto place = std::find_if(free.begin(), free.end(), [&](size_t each) { return each >= expected; });
        if (place == free.end())
            place = free.begin();
        match = all[*place];
        expected = *place + 1;
        // A place once taken is given to no other entry, so no object answers to two saved
        // numbers.
        free.erase(place);
    }
    return result;
}

std::vector<std::string> ReadEntries(const Kind &kind)
{
    const std::string text = Engine::LoadList(kind.File);
    // An empty text means no entries at all, and AreThere takes that for a list that is not there.
    return text.empty() ? std::vector<std::string>() : Text::Split(text, BetweenEntries);
}
}

std::vector<Engine::SavedFile> SavedNames::Write()
{
    std::vector<Engine::SavedFile> lists;
    for (const Kind &kind : kinds) {
        std::vector<std::string> entries;
        // An entry's place, counted from 1, is the number Find will look it up by, so the order
        // here must agree with the Index that EntryOf writes for owners.
        for (const Object *object : kind.All())
            entries.push_back(EntryOf(kind, *object));
        lists.push_back({Engine::InSlot(kind.File), Text::Join(entries, BetweenEntries)});
    }
    return lists;
}

void SavedNames::Read()
{
    // Owners are looked up in found while it is still being filled. Cleared first, it cannot
    // answer with objects of an earlier load.
    found.clear();
    for (const Kind &kind : kinds)
        found[kind.Letter] = FindAll(kind, ReadEntries(kind));
}

Object *SavedNames::Find(char kind, double number)
{
    const auto at = [&](const auto &list) -> Object * {
        // Saved numbers count from 1: 57 is at place 56. Zero, anything beyond the list and NaN
        // all give null.
        return number >= 1 && number <= double(list.size()) ? list[size_t(number) - 1] : nullptr;
    };
    switch (kind) { // these have no lists: they keep their order
    case Voice::SavedLetter:
        return at(Engine::Voices);
    case Dialog::SavedLetter:
        return at(Engine::Dialogs);
    case Gesture::SavedLetter:
        return at(Engine::Gestures);
    }
    const auto list = found.find(kind);
    return list != found.end() ? at(list->second) : nullptr;
}

bool SavedNames::Knew(const Object &object)
{
    // False for an object that the save did not have, and for kinds without a list, which have
    // nothing in found.
    const Objects &all = found[object.Letter];
    return std::find(all.begin(), all.end(), &object) != all.end();
}

bool SavedNames::AreThere()
{
    return std::none_of(std::begin(kinds), std::begin(kinds) + 4, [](const Kind &kind) { return ReadEntries(kind).empty(); });
}

std::string SavedNames::SavedRoom(double number)
{
    // Gives the name as it was saved, whether or not such a room exists today. With
    // "PLAZA|CASA|PLAZA", 1 gives PLAZA and 3 gives an empty text.
    const auto rooms = ReadEntries(KindOf(Scene::SavedLetter));
    if (!(number >= 1 && number <= double(rooms.size())))
        return "";
    const auto room = rooms.begin() + std::ptrdiff_t(number) - 1;
    return std::find(rooms.begin(), room, *room) == room ? *room : ""; // the second of one name is no room
}
