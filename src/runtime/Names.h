#pragma once
#include "runtime/Value.h"
#include <string_view>

// Things that texts of the game name.
namespace Names {
// A function that every clip of a class has.
void AddFunction(std::string_view className, std::string_view name, std::function<Value(Clip &, const Value::List &)> function);

// A placed child, else a set value, else a function of its class, by exact name. None for a missing or empty name.
Value Find(Clip &clip, std::string_view name);
Value Call(Clip &clip, std::string_view function, const Value::List &arguments = {}); // if the clip has it

// The value at the end of a path such as "Main.Root.mcCuartoPapelero.HandleClick"; none when any step is missing.
// What is no text comes back unchanged.
Value eval(Clip *scope, const Value &path);
}
