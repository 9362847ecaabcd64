/*
 * Passes a rate on to the stage only when it differs from the present one, after swapping the
 * initial rate for TestFrameRate when developers play.
 */
#include "model/FrameRate.h"
#include "model/Main.h"
#include "runtime/Stage.h"

void Engine::SetFrameRate(double rate)
{
    if (rate == Main::InitialFrameRate && Main::IsForDevelopers())
        rate = TestFrameRate;
    if (rate == Stage::FrameRate())
        return;
    GameFrameRate = rate;
    Stage::SetFrameRate(rate);
}
