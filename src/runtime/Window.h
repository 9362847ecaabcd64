#pragma once
#include <string>

// The window and the loop round it: input, timers, sounds and services between frames, one frame at its time, a picture when
// something changed.
namespace Window {
std::string Open(const std::string &title, bool fullScreen); // an error line or ""
int Run();                                                   // until the game quits; its exit code
}
