#pragma once
#include <string>
#include <string_view>

// The trace of the game, for developers.
namespace Engine {
enum class Repeats
{
    Kept,
    Dropped // a message that one of the last ones holds
};
void TraceLog(std::string_view message, Repeats repeats = Repeats::Kept, int window = 0); // of so many of the last; 0: all kept
std::string LogText(); // of the title and its like, then of play, only its newest part
void FlushLog();       // writes it to log.txt, if that is wanted
inline void (*WhenTraced)() = nullptr;
}
