#include "runtime/Clock.h"
#include <chrono>
#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <thread>

TEST(Clock, TimersFireInTheOrderInWhichTheyFallDue)
{
    Clock::CountFrames(1'000'000);
    std::string fired;
    const auto note = [&](const char *name) { return [&fired, name] { fired += name; }; };
    Timer late(100, note("c")), early(50, note("a")), same(100, note("d")), stopped(60, note("x")), again(50, note("b"));
    late.Start();
    early.Start();
    same.Start();
    stopped.Start();
    again.Start();
    Clock::Advance(40);
    stopped.Stop();
    again.Start(); // the full length anew: 90
    EXPECT_EQ(Clock::UntilNextTimer(), 10);
    Clock::Advance(59);
    EXPECT_EQ(fired, "ab");
    Clock::Advance(1);
    EXPECT_EQ(fired, "abcd");
    EXPECT_FALSE(late.Running());
    EXPECT_EQ(Clock::Now(), 1'000'100);
}

TEST(Clock, HandlersMayStartStopAndDestroyTimers)
{
    Clock::CountFrames(0);
    std::string fired;
    Timer ticks(10);
    ticks.WhenDone = [&] {
        fired += "t" + std::to_string(int(Clock::Now())) + " ";
        ticks.Start();
    };
    auto victim = std::make_unique<Timer>(25, [&] { fired += "victim "; });
    auto own = std::make_unique<Timer>(15);
    own->WhenDone = [&, goodbye = std::string("own ")] {
        victim.reset();
        own.reset();
        fired += goodbye;
    };
    ticks.Start();
    victim->Start();
    own->Start();
    Clock::Advance(40);
    EXPECT_EQ(fired, "t10 own t20 t30 t40 ");

    // One without length that starts itself again does not hold up the clock.
    int times = 0;
    Timer nothing(0);
    nothing.WhenDone = [&] { times++, nothing.Start(); };
    ticks.Stop();
    nothing.Start();
    Clock::Advance(5);
    EXPECT_EQ(times, 5);
}

TEST(Clock, TimersRunInRealTime)
{
    bool fired = false;
    Timer timer(200, [&] { fired = true; });
    timer.Start();
    Clock::FireDue();
    EXPECT_FALSE(fired);
    EXPECT_GT(Clock::UntilNextTimer(), 0);
    std::this_thread::sleep_for(std::chrono::milliseconds(201));
    EXPECT_EQ(Clock::UntilNextTimer(), 0);
    Clock::FireDue();
    EXPECT_TRUE(fired);
}
