/*
 * Runs the event loop at one frame a second with a 50 millisecond timer that quits, so a loop that
 * slept until its next frame would return too late.
 */
#include "runtime/Window.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include <cstdlib>
#include <gtest/gtest.h>

TEST(Window, SendsWhatFallsDueWithoutWaitingForTheNextFrame)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Stage::Start();
    ASSERT_EQ(Window::Open("Test", false), "");
    Stage::SetFrameRate(1);
    Stage::Root().Listen(EventType::EnterFrame, [](Event &) { ADD_FAILURE() << "a frame came early"; });
    double start = Clock::Steady();
    Timer timer(50, [] { System::Quit(7); });
    timer.Start();
    EXPECT_EQ(Window::Run(), 7);
    EXPECT_LT(Clock::Steady() - start, 900);
}
