#include "shell/Log.h"
#include "Program.h"
#include "model/Main.h"

TEST(Log, KeepsTheRunBefore)
{
    Program program;
    program.Start();
    Engine::TraceLog("first");
    Engine::FlushLog();
    EXPECT_FALSE(Storage::Exists(program.File("log.txt")));

    ASSERT_TRUE(Storage::Write(program.File("log.txt"), "an older run"));
    Main::FlushLog = true;
    Engine::FlushLog();
    Stage::Root().GoToAndStop("BeginGame");
    for (int line = 0; line < 9000; line++)
        Engine::TraceLog("ñandú");
    Engine::TraceLog("last");
    Engine::FlushLog();
    EXPECT_EQ(Storage::Read(program.File("log_2.txt")), "an older run");
    const std::string log = *Storage::Read(program.File("log.txt"));
    EXPECT_TRUE(log.starts_with("first\r\n\r\nñandú\r\n")) << log.substr(0, 40);
    EXPECT_TRUE(log.ends_with("ñandú\r\nlast\r\n"));
    EXPECT_LE(log.size(), 30010);
}

TEST(Log, DropsRepeats)
{
    Program program;
    program.Start();
    for (const char *message : {"abcd", "one", "two"})
        Engine::TraceLog(message);
    using Engine::Repeats::Dropped;
    Engine::TraceLog("bc", Dropped); // part of another
    Engine::TraceLog("two", Dropped, 1);
    EXPECT_EQ(Engine::LogText(), "abcd\r\none\r\ntwo\r\n\r\n");
    Engine::TraceLog("abcd", Dropped, 2); // longer ago than that
    EXPECT_EQ(Engine::LogText(), "abcd\r\none\r\ntwo\r\nabcd\r\n\r\n");
}
