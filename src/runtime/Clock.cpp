#include "runtime/Clock.h"
#include "runtime/System.h"
#include <algorithm>
#include <chrono>
#include <ctime>
#include <vector>

using Milliseconds = std::chrono::duration<double, std::milli>;

static struct
{
    bool on = false;
    double start = 0, passed = 0;
} counted;

double Clock::Now()
{
    return counted.on ? counted.start + counted.passed
                      : Milliseconds(std::chrono::system_clock::now().time_since_epoch()).count();
}

double Clock::Elapsed()
{
    return counted.on ? counted.passed : Steady();
}

double Clock::Steady()
{
    return Milliseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Clock::Local Clock::LocalTime()
{
    const auto now = int64_t(Now());
    const std::time_t seconds = now / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_hour, local.tm_min, local.tm_sec, int(now % 1000)};
}

struct Due
{
    double at;
    Timer *timer;
};

// The running timers, the next one first. Every timer asks for the list when it is made, so the list outlives them all.
static std::vector<Due> &RunningTimers()
{
    static std::vector<Due> list;
    return list;
}

static void FireUpTo(double time)
{
    auto &running = RunningTimers();
    while (!running.empty() && running.front().at <= time) {
        const Due next = running.front();
        running.erase(running.begin());
        if (counted.on)
            counted.passed = next.at;
        if (const auto whenDone = next.timer->WhenDone) // a copy: it may destroy its timer
            System::Guard(whenDone, [] { return "Timer"; });
    }
}

void Clock::CountFrames(double startTime)
{
    counted = {true, startTime, 0};
}

void Clock::Advance(double milliseconds)
{
    const double end = counted.passed + milliseconds;
    FireUpTo(end);
    counted.passed = end;
}

void Clock::FireDue()
{
    FireUpTo(Elapsed());
}

double Clock::UntilNextTimer()
{
    const double day = 24 * 60 * 60 * 1000;
    return RunningTimers().empty() ? day : std::clamp(RunningTimers().front().at - Elapsed(), 0.0, day);
}

Timer::Timer(double milliseconds, std::function<void()> whenDone) : Length(milliseconds), WhenDone(std::move(whenDone))
{
    RunningTimers();
}

Timer::~Timer()
{
    Stop();
}

void Timer::Start()
{
    Stop();
    // A length of nothing counts as 1 ms: a timer that starts itself again must not hold up the clock.
    const double due = Clock::Elapsed() + std::max(1.0, Length);
    auto &running = RunningTimers();
    const auto later = std::find_if(running.begin(), running.end(), [&](const Due &other) { return other.at > due; });
    running.insert(later, {due, this});
}

void Timer::Stop()
{
    std::erase_if(RunningTimers(), [&](const Due &due) { return due.timer == this; });
}

bool Timer::Running() const
{
    const auto &running = RunningTimers();
    return std::any_of(running.begin(), running.end(), [&](const Due &due) { return due.timer == this; });
}
