#pragma once
#include "runtime/Value.h"
#include <optional>
#include <string_view>

struct Task;
struct TaskCondition;

// The conditions of CONDITIONAL tasks: clauses joined by ";", each a keyword or "KEYWORD@argument"; all must hold.
namespace Conditions {
// None: a mistake in the condition has stopped the engine.
std::optional<bool> Holds(Task &task, TaskCondition &branch);

// "=", "==", "!=", ">", "<", ">=", "<=": as numbers where both are, else as texts.
bool CompareValues(const Value &left, std::string_view comparison, const Value &right);
}
