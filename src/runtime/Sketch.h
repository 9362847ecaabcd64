#pragma once
#include "runtime/Drawing.h"

// Fills and lines that code draws into a clip, kept as a picture like any other.
class Sketch
{
public:
    void BeginFill(uint32_t rgb, double opacity);
    void EndFill();
    void LineStyle(double thickness, uint32_t rgb, double opacity); // 0: no line
    void MoveTo(Point to);
    void LineTo(Point to);
    void CurveTo(Point control, Point to); // quadratic

    const Picture *Drawn() const; // none: nothing yet

private:
    void Restyle();
    Path &Pen();
    void Reach(Point to);

    Picture whole{std::vector<Picture::Part>{}, {}, {}, false};
    std::shared_ptr<Picture> piece; // what is drawn in one style; none: the next stroke begins a new one
    Paint fill, line;
    double lineWidth = 0;
    Point at;
    bool lifted = true; // the next stroke begins at another point than the last one ended
};
