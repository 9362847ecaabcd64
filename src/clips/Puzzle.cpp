#include "clips/Puzzle.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/System.h"
#include <algorithm>

void Puzzle::AddFunctions(const Clip &room, std::initializer_list<std::pair<std::string_view, std::function<void()>>> functions)
{
    for (const auto &function : functions)
        Names::AddFunction(room.ClassName(), function.first, [act = function.second](Clip &, const Value::List &) {
            act();
            return Value();
        });
}

void Puzzle::DrawSolution(size_t &solution, const std::vector<std::string> &records, const char *hookName, const char *clue)
{
    auto tell = [&solution, clue] { Engine::SetVar(clue, std::to_string(solution + 1)); };
    if (SaveHook *hook = Engine::RegisterSaveHook(hookName)) {
        hook->Save = [=, &solution] { return records[solution]; };
        // A text that is missing or damaged leaves the solution as it is. The clue has been loaded too: it may tell of another
        // one.
        hook->Load = [=, &solution](const std::string &text) {
            auto found = std::find(records.begin(), records.end(), text);
            if (found != records.end())
                solution = size_t(found - records.begin());
            tell();
        };
    }
    solution = size_t(System::Random() * double(records.size()));
    tell();
}
