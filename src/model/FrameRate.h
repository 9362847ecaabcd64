#pragma once

// How many frames there are in a second: few in a menu, many while somebody waits.
namespace Engine {
inline double TestFrameRate = 25; // chosen by the developer buttons
inline double GameFrameRate = 25; // the last one set
void SetFrameRate(double rate);
}
