#pragma once

struct Friend;
struct Task;

// The menu at a carried thing: up to four things to do with it.
namespace BarMenu {
inline Task *Opener = nullptr; // whose menu is open
void Prepare();
void Begin(Task &task);
bool PressBeside(); // a tap begins: beside the menu it closes it
bool Press();       // it ends: on a line it chooses that
void Close();
void CloseFor(const Friend *flow); // none: any
void End(Task &task);
void Rest(bool paused);
void Restore(); // from a saved game
}
