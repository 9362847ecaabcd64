#include "clips/TreeBox.h"
#include "clips/Puzzle.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include <algorithm>
#include <array>

namespace {
// "1" is a turn to the left, "2" one to the right. Each begins on the left and goes on in six runs of one to three turns.
constexpr std::array<std::string_view, 4> solutions = {"121122111222", "111222112212", "121112221122", "111222121122"};

std::string solution, entered;

void TellHands()
{
    int hand = 0;
    for (size_t from = 0, to; from < solution.size(); from = to) {
        to = std::min(solution.find_first_not_of(solution[from], from), solution.size());
        Engine::SetVar("MANO_ARBOL_" + std::to_string(++hand), "Mano" + std::to_string(to - from));
    }
}

void Turn()
{
    entered += Engine::GetVar("LADO").value_or("");
    if (entered == solution)
        Engine::AddAction("ABRIO_CAJA_ARBOL");
}

// A text that is missing or damaged leaves the solution as it is. The hands have been loaded too: they may tell of another one.
void Load(const std::string &text)
{
    std::vector<std::string> fields = Text::Split(text, Puzzle::BetweenFields);
    bool isWhole = fields.size() == 2 && std::count(solutions.begin(), solutions.end(), fields[0]) &&
                   fields[1].find_first_not_of("12") == std::string::npos;
    if (isWhole)
        solution = fields[0];
    entered = isWhole ? fields[1] : "";
    TellHands();
}
}

void TreeBox::Start(Clip &box)
{
    Puzzle::AddFunctions(box, {{"ValidarSolucion", Turn}, {"ResetGame", [] { entered.clear(); }}});
    if (SaveHook *hook = Engine::RegisterSaveHook("CAJA_FUERTE_ARBOL")) {
        hook->Save = [] { return solution + Puzzle::BetweenFields + entered; };
        hook->Load = Load;
    }
    solution = solutions[size_t(System::Random() * solutions.size())];
    TellHands();
}
