#pragma once
#include <string>

class Clip;
struct Friend;
struct Task;

// A picture that covers the room until the player closes it: a poster, a note, how she was caught, the keys of a code lock.
namespace FullScreen {
inline Task *ScreenTask = nullptr; // the open one
inline Clip *curMovieScreen = nullptr, *LastMovieScreen = nullptr;
inline std::string TextoIngresoCodigo; // typed so far
inline std::string CodigoIngresado;    // accepted last

bool Press(); // the end of a tap; true: one is open
void End(Task &task);
void CloseFor(const Friend *flow);
void HideScreenClip();
}

namespace Engine {
inline bool SkipIntroVisible = false; // the button that leads past the intro
}
