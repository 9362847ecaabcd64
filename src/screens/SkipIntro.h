#pragma once

// The button that leads past the intro, to the way of using that is called SKIP_INTRO. Meanwhile no frames count for the score.
namespace SkipIntro {
inline bool SkipIntroVisible = false;
void Show(bool visible);
bool Press();   // the end of a tap; true: it was for the button
void Restore(); // when a game is loaded
}
