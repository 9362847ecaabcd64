#pragma once
#include <functional>

// Milliseconds. In a run without a window the clocks follow the frames; only time slices use real time.
namespace Clock {
double Now();     // since 1970
double Elapsed(); // since some moment before the game: for timers and sounds, unmoved when the player sets the clock
double Steady();  // for time slices: always real
struct Local
{
    int hour, minute, second, millisecond;
};
Local LocalTime(); // of day

void CountFrames(double startTime); // before any timer runs: from here on the clock stands still but for Advance
void Advance(double milliseconds);  // fires the timers that fall due, in order, each at its own time
void FireDue();                     // real time: the same, up to now
double UntilNextTimer();            // milliseconds, at least 0; a day when none runs
}

// One-shot. Each start runs the full length; starting a running one begins anew.
// When it is done it may start, stop or destroy any timer, itself too.
class Timer
{
public:
    Timer(double milliseconds, std::function<void()> whenDone = {});
    ~Timer();
    Timer(const Timer &) = delete;
    Timer &operator=(const Timer &) = delete;

    void Start();
    void Stop();
    bool Running() const;
    double Length;
    std::function<void()> WhenDone; // may be exchanged or emptied at any time
};
