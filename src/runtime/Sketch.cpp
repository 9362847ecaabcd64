#include "runtime/Sketch.h"
#include <algorithm>

namespace {
Paint Plain(uint32_t rgb, double opacity)
{
    Paint paint;
    paint.kind = Paint::Kind::Plain;
    paint.rgb = rgb;
    paint.opacity = opacity;
    return paint;
}
}

Sketch::Sketch()
{
    pieces.emplace_back().pen.Move({});
}

void Sketch::BeginFill(uint32_t rgb, double opacity)
{
    Restyle().fill = Plain(rgb, opacity);
}

void Sketch::EndFill()
{
    Restyle().fill = {};
}

void Sketch::LineStyle(double thickness, uint32_t rgb, double opacity)
{
    Path &style = Restyle();
    style.lineWidth = std::max(thickness, 0.0);
    style.line = thickness > 0 ? Plain(rgb, opacity) : Paint{};
}

// What comes next is drawn in another style, from where the pen is.
Path &Sketch::Restyle()
{
    Point at = pieces.back().pen.At();
    pieces.push_back({pieces.back().style, {}});
    pieces.back().pen.Move(at);
    return pieces.back().style;
}

Svg::Pen &Sketch::Pen()
{
    finished = false;
    return pieces.back().pen;
}

void Sketch::MoveTo(Point to)
{
    Pen().Move(to);
}

void Sketch::LineTo(Point to)
{
    Pen().Line(to);
}

void Sketch::CurveTo(Point control, Point to)
{
    Pen().Quadratic(control, to);
}

const Picture *Sketch::Drawn() const
{
    if (!finished) {
        picture = {};
        for (const Piece &piece : pieces) {
            Path path = piece.style;
            path.steps = std::make_shared<const PathSteps>(piece.pen.steps);
            if (path.Outline().empty())
                continue;
            Rect box = path.Box({}, false), withLines = path.Box({}, true);
            picture.box.Add(box);
            picture.boxWithLines.Add(withLines);
            picture.parts.push_back(
                {{}, 1, std::make_shared<Picture>(Picture{{}, std::make_unique<Path>(std::move(path)), {}, box, withLines}), {}});
        }
        finished = true;
    }
    return picture.parts.empty() ? nullptr : &picture;
}
