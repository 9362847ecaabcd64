#pragma once
#include <string>
#include <string_view>

class Clip;
struct Friend;
struct Task;

// A picture that covers the room until the player closes it: a poster, a note, how she was caught, the keys of a code lock.
namespace FullScreen {
inline Task *ScreenTask = nullptr; // the open one
inline Clip *curMovieScreen = nullptr, *LastMovieScreen = nullptr;
inline std::string TextoIngresoCodigo; // typed on the keys so far
inline std::string CodigoIngresado;    // accepted last

void Init(); // when the game begins
void Begin(Task &task);
void Step(Task &task); // of one that closes by itself
bool Press();          // the end of a tap; true: one is open
void End(Task &task);
void CloseFor(const Friend *flow);
void Restore(); // when a game is loaded
void HideScreenClip();
}

// A strip of paper on which a text is typed letter by letter.
namespace TypedText {
void Begin(Task &task);
void Step(Task &task);
void End();
}

// The button that leads past the intro, to the way of using that is called SKIP_INTRO. Meanwhile no frames count for the score.
namespace SkipIntro {
inline bool SkipIntroVisible = false;
void Show(bool visible);
bool Press(); // the end of a tap; true: it was for the button
}
