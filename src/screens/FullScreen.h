#pragma once
#include <string>

class Clip;
struct Friend;
struct Task;

// A picture that covers the room until the player closes it: a poster, a note, how she was caught, the keys of a code lock.
namespace FullScreen {
inline Task *ScreenTask = nullptr; // the open one
inline Clip *curMovieScreen = nullptr, *LastMovieScreen = nullptr;
inline std::string TextoIngresoCodigo; // typed on the keys so far
inline std::string CodigoIngresado;    // accepted last

void Init();   // when the game begins
bool Covers(); // the room and the lantern, not the options
void Begin(Task &task);
void Step(Task &task); // of one that closes by itself
bool Press();          // the end of a tap; true: one is open
void End(Task &task);
void CloseFor(const Friend *flow);
void Restore(); // when a game is loaded
void HideScreenClip();
}
