#pragma once
#include "model/Engine.h"

// Long work, a slice of each frame at a time, so that the loading screen keeps moving.
namespace Engine {
inline double SliceBudget = 100; // milliseconds a frame
inline double SliceStartTime = 0;
inline int SliceResumeIndex = 0; // where a sliced loop goes on, from 0. Whoever ends one sets it back
void StartSlice();
bool SliceExpired(); // longer than the budget

// Does one thing after the other from SliceResumeIndex on, at least one a frame. False: it goes on in the next frame,
// unless the engine was stopped.
template <class List, class Step> bool ForEachInSlices(const List &list, Step step)
{
    while (SliceResumeIndex < int(list.size())) {
        step(*list[SliceResumeIndex++]);
        if (GameOver || (SliceResumeIndex < int(list.size()) && SliceExpired()))
            return false;
    }
    SliceResumeIndex = 0;
    return true;
}

// Among steps that are called again after a false: one that needs no more than a moment.
template <auto step> bool Once()
{
    step();
    return true;
}
}
