#pragma once
#include <string>

// The window, or the place in a page, and the loop round it: input, timers, sounds and services between frames, one frame at
// its time, a picture when something changed.
namespace Window {
std::string Open(const std::string &title, bool fullScreen); // an error line or ""
int Run();                                                   // until the game quits; its exit code

// For those that drive the loop: sends what is due, then shows a frame if it is its time. Milliseconds until more is due.
double Step();
void ShowPicture(); // if it has changed

// Without a window, on a clock that counts frames: time goes on to the next one.
void NextFrame();
}
