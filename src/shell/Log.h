#pragma once
#include <string_view>

// The trace of the game, for developers.
namespace Engine {
void TraceLog(std::string_view message);
void FlushLog(); // writes it to log.txt, if that is wanted
}
