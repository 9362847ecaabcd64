#include "shell/Log.h"
#include "engine/Main.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include <utility>

static std::string startLog, gameLog; // of the title and its like; of play, only its newest part

static std::string TimeStamp()
{
    const Clock::Local now = Clock::LocalTime();
    std::string stamp;
    for (const int part : {now.hour, now.minute, now.second, now.millisecond})
        stamp += (stamp.empty() ? "..<" : ":") + std::to_string(part);
    return stamp + "> ---- FR=" + Text::FromNumber(Stage::FrameRate());
}

void Engine::TraceLog(std::string_view message)
{
    constexpr size_t longest = 30000;
    constexpr int gameFrame = 7;
    std::string &log = Stage::Root().Frame() == gameFrame ? gameLog : startLog;
    log += std::string(message) + (Main::TestVersion ? TimeStamp() : "") + "\r\n";
    if (gameLog.size() > longest)
        gameLog.erase(0, gameLog.find('\n', gameLog.size() - longest) + 1);
}

void Engine::FlushLog()
{
    if (!Main::FlushLog)
        return;
    static bool first = true;
    if (std::exchange(first, false)) // what the run before this one has left
        WriteTextFile(GameFolder, "log_2.txt", ReadTextFile(GameFolder, "log.txt"));
    WriteTextFile(GameFolder, "log.txt", startLog + "\r\n" + gameLog);
}
