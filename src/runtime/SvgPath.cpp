#include "runtime/SvgPath.h"
#include "runtime/Text.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>

namespace {
Point operator+(Point a, Point b)
{
    return {a.x + b.x, a.y + b.y};
}
Point operator-(Point a, Point b)
{
    return {a.x - b.x, a.y - b.y};
}
Point operator*(double factor, Point p)
{
    return {factor * p.x, factor * p.y};
}

bool IsLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
}

void Svg::Scanner::SkipGap()
{
    size_t gap = text.find_first_not_of(" ,\t\r\n");
    text.remove_prefix(std::min(gap, text.size()));
}

std::optional<double> Svg::Scanner::Number()
{
    SkipGap();
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    std::optional<double> number = Text::TakeDigits(text);
    if (!number || !std::isfinite(*number))
        return {};
    return number;
}

std::optional<bool> Svg::Scanner::Flag()
{
    SkipGap();
    if (text.empty() || (text[0] != '0' && text[0] != '1'))
        return {};
    bool flag = text[0] == '1';
    text.remove_prefix(1);
    return flag;
}

char Svg::Scanner::Letter()
{
    SkipGap();
    if (text.empty() || !IsLetter(text[0]))
        return 0;
    char letter = text[0];
    text.remove_prefix(1);
    return letter;
}

std::string_view Svg::Scanner::Word()
{
    SkipGap();
    std::string_view word = text.substr(0, std::find_if_not(text.begin(), text.end(), IsLetter) - text.begin());
    text.remove_prefix(word.size());
    return word;
}

bool Svg::Scanner::Take(char sign)
{
    SkipGap();
    if (text.empty() || text[0] != sign)
        return false;
    text.remove_prefix(1);
    return true;
}

bool Svg::Scanner::AtEnd()
{
    SkipGap();
    return text.empty();
}

void Svg::Pen::Begin()
{
    if (!steps.kinds.empty() && steps.kinds.back() == PathSteps::Kind::Close)
        Move(start);
}

void Svg::Pen::Add(PathSteps::Kind kind, std::initializer_list<Point> points)
{
    steps.kinds.push_back(kind);
    steps.points.insert(steps.points.end(), points);
}

void Svg::Pen::Move(Point to)
{
    Add(PathSteps::Kind::Move, {to});
    at = start = to;
}

void Svg::Pen::Line(Point to)
{
    Begin();
    Add(PathSteps::Kind::Line, {to});
    at = to;
}

void Svg::Pen::Curve(Point one, Point two, Point to)
{
    Begin();
    Add(PathSteps::Kind::Curve, {one, two, to});
    at = to;
}

void Svg::Pen::Quadratic(Point control, Point to)
{
    Curve(at + 2. / 3 * (control - at), to + 2. / 3 * (control - to), to);
}

void Svg::Pen::Corner(Point corner, Point to)
{
    constexpr double round = 0.5522847498307936;
    Curve(at + round * (corner - at), to + round * (corner - to), to);
}

// From the two ends to the centre, as the SVG standard works it out; then a curve for each quarter turn or less.
void Svg::Pen::Arc(double rx, double ry, double turn, bool large, bool clockwise, Point to)
{
    rx = std::abs(rx), ry = std::abs(ry);
    if (at == to)
        return;
    if (rx == 0 || ry == 0)
        return Line(to);
    double angle = turn * std::numbers::pi / 180, cosine = std::cos(angle), sine = std::sin(angle);
    Point half = 0.5 * (at - to);
    Point flat{(cosine * half.x + sine * half.y) / rx, (cosine * half.y - sine * half.x) / ry};
    double reach = flat.x * flat.x + flat.y * flat.y;
    if (reach > 1) // too small to span both ends: just large enough
        rx *= std::sqrt(reach), ry *= std::sqrt(reach), flat = 1 / std::sqrt(reach) * flat, reach = 1;
    double aside = std::sqrt((1 - reach) / reach) * (large == clockwise ? -1 : 1);
    Point middle{aside * flat.y, -aside * flat.x}; // on the unit circle's plane
    double from = std::atan2(flat.y - middle.y, flat.x - middle.x), until = std::atan2(-flat.y - middle.y, -flat.x - middle.x);
    double sweep = until - from;
    if (clockwise && sweep < 0)
        sweep += 2 * std::numbers::pi;
    if (!clockwise && sweep > 0)
        sweep -= 2 * std::numbers::pi;

    Matrix place{rx * cosine, rx * sine, -ry * sine, ry * cosine, 0, 0};
    Point centre = 0.5 * (at + to) + place(middle);
    place.tx = centre.x, place.ty = centre.y;
    int parts = std::max(1, int(std::ceil(std::abs(sweep) / (std::numbers::pi / 2) - 1e-9)));
    double part = sweep / parts, handle = 4. / 3 * std::tan(part / 4);
    for (int i = 0; i < parts; i++) {
        double a = from + i * part, b = a + part;
        Point one{std::cos(a) - handle * std::sin(a), std::sin(a) + handle * std::cos(a)};
        Point two{std::cos(b) + handle * std::sin(b), std::sin(b) - handle * std::cos(b)};
        Curve(place(one), place(two), i + 1 == parts ? to : place({std::cos(b), std::sin(b)}));
    }
}

