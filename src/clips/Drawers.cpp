/*
 * Plays a game of memory: drawers are shown in a drawn order, then tapped in the same one.
 * BeginGame draws the order, ShowNext names one drawer a call, and Judge compares a tap with the
 * next one due. Showing and tapping count with the same step, so the showing must reach its end,
 * where step goes back to 0, before taps are judged. Order and step go into saved games.
 */
#include "clips/Drawers.h"
#include "clips/Puzzle.h"
#include "model/Flags.h"
#include "model/Item.h"
#include "model/Registries.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include <array>

namespace {
// The same row never comes twice running. All four say the same, but their numbers stand in saved games.
constexpr std::string_view inTurn = "1_2_3_4_5_6_7_8_9_10_11_12_13_14_15_16";
constexpr std::array<std::string_view, 4> orders = {inTurn, inTurn, inTurn, inTurn};
constexpr char unset[] = "undefined", beforeAnyGame[] = "17";

size_t order; // counted from 1; 0 before the first game
size_t step;  // how many drawers he has shown, and then how many were tapped

std::vector<std::string> Sequence()
{
    return order ? Text::Split(orders[order - 1], "_") : std::vector<std::string>();
}

bool IsOver()
{
    return step >= Sequence().size();
}

// Hands out the next drawer and counts it. False when none is left, which is also so before the
// first game, as the sequence is then empty.
bool TellNext(const char *variable)
{
    if (IsOver())
        return false;
    Engine::SetVar(variable, Sequence()[step++]);
    return true;
}

void Reset()
{
    step = 0;
    Engine::RemoveActions("PERDIO_PAPELERO;GANO_PAPELERO;SIGUE_JUGANDO;END_DRAWER");
}

void BeginGame()
{
    size_t last = order;
    // A random .6 gives 1 + 2 = 3; if the last game had row 3 as well, it is drawn once more.
    while (order == last)
        order = 1 + size_t(System::Random() * orders.size());
    Reset();
}

void ShowNext()
{
    if (TellNext("NEXT_DRAWER") && IsOver()) {
        Engine::AddAction("END_DRAWER");
        step = 0;
    }
}

void Judge()
{
    if (!TellNext("CORRECT_DRAWER"))
        return;
    bool isRight = Engine::GetVar("SELECTED_DRAWER") == Engine::GetVar("CORRECT_DRAWER");
    // TellNext has already counted this tap, so the sixteenth right one finds IsOver true and
    // wins, while after the fifteenth the game goes on.
    Engine::AddAction(!isRight ? "PERDIO_PAPELERO" : IsOver() ? "GANO_PAPELERO" : "SIGUE_JUGANDO");
}

void TakeTaps(bool taken)
{
    for (size_t drawer = 1; drawer <= 16; drawer++)
        if (Item *front = Engine::FindItemByID("AUX_ARCHIVERO" + std::to_string(drawer)))
            taken ? front->EnableMouseEvents() : front->DisableMouseEvents();
}

std::string Save()
{
    if (!order)
        return Text::Join({unset, unset, unset, beforeAnyGame}, Puzzle::BetweenFields);
    std::string row = std::to_string(order);
    return Text::Join({std::string(orders[order - 1]), row, std::to_string(step), row}, Puzzle::BetweenFields);
}

// A text that is missing or damaged changes nothing, like one from before the first game.
void Load(const std::string &text)
{
    std::vector<std::string> fields = Text::Split(text, Puzzle::BetweenFields);
    if (fields.size() != 4)
        return;
    // The range is checked before the cast, since a negative double has no size_t. Step 16 is
    // allowed: a game played to its end is saved with it.
    auto read = [&](size_t field, size_t highest) {
        double number = Text::ToNumber(fields[field]).value_or(-1);
        return number >= 0 && number <= double(highest) ? std::optional(size_t(number)) : std::nullopt;
    };
    std::optional<size_t> savedOrder = read(1, orders.size()), savedStep = read(2, 16);
    if (savedOrder && *savedOrder > 0 && savedStep) {
        order = *savedOrder;
        step = *savedStep;
    }
}
}

void Drawers::Start(Clip &room)
{
    Puzzle::AddFunctions(room, {{"GenerarSolucion", BeginGame},
                                {"Reset", Reset},
                                {"GetNextDrawer", ShowNext},
                                {"HandleClick", Judge},
                                {"HandleTimeout", [] { TellNext("CORRECT_DRAWER"); }},
                                {"EnableEvents", [] { TakeTaps(true); }},
                                {"DisableEvents", [] { TakeTaps(false); }}});
    if (SaveHook *hook = Engine::RegisterSaveHook("PAPELERO")) {
        hook->Save = Save;
        hook->Load = Load;
    }
}
