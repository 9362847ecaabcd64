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

Rect Around(Point p, double margin)
{
    return {p.x - margin, p.y - margin, p.x + margin, p.y + margin};
}

// Unlike Rect::Add it minds boxes without area: a single point counts.
void Stretch(Rect &box, const Rect &other)
{
    box = {std::min(box.left, other.left), std::min(box.top, other.top), std::max(box.right, other.right),
           std::max(box.bottom, other.bottom)};
}
}

void Sketch::BeginFill(uint32_t rgb, double opacity)
{
    Restyle();
    fill = Plain(rgb, opacity);
}

void Sketch::EndFill()
{
    Restyle();
    fill = {};
}

void Sketch::LineStyle(double thickness, uint32_t rgb, double opacity)
{
    Restyle();
    lineWidth = std::max(thickness, 0.0);
    line = lineWidth > 0 ? Plain(rgb, opacity) : Paint{};
}

void Sketch::Restyle()
{
    piece = nullptr;
    lifted = true;
}

void Sketch::MoveTo(Point to)
{
    at = to;
    lifted = true;
}

void Sketch::LineTo(Point to)
{
    Pen().steps.push_back({PathStep::Kind::Line, {to}});
    Reach(to);
}

void Sketch::CurveTo(Point control, Point to)
{
    Point from = at;
    auto between = [](Point a, Point b, double part) { return Point{a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part}; };
    Pen().steps.push_back({PathStep::Kind::Curve, {between(from, control, 2.0 / 3), between(to, control, 2.0 / 3), to}});
    constexpr int pieces = 12;
    for (int i = 1; i < pieces; ++i)
        Reach(between(between(from, control, double(i) / pieces), between(control, to, double(i) / pieces), double(i) / pieces));
    Reach(to);
}

Path &Sketch::Pen()
{
    auto &pieces = std::get<std::vector<Picture::Part>>(whole.content);
    if (!piece) {
        Path path;
        path.fill = fill;
        path.line = line;
        path.lineWidth = lineWidth;
        piece = std::make_shared<Picture>(Picture{std::move(path), Around(at, 0), Around(at, lineWidth / 2), false});
        if (pieces.empty())
            whole.box = piece->box, whole.boxWithLines = piece->boxWithLines;
        pieces.push_back({{}, 1, piece, nullptr});
    }
    Path &path = std::get<Path>(piece->content);
    if (lifted) {
        path.steps.push_back({PathStep::Kind::Move, {at}});
        path.outline.emplace_back();
        lifted = false;
        Reach(at);
    }
    return path;
}

void Sketch::Reach(Point to)
{
    at = to;
    std::get<Path>(piece->content).outline.back().push_back(to);
    for (Picture *picture : {piece.get(), &whole}) {
        Stretch(picture->box, Around(to, 0));
        Stretch(picture->boxWithLines, Around(to, lineWidth / 2));
    }
}

const Picture *Sketch::Drawn() const
{
    return std::get<std::vector<Picture::Part>>(whole.content).empty() ? nullptr : &whole;
}
