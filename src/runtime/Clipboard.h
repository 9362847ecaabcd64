#pragma once
#include <string>

// The text that other programs see too. Without a window it is the game's own.
namespace Clipboard {
std::string Read();
void Write(const std::string &text);
}
