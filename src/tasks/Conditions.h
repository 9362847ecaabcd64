#pragma once

struct Task;
struct TaskCondition;

// The conditions of CONDITIONAL tasks: clauses joined by ";", each a keyword or "KEYWORD@argument"; all must hold.
namespace Conditions {
bool Holds(Task &task, TaskCondition &branch); // a mistake in the condition stops the engine
}
