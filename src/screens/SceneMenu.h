#pragma once

struct Friend;
struct Task;

// The menu at a thing in the room: a hand to use it, a mouth to talk, an eye to look.
namespace SceneMenu {
inline Task *Opener = nullptr; // whose menu is open
void Prepare();
void Begin(Task &task);
bool PressBeside(); // a tap that begins beside it closes it
bool Press();       // one that ends on a picture chooses that
void Close();
void CloseFor(const Friend *flow); // none: any
void End();
}
