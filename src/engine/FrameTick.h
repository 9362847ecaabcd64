#pragma once
struct Event;

// The heartbeat: one tick for each displayed frame drives everything that is no tap, timer or sound.
namespace Engine {
void OnEnterFrame(Event &event);
void OnExitFrame(Event &event);

inline bool CanProcessExitFrame = false;  // armed by enter-frame, used up by the tick
inline bool CanProcessExitFrame3 = false; // the same for pauses while loading
inline bool ProcessingExitFrame = false;  // the tick is running
inline bool DialogRunnerPending = true;

inline double TestFrameRate = 25; // chosen by the developer buttons
inline double GameFrameRate = 25; // the last one set
void SetFrameRate(double rate);
}
