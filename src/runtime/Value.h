#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Clip;

// What every game object that a value can hold begins with.
struct Object
{
    const char Letter; // its kind, in saved games
    int Index = 0;     // its number in its registry, from 1

protected:
    explicit Object(char letter) : Letter(letter) {}
    ~Object() = default;
};

// Anything that code can hang on a clip or write into a saved game. Unset, false, 0 and "" are four different values.
class Value
{
public:
    using List = std::vector<Value>; // shared, not copied: refilled in place, it shows the new contents to every holder
    using Function = std::function<Value(const List &arguments)>;

    Value() = default;
    template <std::same_as<bool> T> Value(T flag) : held(flag) {}
    Value(int number) : held(double(number)) {}
    Value(double number) : held(number) {}
    Value(const char *text) : held(std::string(text)) {}
    Value(std::string_view text) : held(std::string(text)) {}
    Value(std::string text) : held(std::move(text)) {}
    Value(std::shared_ptr<List> list);
    Value(Function function);
    Value(Object *object); // no object is no value
    Value(Clip *clip);     // no clip is no value

    bool IsNone() const { return held.index() == 0; }
    bool IsTrue() const; // holds the Boolean true
    template <class T> bool Holds() const { return std::holds_alternative<T>(held); }

    // What it holds, or null when it holds another kind.
    const std::string *Text() const { return std::get_if<std::string>(&held); }
    const double *Number() const { return std::get_if<double>(&held); }
    const bool *Flag() const { return std::get_if<bool>(&held); }
    List *Items() const;
    const Function *Callable() const;
    Clip *AsClip() const;
    Object *AsObject() const;
    // The object if it is of that class: each class gives its letter as SavedLetter.
    template <class T> T *As() const
    {
        Object *object = AsObject();
        return object && object->Letter == T::SavedLetter ? static_cast<T *>(object) : nullptr;
    }

    // The value joined into a text: "undefined" for none, "true" and "false", the shortest form of a number; "" for things.
    std::string Joined() const;

    bool operator==(const Value &other) const = default; // same kind and same contents; lists and functions by identity

private:
    std::variant<std::monostate, bool, double, std::string, std::shared_ptr<List>, std::shared_ptr<Function>, Object *, Clip *>
        held;
};
