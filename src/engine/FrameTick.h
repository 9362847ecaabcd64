#pragma once

// The heartbeat: one tick for each displayed frame drives everything that is no tap, timer or sound.
namespace Engine {
void RunTick();
inline bool ProcessingExitFrame = false; // it is running

inline double TestFrameRate = 25; // chosen by the developer buttons
inline double GameFrameRate = 25; // the last one set
void SetFrameRate(double rate);
}
