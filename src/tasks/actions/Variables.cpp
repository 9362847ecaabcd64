/*
 * Works out new values for the variables of the story. DoVar resolves the name, reads the old
 * value as text, looks the subtype up in a table of operations and hands both the task and the old
 * text to the one it finds. What comes back is written, unless it is none, which is how an
 * operation says that the variable stays. Deleting, and subtypes that are not in the table, are
 * dealt with after the search.
 */
#include "interaction/Combination.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "tasks/Actions.h"
#include <algorithm>
#include <cmath>

namespace {
using Engine::ResolveTaskArgument;

Value Operand(Task &task)
{
    return ResolveTaskArgument(task.VarValue, &task);
}

std::optional<double> NumberIn(const std::string &text)
{
    return Text::LeadingNumber(text) ? Text::ToNumber(text) : std::nullopt;
}

// Both sides must be numbers; else nothing is written.
Value Calculate(const std::string &current, const Value &operand, double (*operation)(double, double))
{
    // With 5 and 8, ADD gives 13 and ABS_DIFF gives 3. The old value is always the first operand.
    auto one = NumberIn(current), other = NumberIn(operand.Joined());
    return one && other ? Value(operation(*one, *other)) : Value();
}

std::string WithoutLastCharacter(const std::string &text)
{
    // The length is unsigned, so an empty text must not get as far as 0 - 1: max(0, 1) - 1 keeps 0
    // characters, while a length of 3 keeps 2.
    return Text::First(text, std::max<size_t>(Text::Length(text), 1) - 1);
}

// One row of the table below. The functions capture nothing, so plain pointers will do and the
// table can be constexpr.
struct Operation
{
    std::string_view subType;
    Value (*result)(Task &task, const std::string &current); // none: the variable stays
};
constexpr Operation operations[] = {
    {"SET", [](Task &task, const std::string &) { return Operand(task); }},
    {"SET_RANDOM",
     [](Task &task, const std::string &) {
         // A whole number from 1 upwards: with VarValue at 6 and a random number of 0.5 it is 1 +
         // floor(3) = 4. Text that is no number counts as 1.
         return Value(1 + std::floor(System::Random() * Text::ToNumber(task.VarValue.Joined()).value_or(1)));
     }},
    {"INC", [](Task &, const std::string &current) { return Calculate(current, 1, [](double a, double b) { return a + b; }); }},
    {"DEC", [](Task &, const std::string &current) { return Calculate(current, 1, [](double a, double b) { return a - b; }); }},
    {"ADD",
     [](Task &task, const std::string &current) {
         return Calculate(current, Operand(task), [](double a, double b) { return a + b; });
     }},
    {"ABS_DIFF",
     [](Task &task, const std::string &current) {
         return Calculate(current, Operand(task), [](double a, double b) { return std::abs(a - b); });
     }},
    {"CONCAT", [](Task &task, const std::string &current) { return Value(current + Operand(task).Joined()); }},
    {"DELETE_LAST_CHAR", [](Task &, const std::string &current) { return Value(WithoutLastCharacter(current)); }},
    {"REMOVE_SEMICOLON",
     [](Task &, const std::string &current) { return current.ends_with(';') ? Value(WithoutLastCharacter(current)) : Value(); }},

    {"SAVE_STOCK",
     [](Task &task, const std::string &) {
         // Without such an item the variable keeps its old value instead of being emptied.
         const Item *item = task.NamedItem();
         return item ? Value(item->InvMultipleCount) : Value();
     }},
    {"SAVE_ITEM_GRAPH_FRAME",
     [](Task &task, const std::string &) {
         const Item *item = task.NamedItem();
         const Clip *graph = item ? item->Graph() : nullptr;
         return graph ? Value(graph->Frame()) : Value();
     }},
    {"SAVE_FAMILY_CURRENT_SCENE",
     [](Task &task, const std::string &) {
         const SceneGroup *group = Engine::FindSceneGroup(task.Resolve(task.FamilyName));
         return group && group->CurrentScene ? Value(group->CurrentScene->Text()) : Value();
     }},
    {"SAVE_DRAGGED_ITEM",
     [](Task &, const std::string &) {
         return Inventario::LastItemDragged ? Value(Inventario::LastItemDragged->ID.Text()) : Value();
     }},
    {"SAVE_CURRENT_SCENE", [](Task &, const std::string &) { return Value(Engine::curScene->Name.Text()); }},
    {"SAVE_CURRENT_CHARACTER",
     [](Task &, const std::string &) {
         return Engine::curScene->Personaje ? Value(Engine::curScene->Personaje->Name()) : Value();
     }},
    {"SAVE_INVENTORY_VISIBLE", [](Task &, const std::string &) { return Value(Inventario::Visible); }},
};
}

void Actions::DoVar(Task &task)
{
    std::string name = task.val.IsNone() ? "" : task.val.Joined();
    // This is checked before the name is resolved. A name that is one placeholder from end to end
    // is refused, while one like "door<n>" passes and is resolved below.
    if (name.empty() || (name.starts_with('<') && name.ends_with('>')))
        return task.HaltOn("a variable cannot be called \"" + name + "\"");
    name = ResolveTaskArgument(name, &task, true).Joined();

    auto operation = std::find_if(std::begin(operations), std::end(operations),
                                  [&](const Operation &each) { return task.SubType == each.subType; });
    if (operation != std::end(operations)) {
        // A variable that does not exist yet is read as empty text, so CONCAT on it gives just the
        // operand.
        Value result = operation->result(task, Engine::GetVar(name, &task).value_or(""));
        if (!result.IsNone())
            Engine::SetVar(name, result);
    } else if (task.SubType == "DELETE")
        Engine::DeleteVar(name);
    else // the word is the variable
        Engine::SetVar(task.SubType.Text(), task.val);
    task.Finish();
}
