#include "runtime/Window.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include <algorithm>

double Window::Step()
{
    static double last = Clock::Steady(); // when the last frame was due
    for (auto send : {Clock::FireDue, Sound::SendCompletions, System::SendWaiting})
        if (!System::Quitting())
            send();
    if (Stage::TakeRedrawRequest())
        ShowPicture();
    if (System::Quitting())
        return 0;

    // Asked for each time: a new rate holds at once.
    double interval = 1000 / Stage::FrameRate(), late = Clock::Steady() - last - interval;
    if (late < 0)
        return std::min({-late, Clock::UntilNextTimer(), Sound::UntilNextCompletion()});
    // A late frame delays the next one; a little lateness, such as the system's oversleeping, must not add up.
    last += interval + (late > interval / 4 ? late : 0);
    Stage::AdvanceFrame();
    if (Stage::TakeRedrawRequest())
        ShowPicture();
    return 0;
}

void Window::NextFrame()
{
    Clock::Advance(1000 / Stage::FrameRate());
    Sound::SendCompletions();
    System::SendWaiting();
    Stage::AdvanceFrame();
}
