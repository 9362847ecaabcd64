#pragma once

struct Friend;
struct Task;

// The menu at a thing in the room: a hand to use it, a mouth to talk, an eye to look.
namespace SceneMenu {
inline Task *Opener = nullptr; // whose menu is open
void Prepare();
void Begin(Task &task);
bool PressBeside(); // a tap begins: beside the menu it closes it
bool Press();       // it ends: on a picture it chooses that
void Close();
void CloseFor(const Friend *flow); // none: any
void End(Task &task);
}
