#pragma once
#include "runtime/Drawing.h"
#include "runtime/Sound.h"

// A game on a clock that counts frames. It starts only once in a process.
void BeginToPlay(const char *room, Sound::Device device = Sound::Device::Silent);
void Tap(Point at);
double ProcessorTime();   // milliseconds
double MegabytesAtMost(); // of memory, so far
