#include "runtime/Value.h"
#include "runtime/Text.h"

Value::Value(std::shared_ptr<List> list)
{
    if (list)
        held = std::move(list);
}

Value::Value(Function function)
{
    if (function)
        held = std::make_shared<Function>(std::move(function));
}

Value::Value(Object *object)
{
    if (object)
        held = object;
}

Value::Value(Clip *clip)
{
    if (clip)
        held = clip;
}

bool Value::IsTrue() const
{
    return Flag() && *Flag();
}

Value::List *Value::Items() const
{
    auto list = std::get_if<std::shared_ptr<List>>(&held);
    return list ? list->get() : nullptr;
}

const Value::Function *Value::Callable() const
{
    auto function = std::get_if<std::shared_ptr<Function>>(&held);
    return function ? function->get() : nullptr;
}

Clip *Value::AsClip() const
{
    auto clip = std::get_if<Clip *>(&held);
    return clip ? *clip : nullptr;
}

Object *Value::AsObject() const
{
    auto object = std::get_if<Object *>(&held);
    return object ? *object : nullptr;
}

std::string Value::Joined() const
{
    if (IsNone())
        return "undefined";
    if (Flag())
        return *Flag() ? "true" : "false";
    if (Number())
        return Text::FromNumber(*Number());
    return Text() ? *Text() : "";
}
