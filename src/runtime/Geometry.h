#pragma once
#include <optional>

class Clip;

struct Point
{
    double x = 0, y = 0;
    bool operator==(const Point &) const = default;
};

struct Rect;

// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix
{
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator()(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    static Matrix Turn(double degrees);          // clockwise; edges stay exactly upright at right angles
    Matrix operator*(const Matrix &inner) const; // inner first
    Rect BoxOf(const Rect &box) const;           // the box round it
    std::optional<Matrix> Inverse() const;       // none when it flattens everything
    bool IsUpright() const { return b == 0 && c == 0; }
    bool operator==(const Matrix &) const = default;
};

// Left and top edge belong to it, right and bottom do not. A new one is empty and holds nothing.
struct Rect
{
    double left = 0, top = 0, right = 0, bottom = 0;

    double Width() const { return right - left; }
    double Height() const { return bottom - top; }
    bool IsEmpty() const { return !(right > left && bottom > top); }
    bool Contains(Point p) const { return p.x >= left && p.x < right && p.y >= top && p.y < bottom; }
    bool Overlaps(const Rect &other) const; // boxes that only touch do not
    Point Centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
    void Add(const Rect &other); // an empty one adds nothing
    bool operator==(const Rect &) const = default;
};

// Measuring clips. All of it is right at once after any change, for hidden clips and rooms out of view too.
// Neither visibility nor alpha of the tested clip or of anything above it matters.
namespace Geometry {
Point Between(Point from, Point to, double part); // of the way

enum class Lines
{
    Counted,
    LeftOut
};

Matrix ToStage(const Clip &clip); // from the clip's own coordinates to those of the stage
Point ToStage(const Clip &clip, Point own);
Point FromStage(const Clip &clip, Point stage);
Point Convert(Point p, const Clip &from, const Clip &to);

// The box round all that the clip holds, hidden parts included, in the coordinates of another clip.
// What draws nothing has an empty box at its origin.
Rect Bounds(const Clip &clip, const Clip &space, Lines lines = Lines::Counted);
Rect Box(const Clip &clip, const Matrix &place, Lines lines = Lines::Counted); // the same under any matrix

bool HitsBox(const Clip &clip, Point stage);
bool HitsShape(const Clip &clip, Point stage); // what is drawn; hidden parts inside do not hit, a text field hits with its box
bool BoxesMeet(const Clip &one, const Clip &other);
}
