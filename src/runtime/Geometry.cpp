#include "runtime/Geometry.h"
#include <algorithm>

Matrix Matrix::operator*(const Matrix &inner) const
{
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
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
