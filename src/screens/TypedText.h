#pragma once

struct Task;

// A strip of paper on which a text is typed letter by letter.
namespace TypedText {
void Begin(Task &task);
void Step(Task &task);
void End();
}
