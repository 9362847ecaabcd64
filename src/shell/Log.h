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
// Where a message comes from: of whoever leaves it out, the file and line. The page's library has no std::source_location.
struct Origin
{
    const char *file = __builtin_FILE();
    int line = __builtin_LINE();
};
// Repeats of so many of the last are meant; 0: of all kept. Developers read when it was, and from where it came.
void TraceLog(std::string_view message, Repeats repeats = Repeats::Kept, int window = 0, Origin origin = {});
std::string LogText(std::string_view between = ""); // of the title and its like, then of play, only its newest part
void FlushLog();                                    // writes it to log.txt, if that is wanted
inline void (*WhenTraced)() = nullptr;

// How long something takes, in milliseconds. Only for whoever looks for that.
void StartTimeMonitor();
double MonitorElapsed();
}
