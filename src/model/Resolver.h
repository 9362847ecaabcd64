#pragma once
#include "runtime/Value.h"

struct Task;

namespace Engine {
// What a room script's value stands for: "<NAME>" and "*NAME" a variable, "mcArchivo<NUMBER>" a text with variables in it,
// "Main.Root.mcTimer" a clip, and a plain word itself, unless a variable has that name. What is no text stays as it is.
Value ResolveTaskArgument(const Value &argument, Task *task = nullptr, bool keepPlainText = false);

// "=", "==", "!=", ">", "<", ">=", "<=": as numbers where both are, else as texts. A number and a text are only ever "!=".
bool CompareValues(const Value &left, std::string_view comparison, const Value &right);
}
