#pragma once

struct Friend;
struct Task;

// The menu at a thing in the bar: up to four lines of text.
namespace BarMenu {
inline Task *Opener = nullptr; // whose menu is open
void Prepare();
void Begin(Task &task);
bool PressBeside(); // a tap that begins beside it closes it
bool Press();       // one that ends on a line chooses that
void Close();
void CloseFor(const Friend *flow); // none: any
void End();
}
