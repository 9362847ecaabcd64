#pragma once
#include "runtime/Drawing.h"
#include <string>
#include <string_view>
#include <vector>

// Measures and breaks text. One font, without hinting, so that texts measure the same everywhere.
namespace TextLayout
{
std::string Open(const std::string &fontFile); // the folder's regular, bold and italic cuts; an error line or ""

struct Line
{
    std::string text;
    double width = 0;
};
struct Layout
{
    std::vector<Line> lines;
    double width = 0, height = 0; // of the whole
    double lineHeight = 0, ascent = 0;
};
// wrapWidth 0: only line ends in the text break it. CR, LF and CR LF each end one line. Answers are kept, so asking again is cheap.
const Layout &Measure(std::string_view text, double size, double wrapWidth = 0, bool bold = false, bool italic = false);

// The words to show for a drawing's Spanish ones; asked whenever they are measured or drawn.
inline std::string (*WordsToShow)(const std::string &spanish) = nullptr;
Rect Bounds(const Words &words); // as they stand now
}
