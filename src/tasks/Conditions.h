#pragma once
#include "runtime/Value.h"
#include <string_view>

struct Task;
struct TaskCondition;

// The conditions of CONDITIONAL tasks: clauses joined by ";", each a keyword or "KEYWORD@argument"; all must hold.
namespace Conditions {
bool Holds(Task &task, TaskCondition &branch); // a mistake in the condition stops the engine

// "=", "==", "!=", ">", "<", ">=", "<=": as numbers where both are, else as texts. A number and a text are only ever "!=".
bool CompareValues(const Value &left, std::string_view comparison, const Value &right);
}
