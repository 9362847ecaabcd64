#pragma once
#include "runtime/SvgPath.h"

// Fills and lines that code draws into a clip, kept as a picture like any other.
class Sketch
{
public:
    Sketch();
    void BeginFill(uint32_t rgb, double opacity);
    void EndFill();
    void LineStyle(double thickness, uint32_t rgb, double opacity); // 0: no line
    void MoveTo(Point to);
    void LineTo(Point to);
    void CurveTo(Point control, Point to); // quadratic

    const Picture *Drawn() const; // none: nothing yet

private:
    struct Piece // all that is drawn in one style
    {
        Path style;
        Svg::Pen pen;
    };
    Path &Restyle();
    Svg::Pen &Pen();

    std::vector<Piece> pieces;
    mutable Picture picture; // made when it is looked at
    mutable bool finished = false;
};
