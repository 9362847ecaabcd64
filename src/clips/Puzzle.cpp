#include "clips/Puzzle.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"

void Puzzle::AddFunctions(const Clip &room, std::initializer_list<std::pair<std::string_view, std::function<void()>>> functions)
{
    for (const auto &function : functions)
        Names::AddFunction(room.ClassName(), function.first, [act = function.second](Clip &, const Value::List &) {
            act();
            return Value();
        });
}
