/*
 * Checks what the log keeps and where it goes. Lines gather in memory, TraceLog drops a repeat
 * when asked to, and FlushLog writes files only while Main's switch is on, keeping the log of an
 * earlier run as log_2.txt.
 */
#include "shell/Log.h"
#include "Program.h"
#include "model/Main.h"
#include "runtime/Text.h"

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
    const std::string herd = "ñandú, ñandú, ñandú, ñandú, ñandú, ñandú, ñandú";
    for (int line = 0; line < 800; line++)
        Engine::TraceLog(herd);
    Engine::TraceLog("last");
    EXPECT_TRUE(Storage::Read(program.File("Player1/log.txt"))->ends_with("last\r\n")); // at once
    Engine::FlushLog();
    EXPECT_EQ(Storage::Read(program.File("log_2.txt")), "an older run");
    const std::string log = *Storage::Read(program.File("log.txt"));
    EXPECT_TRUE(log.starts_with("first\r\n\r\n")) << log.substr(0, 40);
    EXPECT_TRUE(log.ends_with(herd + "\r\nlast\r\n"));
    // The nine are "first" and two line ends. A herd line has 47 characters and a line end, 49, so
    // 800 of them make 39200 and the oldest have to go. In UTF-8 ñ and ú take two bytes each, so
    // characters and bytes differ here.
    EXPECT_EQ(Text::Length(log), 9 + 30000); // of play the newest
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
    // A reach of 2 sees only "two" and "one"; "abcd" lies third from the end and is logged again.
    Engine::TraceLog("abcd", Dropped, 2); // longer ago than that
    EXPECT_EQ(Engine::LogText(), "abcd\r\none\r\ntwo\r\nabcd\r\n\r\n");
}

TEST(Log, TellsDevelopersWhenAndWhere)
{
    Program program;
    program.Start();
    Main::TestVersion = true;
    Engine::StartTimeMonitor();
    Program::Wait(2);
    // Two frames of 40 milliseconds.
    EXPECT_EQ(Engine::MonitorElapsed(), 80);
    Engine::TraceLog("here");
    const std::string log = Engine::LogText();
    for (const char *part : {"here..<", "> ....[LogTest.cpp:", "] ---- FR=25\r\n"})
        EXPECT_TRUE(Text::Contains(log, part)) << log;
}
