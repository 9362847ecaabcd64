/*
 * Turns four wheels, kept as digits in story variables, and adds the action for the door when they
 * show the code that Start has drawn for the panel's check.
 */
#include "clips/ChestCode.h"
#include "clips/Puzzle.h"
#include "model/Flags.h"
#include "runtime/Text.h"

namespace {
size_t code; // counted from 0

int SignOn(const std::string &wheel)
{
    return int(Text::ToNumber(Engine::GetVar(wheel).value_or("")).value_or(0));
}

void Turn(const std::string &wheel)
{
    // An unset wheel counts as 0, so its first turn shows 1; after 9 comes 0 again.
    Engine::SetVar(wheel, std::to_string((SignOn(wheel) + 1) % 10));
}

void Check()
{
    std::string shown;
    for (const char *wheel : {"SIMBOLO_1", "SIMBOLO_2", "SIMBOLO_3", "SIMBOLO_4"})
        shown += (shown.empty() ? "" : "_") + std::to_string(SignOn(wheel));
    if (shown == ChestCode::Codes[code])
        Engine::AddAction("ABRE_PUERTA");
}
}

void ChestCode::Start(Clip &)
{
    std::vector<std::string> records;
    // The first record reads 1#@&1_8_5_2. Loading looks for the whole text, so another format
    // would no longer find the code of older saves.
    for (std::string_view one : ChestCode::Codes)
        records.push_back(std::to_string(records.size() + 1) + Puzzle::BetweenFields + std::string(one));
    Puzzle::DrawSolution(code, records, "CLAVE_CRIPTEX", "SOLUCION_COFRE_INDEX");
}

void ChestCode::StartPanel(Clip &panel)
{
    Puzzle::AddFunctions(panel, {{"IncrementaFlecha1", [] { Turn("SIMBOLO_1"); }},
                                 {"IncrementaFlecha2", [] { Turn("SIMBOLO_2"); }},
                                 {"IncrementaFlecha3", [] { Turn("SIMBOLO_3"); }},
                                 {"IncrementaFlecha4", [] { Turn("SIMBOLO_4"); }},
                                 {"ValidaSolucion", Check}});
}
