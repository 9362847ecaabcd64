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
struct CodePlace // std::source_location is missing where the page is built
{
    const char *File;
    int Line;
    static CodePlace Here(const char *file = __builtin_FILE(), int line = __builtin_LINE()) { return {file, line}; }
};
// Repeats of so many of the last are meant; 0: of all kept. Developers read when it was, and from where it came.
void TraceLog(std::string_view message, Repeats repeats = Repeats::Kept, int window = 0,
              const CodePlace &place = CodePlace::Here());
std::string LogText(); // of the title and its like, then of play, only its newest part
void FlushLog();       // writes it to log.txt, if that is wanted
inline void (*WhenTraced)() = nullptr;

// How long something takes, in milliseconds. Only for whoever looks for that.
void StartTimeMonitor();
double MonitorElapsed();
}
