#pragma once
#include "model/Word.h"
#include "runtime/Text.h"
#include "runtime/Value.h"
#include "save/Codec.h"
#include "save/Files.h"
#include <algorithm>
#include <concepts>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Block;
struct BlockAdmin;
struct Dialog;
struct Friend;
struct Gesture;
struct Item;
struct Minigame;
struct MovieCharacter;
struct Scene;
struct SceneGroup;
struct SortRule;
struct Task;
struct Voice;

// What saved games hold of each class: its fields by name, in the order in which they are written.
namespace SaveSerializer {
// --- a member as a value, and back. What is unset, false, 0 or "" stays so.
template <class M> Value ToValue(const M &held)
{
    if constexpr (std::integral<M> && !std::same_as<M, bool>)
        return double(held);
    else
        return Value(held);
}
template <class M> Value ToValue(const std::optional<M> &held)
{
    return held ? ToValue(*held) : Value();
}
template <class M> Value ToValue(const std::vector<M> &held)
{
    return std::make_shared<Value::List>(held.begin(), held.end());
}

// None when the member cannot hold that kind of value.
template <class M> std::optional<M> FromValue(const Value &value)
{
    if constexpr (std::same_as<M, Value>)
        return value;
    else if constexpr (std::same_as<M, Clip *>)
        return value.AsClip();
    else if constexpr (std::is_pointer_v<M>)
        return value.As<std::remove_pointer_t<M>>();
    else if constexpr (std::same_as<M, bool>)
        return value.Flag() ? std::optional(*value.Flag()) : std::nullopt;
    else if constexpr (std::same_as<M, double>)
        return value.Number() ? std::optional(*value.Number()) : std::nullopt;
    else if constexpr (std::integral<M>) {
        constexpr double lowest = double(std::numeric_limits<M>::min());
        const double *number = value.Number();
        return number && *number >= lowest && *number < -lowest ? std::optional(M(*number)) : std::nullopt;
    } else if (value.IsNone())
        return M();
    else
        return value.Text() ? std::optional<M>(*value.Text()) : std::nullopt;
}

// A member keeps what it has when it cannot hold the value.
template <class M> void Assign(M &place, const Value &value)
{
    if (auto read = FromValue<M>(value))
        place = *read;
}
template <class M> void Assign(std::optional<M> &place, const Value &value)
{
    if (value.IsNone())
        place.reset();
    else if (auto read = FromValue<M>(value))
        place = read;
}
template <class M> void Assign(std::vector<M> &place, const Value &value)
{
    if (!value.Items())
        return;
    place.clear();
    for (const Value &each : *value.Items()) {
        M read = FromValue<M>(each).value_or(M());
        if constexpr (std::is_pointer_v<M>)
            if (!read) // it is no longer in the game
                continue;
        place.push_back(read);
    }
}

// One member of every entry of a list.
template <class Entry, class M> Value EachOf(const std::vector<Entry> &entries, M Entry::*member)
{
    auto list = std::make_shared<Value::List>();
    for (const Entry &entry : entries)
        list->push_back(ToValue(entry.*member));
    return list;
}
template <class Entry, class M> void AssignEach(std::vector<Entry> &entries, M Entry::*member, const Value &value)
{
    const Value::List *list = value.Items();
    for (size_t i = 0; list && i < std::min(entries.size(), list->size()); i++)
        Assign(entries[i].*member, (*list)[i]);
}

template <class T> struct Field
{
    using Getter = std::function<Value(T &)>;
    using Setter = std::function<void(T &, const Value &)>;

    std::string_view Name;
    Getter Get;
    Setter Set;
    mutable int SavedAt = -1; // which line of a record of the loaded game it is; -1: its release had no such field

    template <class M, class Owner>
    Field(std::string_view name, M Owner::*member)
        : Name(name), Get([=](T &object) { return ToValue(object.*member); }),
          Set([=](T &object, const Value &value) { Assign(object.*member, value); })
    {
    }
    template <class M>
    Field(std::string_view name, M *variable)
        : Name(name), Get([=](T &) { return ToValue(*variable); }),
          Set([=](T &, const Value &value) { Assign(*variable, value); })
    {
    }
    // Without a setter, what is read is dropped.
    Field(
        std::string_view name, Getter get, Setter set = [](T &, const Value &) {})
        : Name(name), Get(std::move(get)), Set(std::move(set))
    {
    }
};
template <class T> using Fields = std::vector<Field<T>>;

// A field that no longer means anything.
inline auto Always(Value value)
{
    return [=](auto &) { return value; };
}

// A list that is saved from position 1 on, behind an empty one.
template <class T> Field<T> FromOne(Field<T> field)
{
    auto get = [get = field.Get](T &object) {
        Value list = get(object);
        if (!list.Items()->empty())
            list.Items()->insert(list.Items()->begin(), Value());
        return list;
    };
    auto set = [set = field.Set](T &object, const Value &value) {
        const Value::List *saved = value.Items();
        if (saved)
            set(object, std::make_shared<Value::List>(saved->begin() + !saved->empty(), saved->end()));
    };
    return {field.Name, get, set};
}

// --- the classes. Of Engine and Inventario there is one each, and no object.
struct NoObject
{
};
extern const Fields<NoObject> EngineFields, InventarioFields;
extern const Fields<Item> ItemFields;
extern const Fields<Friend> FriendFields;
extern const Fields<Task> TaskFields;
extern const Fields<Scene> SceneFields;
extern const Fields<SortRule> SortRuleFields;
extern const Fields<MovieCharacter> MovieCharacterFields;
extern const Fields<SceneGroup> SceneGroupFields;
extern const Fields<Minigame> MinigameFields;
extern const Fields<Voice> VoiceFields;
extern const Fields<Dialog> DialogFields;
extern const Fields<Gesture> GestureFields;
extern const Fields<BlockAdmin> BlockAdminFields;
extern const Fields<Block> BlockFields;

// --- a record: the fields of one object, each on a line of its own
constexpr std::string_view LineEnd = "\r\n";

template <class T> std::string SaveRecord(const Fields<T> &fields, T &object)
{
    std::string record;
    for (const Field<T> &field : fields)
        (record += EncodeValue(field.Get(object))) += LineEnd;
    return record;
}

// A field that the record lacks keeps what it has.
template <class T> void LoadRecord(const Fields<T> &fields, std::string_view record, T &object)
{
    const auto lines = Text::Split(record, LineEnd);
    for (const Field<T> &field : fields)
        if (field.SavedAt >= 0 && field.SavedAt + 1 < int(lines.size()))
            field.Set(object, DecodeValue(lines[field.SavedAt]));
}

// The names of all fields stand beside each saved game: another release finds its own by them.
Engine::SavedFile WriteFieldOrder();
bool ReadFieldOrder(); // false: a load cannot do without it
}
