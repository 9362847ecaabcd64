#pragma once
#include "runtime/Drawing.h"
#include <optional>
#include <string_view>

namespace Svg {
// Reads numbers one after the other, parted by blanks, commas or nothing.
class Scanner
{
public:
    explicit Scanner(std::string_view text) : text(text) {}
    std::optional<double> Number();
    std::optional<bool> Flag(); // of an arc: a single digit, often written without a gap behind it
    char Letter();              // the next one, or 0 when something else comes
    std::string_view Word();    // letters
    bool Take(char sign);       // skips it, if it comes next
    bool AtEnd();

private:
    void SkipGap();
    std::string_view text;
};

// Draws lines as steps that hold nothing but moves, lines, cubic curves and closings.
class Pen
{
public:
    PathSteps steps;

    void Move(Point to);
    void Line(Point to);
    void Curve(Point one, Point two, Point to);
    void Quadratic(Point control, Point to);
    void Corner(Point corner, Point to); // a quarter of an ellipse
    void Arc(double rx, double ry, double turn, bool large, bool clockwise, Point to);
    void Close();
    void Ellipse(Point centre, double rx, double ry);                      // nothing without both
    void Box(Point at, double width, double height, double rx, double ry); // with round corners; nothing when it is empty
    Point At() const { return at; }

private:
    void Begin(); // what follows a closing starts where that path began
    void Add(PathSteps::Kind kind, std::initializer_list<Point> points);
    Point at, start;
};

std::optional<PathSteps> PathData(std::string_view data);

// The same as polygons, fine enough for hit tests when it is shown three times as large. Closed ones end where they begin.
std::vector<std::vector<Point>> Outline(const PathSteps &steps);
}
