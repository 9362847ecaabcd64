/*
 * Turns the arguments of room scripts into values and compares such values. ResolveTaskArgument
 * tries the forms in a fixed order: brackets, a leading "*", a path from the root, then a plain
 * word. Variables come from GetVar with the task passed along, and texts that start with RootPath
 * are looked up from the stage root.
 */
#include "model/Resolver.h"
#include "model/FatalStop.h"
#include "model/Flags.h"
#include "model/Main.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <compare>

static constexpr std::string_view RootPath = "Main.Root.";

// A path that leads nowhere stops the engine for developers; otherwise the caller gets a none
// value and decides.
static Value AtRootPath(std::string_view path)
{
    Value found = Names::eval(&Stage::Root(), path);
    if (found.IsNone() && Main::IsForDevelopers())
        Engine::StopEngine("there is nothing at " + std::string(path));
    return found;
}

static Value ValueOf(std::string_view variable, Task *task)
{
    auto value = Engine::GetVar(variable, task);
    if (!value)
        return {};
    return value->starts_with(RootPath) ? AtRootPath(*value) : Value(*value);
}

// From the inside out: a variable's value can be part of another one's name.
static std::string ReplaceVariables(std::string_view text, Task *task)
{
    std::string result;
    for (char character : text) {
        // Each ">" closes the nearest "<" still open in result. With N = 2 and SLOT2 = 7,
        // "mcArchivo<SLOT<N>>" first becomes "mcArchivo<SLOT2" and then "mcArchivo7". A ">" with
        // no "<" before it stays as an ordinary character.
        size_t open = character == '>' ? result.rfind('<') : result.npos;
        if (open == result.npos) {
            result += character;
            continue;
        }
        std::string name = result.substr(open + 1);
        auto value = Engine::GetVar(name, task);
        if (!value && Main::IsForDevelopers())
            Engine::StopEngine("there is no variable " + name + " for " + std::string(text));
        result.replace(open, result.npos, value.value_or(""));
    }
    return result;
}

Value Engine::ResolveTaskArgument(const Value &argument, Task *task, bool keepPlainText)
{
    const std::string *given = argument.Text();
    if (!given || given->empty())
        return argument;
    std::string_view text = *given;

    bool opens = text.find('<') != text.npos, closes = text.find('>') != text.npos;
    if (opens && closes) {
        // Only a single pair around the whole text counts here, and an unknown variable gives
        // none. "<A><B>" has its last "<" at 3, so it goes to ReplaceVariables, where an unknown
        // variable becomes an empty text.
        if (text.front() == '<' && text.back() == '>' && text.rfind('<') == 0)
            return ValueOf(text.substr(1, text.size() - 2), task);
        std::string replaced = ReplaceVariables(text, task);
        return replaced.starts_with(RootPath) ? AtRootPath(replaced) : Value(replaced);
    }
    if (opens || closes)
        return argument;
    if (text.size() > 1 && text.front() == '*')
        return ValueOf(text.substr(1), task);
    if (text.starts_with(RootPath)) {
        Value found = AtRootPath(text);
        return found.IsNone() ? argument : found;
    }
    if (keepPlainText)
        return argument;
    // Unlike the marked forms, a value found this way is returned as plain text even if it starts
    // with RootPath.
    auto value = GetVar(text, task);
    return value ? Value(*value) : argument;
}

bool Engine::CompareValues(const Value &left, std::string_view comparison, const Value &right)
{
    auto numberIn = [](const Value &value) { return value.Number() ? *value.Number() : Text::ToNumber(value.Joined()); };
    auto one = numberIn(left), other = numberIn(right);
    // Stays unordered when just one side is a number; then every test below is false except "!=".
    // "10" against "9" is compared as numbers, so it is greater, though as text it would be
    // smaller.
    std::partial_ordering order = std::partial_ordering::unordered;
    if (one && other)
        order = *one <=> *other;
    else if (!one && !other)
        order = left.Joined().compare(right.Joined()) <=> 0;

    if (comparison == "=" || comparison == "==")
        return order == 0;
    if (comparison == "!=")
        return order != 0;
    return (comparison.starts_with('>') && order > 0) || (comparison.starts_with('<') && order < 0) ||
           (comparison.ends_with('=') && order == 0);
}
