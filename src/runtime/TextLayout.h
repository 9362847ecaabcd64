#pragma once
#include "runtime/Drawing.h"
#include <string>
#include <string_view>
#include <vector>

struct _cairo;
class Clip;

// Measures and breaks text. One font, without hinting, so that texts measure the same everywhere.
namespace TextLayout {
// The regular cut's file; bold and italic lie beside it. An error line or "". Until it is open, nothing has a size.
std::string Open(const std::string &fontFile = "/usr/share/fonts/truetype/andika/Andika-Regular.ttf");

struct Line
{
    struct Glyph
    {
        unsigned number = 0; // in the font
        double x = 0, y = 0; // from where the line's baseline begins
    };
    std::string text;
    double width = 0;
    std::vector<Glyph> glyphs;
};
struct Layout
{
    std::vector<Line> lines;
    double width = 0, height = 0; // of the whole
    double lineHeight = 0, ascent = 0;
    double size = 0;
    bool bold = false, italic = false;
};
// wrapWidth 0: only line ends in the text break it. CR, LF and CR LF each end one line. Answers are kept, so asking again is
// cheap, and so is another width; hold on to none of them.
const Layout &Measure(std::string_view text, double size, double wrapWidth = 0, bool bold = false, bool italic = false);

// Adds the letters to a path, to be filled: lines from the top of a box downwards, aligned within its width.
void Trace(_cairo *path, const Layout &layout, Point topLeft, double width = 0, Words::Anchor anchor = Words::Anchor::Start);

// The words to show for a drawing's Spanish ones; asked whenever they are measured or drawn.
inline std::string (*WordsToShow)(const std::string &spanish, const std::string &drawnIn) = [](auto &spanish, auto &) {
    return spanish;
};
const Layout &Measure(const Words &words); // as they stand now
const Layout &Measure(const Clip &textField);
Rect Bounds(const Words &words);
}
