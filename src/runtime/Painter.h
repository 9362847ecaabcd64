#pragma once
#include "runtime/Geometry.h"
#include <cstdint>
#include <string>
#include <vector>

struct Image
{
    int width = 0, height = 0;
    std::vector<uint32_t> pixels; // 0xAARRGGBB, premultiplied, row by row
};

// The stage as a picture: 800 x 500 scaled to the size asked for, with black bars.
// What stands still is kept as pictures, for what is on show only; figures and all that moves are painted anew.
namespace Painter {
const Image &Paint(int width, int height); // the same picture again when nothing changed
// The same in memory of the caller's. Unless it is painted anew, the last picture must still be there.
void PaintOn(uint32_t *pixels, int width, int height, bool anew);
const std::vector<Rect> &Repainted(); // the parts that the last call painted, in whole pixels
bool Changed(int width, int height);  // would Paint give another one?
Point ToStage(int width, int height, Point pixel);
bool SavePng(const Image &image, const std::string &file);
}
