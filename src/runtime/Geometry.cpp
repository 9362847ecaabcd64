#include "runtime/Geometry.h"
#include "runtime/Clip.h"
#include "runtime/TextLayout.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

Matrix Matrix::Turn(double degrees)
{
    const double angle = degrees * std::numbers::pi / 180, quarters = degrees / 90;
    double cosine = std::cos(angle), sine = std::sin(angle);
    if (quarters == std::floor(quarters))
        cosine = std::round(cosine), sine = std::round(sine);
    return {cosine, sine, -sine, cosine, 0, 0};
}

Matrix Matrix::operator*(const Matrix &inner) const
{
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
}

Rect Matrix::BoxOf(const Rect &box) const
{
    const Matrix &to = *this;
    Point one = to({box.left, box.top}), two = to({box.right, box.top});
    Point three = to({box.left, box.bottom}), four = to({box.right, box.bottom});
    auto [left, right] = std::minmax({one.x, two.x, three.x, four.x});
    auto [top, bottom] = std::minmax({one.y, two.y, three.y, four.y});
    return {left, top, right, bottom};
}

std::optional<Matrix> Matrix::Inverse() const
{
    double size = a * d - b * c;
    if (size == 0)
        return {};
    return Matrix{d / size, -b / size, -c / size, a / size, (c * ty - d * tx) / size, (b * tx - a * ty) / size};
}

bool Rect::Overlaps(const Rect &other) const
{
    return !IsEmpty() && !other.IsEmpty() && left < other.right && other.left < right && top < other.bottom && other.top < bottom;
}

void Rect::Add(const Rect &other)
{
    if (other.IsEmpty())
        return;
    *this = IsEmpty() ? other
                      : Rect{std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                             std::max(bottom, other.bottom)};
}

namespace {
// Unlike a Rect it minds what has no area: a clip made 0 wide still has its height.
struct Span
{
    static constexpr double far = std::numeric_limits<double>::infinity();
    Rect box{far, far, -far, -far};

    void Add(const Rect &part)
    {
        box = {std::min(box.left, part.left), std::min(box.top, part.top), std::max(box.right, part.right),
               std::max(box.bottom, part.bottom)};
    }
};

void Add(Span &span, const Picture &picture, const Matrix &place, Geometry::Lines lines)
{
    if (Rect box = picture.Box(place, lines == Geometry::Lines::Counted); box != Rect{})
        span.Add(box);
    if (!picture.hasWords)
        return;
    if (picture.words)
        span.Add(place.BoxOf(TextLayout::Bounds(*picture.words)));
    for (const Picture::Part &part : picture.parts)
        if (part.picture->hasWords)
            Add(span, *part.picture, place * part.place, lines);
}

void Add(Span &span, const Clip &clip, const Matrix &place, Geometry::Lines lines)
{
    if (auto *field = clip.TextField())
        span.Add(place.BoxOf({0, 0, field->width, field->height}));
    for (const Picture *picture : {clip.Shown(), clip.Lines()})
        if (picture)
            Add(span, *picture, place, lines);
    for (const Clip *child : clip.Children())
        Add(span, *child, place * child->Place(), lines);
}

bool OnLine(Point p, Point from, Point to, double reach)
{
    Point along{to.x - from.x, to.y - from.y}, way{p.x - from.x, p.y - from.y};
    double length = along.x * along.x + along.y * along.y;
    double part = length > 0 ? std::clamp((way.x * along.x + way.y * along.y) / length, 0.0, 1.0) : 0;
    return std::hypot(way.x - part * along.x, way.y - part * along.y) <= reach;
}

bool Hits(const Path &path, Point p)
{
    if (path.fill.kind != Paint::Kind::None) {
        int crossed = 0, wound = 0; // by a ray to the right
        for (const auto &line : path.Outline())
            for (size_t i = 0; i < line.size(); ++i) {
                Point from = line[i], to = line[i + 1 < line.size() ? i + 1 : 0];
                if ((from.y <= p.y) == (to.y <= p.y) || p.x >= from.x + (p.y - from.y) * (to.x - from.x) / (to.y - from.y))
                    continue;
                ++crossed;
                wound += to.y > from.y ? 1 : -1;
            }
        if (path.evenOdd ? crossed % 2 : wound)
            return true;
    }
    if (path.lineWidth > 0 && path.line.kind != Paint::Kind::None)
        for (const auto &line : path.Outline())
            for (size_t i = 1; i < line.size(); ++i)
                if (OnLine(p, line[i - 1], line[i], path.lineWidth / 2))
                    return true;
    return false;
}

bool Hits(const Picture &picture, Point p)
{
    const Rect &box = picture.boxWithLines;
    if (!picture.hasWords && (p.x < box.left || p.x > box.right || p.y < box.top || p.y > box.bottom))
        return false;
    if (picture.path)
        return Hits(*picture.path, p);
    if (picture.words)
        return TextLayout::Bounds(*picture.words).Contains(p);
    for (const Picture::Part &part : picture.parts)
        if (auto back = part.place.Inverse(); back && Hits(*part.picture, (*back)(p)))
            return true;
    return false;
}

bool Hits(const Clip &clip, Point p)
{
    if (auto *field = clip.TextField())
        return Rect{0, 0, field->width, field->height}.Contains(p);
    for (const Picture *picture : {clip.Shown(), clip.Lines()})
        if (picture && Hits(*picture, p))
            return true;
    for (const Clip *child : clip.Children())
        if (child->Visible())
            if (auto back = child->Place().Inverse(); back && Hits(*child, (*back)(p)))
                return true;
    return false;
}
}

Point Geometry::Between(Point from, Point to, double part)
{
    return {std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part)};
}

Matrix Geometry::ToStage(const Clip &clip)
{
    Matrix way = clip.Place();
    for (const Clip *above = clip.Parent(); above; above = above->Parent())
        way = above->Place() * way;
    return way;
}

Point Geometry::ToStage(const Clip &clip, Point own)
{
    return ToStage(clip)(own);
}

Point Geometry::FromStage(const Clip &clip, Point stage)
{
    auto back = ToStage(clip).Inverse();
    return back ? (*back)(stage) : Point{}; // flattened: all of it lies at its origin
}

Point Geometry::Convert(Point p, const Clip &from, const Clip &to)
{
    return FromStage(to, ToStage(from, p));
}

Rect Geometry::Box(const Clip &clip, const Matrix &place, Lines lines)
{
    Span span;
    Add(span, clip, place, lines);
    return span.box.left <= span.box.right ? span.box : Rect{place.tx, place.ty, place.tx, place.ty};
}

Rect Geometry::Bounds(const Clip &clip, const Clip &space, Lines lines)
{
    Matrix way;
    const Clip *above = &clip;
    for (; above && above != &space; above = above->Parent())
        way = above->Place() * way;
    if (!above)
        way = ToStage(space).Inverse().value_or(Matrix{0, 0, 0, 0, 0, 0}) * way;
    return Box(clip, way, lines);
}

bool Geometry::HitsBox(const Clip &clip, Point stage)
{
    return Box(clip, ToStage(clip)).Contains(stage);
}

bool Geometry::HitsShape(const Clip &clip, Point stage)
{
    auto back = ToStage(clip).Inverse();
    return back && Hits(clip, (*back)(stage));
}

bool Geometry::BoxesMeet(const Clip &one, const Clip &other)
{
    return Box(one, ToStage(one)).Overlaps(Box(other, ToStage(other)));
}
