#include "runtime/Names.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include <span>
#include <unordered_map>

using ClipFunction = std::function<Value(Clip &, const Value::List &)>;
static std::unordered_map<std::string, ClipFunction> functions; // by "class.name"

void Names::AddFunction(std::string_view className, std::string_view name, ClipFunction function)
{
    functions[Text::Join({std::string(className), std::string(name)}, ".")] = std::move(function);
}

Value Names::Find(Clip &clip, std::string_view name)
{
    if (name.empty())
        return {};
    if (Clip *child = clip.Child(name))
        return child;
    if (const Value &value = clip.Get(name); !value.IsNone())
        return value;
    const auto found = functions.find(Text::Join({clip.ClassName(), std::string(name)}, "."));
    if (found == functions.end())
        return {};
    return Value::Function(
        [&clip, &function = found->second](const Value::List &arguments) { return function(clip, arguments); });
}

Value Names::Call(Clip &clip, std::string_view name, const Value::List &arguments)
{
    const Value function = Find(clip, name);
    return function.Callable() ? (*function.Callable())(arguments) : Value();
}

Value Names::eval(Clip *scope, const Value &path)
{
    if (!path.Text())
        return path;
    auto names = Text::Split(*path.Text(), "/");
    if (names.size() == 1)
        names = Text::Split(*path.Text(), ".");

    std::span<const std::string> steps = names;
    Value reached = &Stage::Root();
    if (steps[0] == "_root")
        steps = steps.subspan(1);
    else if (steps.size() > 1 && steps[0] == "Main" && steps[1] == "Root")
        steps = steps.subspan(2);
    else if (scope && !Find(*scope, steps[0]).IsNone())
        reached = scope;

    for (const std::string &step : steps) {
        Clip *clip = reached.AsClip();
        reached = clip ? Find(*clip, step) : Value();
    }
    return reached;
}
