/*
 * Times a slice of work against the budget, by a steady clock.
 */
#include "model/Slices.h"
#include "runtime/Clock.h"

void Engine::StartSlice()
{
    SliceStartTime = Clock::Steady();
}

bool Engine::SliceExpired()
{
    return Clock::Steady() - SliceStartTime > SliceBudget;
}