void Svg::Pen::Close()
{
    if (steps.kinds.empty() || steps.kinds.back() == PathSteps::Kind::Close)
        return;
    Add(PathSteps::Kind::Close, {});
    at = start;
}

void Svg::Pen::Ellipse(Point centre, double rx, double ry)
{
    if (rx <= 0 || ry <= 0)
        return;
    const double left = centre.x - rx, top = centre.y - ry, right = centre.x + rx, bottom = centre.y + ry;
    Move({right, centre.y});
    Corner({right, bottom}, {centre.x, bottom});
    Corner({left, bottom}, {left, centre.y});
    Corner({left, top}, {centre.x, top});
    Corner({right, top}, {right, centre.y});
    Close();
}

void Svg::Pen::Box(Point at, double width, double height, double rx, double ry)
{
    if (width <= 0 || height <= 0)
        return;
    rx = std::clamp(rx, 0., width / 2), ry = std::clamp(ry, 0., height / 2);
    const double left = at.x, top = at.y, right = left + width, bottom = top + height;
    if (rx == 0 || ry == 0) {
        Move(at);
        Line({right, top});
        Line({right, bottom});
        Line({left, bottom});
    } else {
        Move({left + rx, top});
        Line({right - rx, top});
        Corner({right, top}, {right, top + ry});
        Line({right, bottom - ry});
        Corner({right, bottom}, {right - rx, bottom});
        Line({left + rx, bottom});
        Corner({left, bottom}, {left, bottom - ry});
        Line({left, top + ry});
        Corner({left, top}, {left + rx, top});
    }
    Close();
}

std::optional<PathSteps> Svg::PathData(std::string_view data)
{
    Scanner scanner(data);
    Pen pen;
    Point control; // of the curve before, for the smooth ones
    char command = 0, before = 0;
    while (!scanner.AtEnd()) {
        if (char letter = scanner.Letter())
            command = letter;
        else if (command == 'M' || command == 'm') // further points after a move are lines
            command = command == 'M' ? 'L' : 'l';
        else if (command == 'Z' || command == 'z')
            return {};
        char kind = command & ~0x20; // as a capital
        if (pen.steps.kinds.empty() && kind != 'M')
            return {};
        bool relative = command != kind;
        Point from = pen.At(), origin = relative ? from : Point{};
        bool good = true;
        auto number = [&] {
            auto value = scanner.Number();
            good = good && value;
            return value.value_or(0);
        };
        auto point = [&] {
            double x = number(), y = number();
            return origin + Point{x, y};
        };
        auto mirrored = [&](const char *after) { return std::strchr(after, before) && before ? 2 * from - control : from; };

        switch (kind) {
        case 'M':
            pen.Move(point());
            break;
        case 'L':
            pen.Line(point());
            break;
        case 'H':
            pen.Line({origin.x + number(), from.y});
            break;
        case 'V':
            pen.Line({from.x, origin.y + number()});
            break;
        case 'C':
        case 'S': {
            Point one = kind == 'C' ? point() : mirrored("CS");
            control = point();
            pen.Curve(one, control, point());
            break;
        }
        case 'Q':
        case 'T':
            control = kind == 'Q' ? point() : mirrored("QT");
            pen.Quadratic(control, point());
            break;
        case 'A': {
            double rx = number(), ry = number(), turn = number();
            auto large = scanner.Flag(), clockwise = scanner.Flag();
            good = good && large && clockwise;
            Point to = point();
            if (good)
                pen.Arc(rx, ry, turn, *large, *clockwise, to);
            break;
        }
        case 'Z':
            pen.Close();
            break;
        default:
            return {};
        }
        if (!good)
            return {};
        before = kind;
    }
    return std::move(pen.steps);
}

std::vector<std::vector<Point>> Svg::Outline(const PathSteps &steps)
{
    Point low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Point &point : steps.points) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    // Small shapes are often shown enlarged.
    double tolerance = std::clamp(std::max(high.x - low.x, high.y - low.y) / 200, 1e-4, 0.1);

    std::vector<std::vector<Point>> outline;
    const Point *next = steps.points.data();
    for (const PathSteps::Kind kind : steps.kinds) {
        if (kind == PathSteps::Kind::Move)
            outline.push_back({*next++});
        else if (std::vector<Point> &line = outline.back(); kind == PathSteps::Kind::Line)
            line.push_back(*next++);
        else if (kind == PathSteps::Kind::Close)
            line.push_back(line.front());
        else {
            Point a = line.back(), b = *next++, c = *next++, d = *next++;
            Point bend = a - 2 * b + c, other = b - 2 * c + d;
            double most = std::sqrt(std::max(bend.x * bend.x + bend.y * bend.y, other.x * other.x + other.y * other.y));
            int parts = std::clamp(int(std::ceil(std::sqrt(0.75 * most / tolerance))), 1, 100);
            for (int i = 1; i < parts; i++) {
                double t = double(i) / parts, u = 1 - t;
                line.push_back(u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d);
            }
            line.push_back(d);
        }
    }
    std::erase_if(outline, [](const std::vector<Point> &line) { return line.size() < 2; });
    for (std::vector<Point> &line : outline)
        line.shrink_to_fit();
    return outline;
}
