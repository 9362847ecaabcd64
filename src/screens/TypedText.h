#pragma once
#include <string>

struct Task;

// A strip of paper on which a text is typed letter by letter.
namespace TypedText {
void Read(Task &task, const std::string &value);
void Begin(Task &task);
void Step(Task &task);
void End(Task &task);
}
