/*
 * Collects trace messages in memory and writes them to files. TraceLog adds each one it keeps to
 * gameLog on stage frame 7 and to startLog on other frames, and puts it into recent, which serves
 * only to spot repeats. LogText joins both logs.
 */
#include "shell/Log.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include <utility>

static std::string startLog, gameLog, recent;

static std::string Stamp(Engine::Origin origin)
{
    const Clock::Local now = Clock::LocalTime();
    std::string stamp;
    // Numbers are not padded: five past nine starts "..<9:5:".
    for (const int part : {now.hour, now.minute, now.second, now.millisecond})
        stamp += (stamp.empty() ? "..<" : ":") + std::to_string(part);
    const std::string file = origin.file;
    return stamp + "> ....[" + file.substr(file.rfind('/') + 1) + ":" + std::to_string(origin.line) +
           "] ---- FR=" + Text::FromNumber(Stage::FrameRate());
}

// The last messages, the newest first, each before a "|". One that is part of another counts as a repeat.
static bool IsRepeated(std::string_view message, int window)
{
    size_t end = window > 0 ? 0 : recent.size();
    // The end moves on by one bar a turn: with "c|b|a|" and window 2 it goes to 1, then 3, leaving
    // "c|b". With fewer messages than the window it becomes npos, and all are searched.
    for (int i = 0; i < window && end != recent.npos; i++)
        end = recent.find('|', end + (i > 0));
    return Text::Contains(std::string_view(recent).substr(0, end), message);
}

void Engine::TraceLog(std::string_view message, Repeats repeats, int window, Origin origin)
{
    if (repeats == Repeats::Dropped && IsRepeated(message, window))
        return;
    // Only 1000 characters stay, so the oldest messages stop counting as repeats.
    recent = Text::First(std::string(message) + "|" + recent, 1000);
    constexpr size_t longest = 30000; // characters. It is not cut for a single one
    constexpr int gameFrame = 7;
    std::string &log = Stage::Root().Frame() == gameFrame ? gameLog : startLog;
    log += std::string(message) + (Main::TestVersion ? Stamp(origin) : "") + "\r\n";
    // Lengths count characters while erase wants bytes, hence the size of the cut text: at 30120
    // characters the oldest 120 go. startLog is never cut.
    if (const size_t length = Text::Length(gameLog); length > longest + 1)
        gameLog.erase(0, Text::First(gameLog, length - longest).size());
    if (Main::FlushLog && !SlotFolder.empty())
        WriteTextFile(SlotFolder, "log.txt", LogText()); // a crash may come next
    if (WhenTraced)
        WhenTraced();
}

std::string Engine::LogText(std::string_view between)
{
    return startLog + std::string(startLog.empty() ? "" : between) + "\r\n" + gameLog;
}

void Engine::FlushLog()
{
    if (!Main::FlushLog)
        return;
    static bool first = true;
    // This copy must precede the write below, which replaces log.txt.
    if (std::exchange(first, false)) // what the run before this one has left
        WriteTextFile(GameFolder, "log_2.txt", ReadTextFile(GameFolder, "log.txt"));
    WriteTextFile(GameFolder, "log.txt", LogText());
}

static double monitorStart = 0;

void Engine::StartTimeMonitor()
{
    monitorStart = Clock::Now();
    TraceLog("Se inicio el monitoreo de tiempo");
}

double Engine::MonitorElapsed()
{
    return Clock::Now() - monitorStart;
}
