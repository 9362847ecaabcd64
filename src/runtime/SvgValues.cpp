#include "runtime/SvgValues.h"
#include "runtime/SvgPath.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <numbers>

namespace {
constexpr double framesPerSecond = 25;

struct Colour
{
    std::string_view name;
    uint32_t rgb;
};
constexpr Colour colours[] = {
    {"aqua", 0x00ffff},      {"beige", 0xf5f5dc},     {"black", 0x000000},     {"blue", 0x0000ff},      {"brown", 0xa52a2a},
    {"chocolate", 0xd2691e}, {"coral", 0xff7f50},     {"crimson", 0xdc143c},   {"cyan", 0x00ffff},      {"darkblue", 0x00008b},
    {"darkgray", 0xa9a9a9},  {"darkgreen", 0x006400}, {"darkred", 0x8b0000},   {"fuchsia", 0xff00ff},   {"gold", 0xffd700},
    {"gray", 0x808080},      {"green", 0x008000},     {"grey", 0x808080},      {"indigo", 0x4b0082},    {"ivory", 0xfffff0},
    {"khaki", 0xf0e68c},     {"lavender", 0xe6e6fa},  {"lightblue", 0xadd8e6}, {"lightgray", 0xd3d3d3}, {"lime", 0x00ff00},
    {"magenta", 0xff00ff},   {"maroon", 0x800000},    {"navy", 0x000080},      {"olive", 0x808000},     {"orange", 0xffa500},
    {"orchid", 0xda70d6},    {"pink", 0xffc0cb},      {"plum", 0xdda0dd},      {"purple", 0x800080},    {"red", 0xff0000},
    {"salmon", 0xfa8072},    {"sienna", 0xa0522d},    {"silver", 0xc0c0c0},    {"skyblue", 0x87ceeb},   {"tan", 0xd2b48c},
    {"teal", 0x008080},      {"tomato", 0xff6347},    {"turquoise", 0x40e0d0}, {"violet", 0xee82ee},    {"wheat", 0xf5deb3},
    {"white", 0xffffff},     {"yellow", 0xffff00},
};
}

std::string_view Svg::Trim(std::string_view text)
{
    size_t first = text.find_first_not_of(" \t\r\n");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

std::vector<std::string_view> Svg::Pieces(std::string_view text)
{
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        size_t end = std::min(text.find(';'), text.size());
        if (std::string_view piece = Trim(text.substr(0, end)); !piece.empty())
            pieces.push_back(piece);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

bool Svg::Read(std::string_view text, double &number)
{
    Scanner scanner(text);
    auto value = scanner.Number();
    std::string_view unit = scanner.Word();
    if (!value || !(unit.empty() || unit == "px") || !scanner.AtEnd())
        return false;
    number = *value;
    return true;
}

bool Svg::Read(std::string_view text, int &number)
{
    text = Trim(text);
    int value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    number = value;
    return true;
}

bool Svg::Read(std::string_view text, std::vector<double> &numbers)
{
    Scanner scanner(text);
    std::vector<double> values;
    while (!scanner.AtEnd())
        if (auto value = scanner.Number())
            values.push_back(*value);
        else
            return false;
    numbers = std::move(values);
    return true;
}

bool Svg::Read(std::string_view text, std::vector<Frames> &frames)
{
    std::vector<Frames> spans;
    for (text = Trim(text); !text.empty(); text = Trim(text)) {
        std::string_view span = text.substr(0, text.find_first_of(" \t\r\n"));
        text.remove_prefix(span.size());
        Frames read;
        size_t dash = std::min(span.find('-'), span.size());
        if (!Read(span.substr(0, dash), read.first))
            return false;
        read.last = read.first;
        if (dash < span.size() && !Read(span.substr(dash + 1), read.last))
            return false;
        if (read.first < 1 || read.last < read.first)
            return false;
        spans.push_back(read);
    }
    std::sort(spans.begin(), spans.end(), [](const Frames &a, const Frames &b) { return a.first < b.first; });
    frames = std::move(spans);
    return !frames.empty();
}

bool Svg::Read(std::string_view text, std::vector<Drawing::Label> &labels)
{
    std::vector<Drawing::Label> read;
    for (std::string_view piece : Pieces(text)) {
        size_t colon = piece.rfind(':'), dash = std::min(piece.find('-', colon), piece.size());
        Drawing::Label label;
        if (colon == piece.npos || !Read(piece.substr(colon + 1, dash - colon - 1), label.frame) || label.frame < 1)
            return false;
        if (dash < piece.size() && (!Read(piece.substr(dash + 1), label.last) || label.last < label.frame))
            return false;
        label.name = Trim(piece.substr(0, colon));
        read.push_back(std::move(label));
    }
    labels = std::move(read);
    return !labels.empty();
}

bool Svg::ReadKind(std::string_view name, Move::Kind &kind)
{
    constexpr std::string_view names[] = {"translate", "scale", "rotate", "skewX", "skewY"}; // as in Move::Kind
    auto found = std::find(std::begin(names), std::end(names), name);
    if (found == std::end(names))
        return false;
    kind = Move::Kind(found - names);
    return true;
}

bool Svg::ReadMove(Move::Kind kind, std::string_view numbers, Move &move)
{
    std::vector<double> values;
    if (!Read(numbers, values) || values.empty())
        return false;
    using Kind = Move::Kind;
    size_t most = kind == Kind::Rotate ? 3 : kind == Kind::Translate || kind == Kind::Scale ? 2 : 1;
    if (values.size() > most || (most == 3 && values.size() == 2))
        return false;
    move = {kind, {}};
    std::copy(values.begin(), values.end(), move.numbers.begin());
    if (kind == Kind::Scale && values.size() == 1)
        move.numbers[1] = values[0];
    return true;
}

bool Svg::Read(std::string_view text, Matrix &transform)
{
    Matrix matrix;
    for (text = Trim(text); !text.empty(); text = Trim(text)) {
        size_t open = text.find('('), close = text.find(')');
        if (open == text.npos || close == text.npos || close < open)
            return false;
        const std::string_view name = Trim(text.substr(0, open)), numbers = text.substr(open + 1, close - open - 1);
        Move move;
        if (std::vector<double> n; name == "matrix" && Read(numbers, n) && n.size() == 6)
            matrix = matrix * Matrix{n[0], n[1], n[2], n[3], n[4], n[5]};
        else if (ReadKind(name, move.kind) && ReadMove(move.kind, numbers, move))
            matrix = matrix * move.AsMatrix();
        else
            return false;
        text.remove_prefix(close + 1);
        text.remove_prefix(std::min(text.find_first_not_of(" ,\t\r\n"), text.size()));
    }
    transform = matrix;
    return true;
}

bool Svg::Read(std::string_view text, Gradient::Coordinate &coordinate)
{
    Scanner scanner(text);
    auto value = scanner.Number();
    bool percent = scanner.Take('%');
    if (!value || !scanner.AtEnd())
        return false;
    coordinate = {percent ? *value / 100 : *value, percent};
    return true;
}

bool Svg::ReadColour(std::string_view text, uint32_t &rgb)
{
    text = Trim(text);
    if (text.starts_with('#')) {
        uint32_t value = 0;
        auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        if (error != std::errc() || end != text.data() + text.size() || (text.size() != 4 && text.size() != 7))
            return false;
        rgb = text.size() == 7 ? value : ((value & 0xf00) << 8 | (value & 0xf0) << 4 | (value & 0xf)) * 0x11;
        return true;
    }
    if (text.starts_with("rgb(") && text.ends_with(')')) {
        std::vector<double> parts;
        if (!Read(text.substr(4, text.size() - 5), parts) || parts.size() != 3)
            return false;
        rgb = 0;
        for (double part : parts)
            rgb = rgb << 8 | uint32_t(std::lround(std::clamp(part, 0., 255.)));
        return true;
    }
    auto colour = std::find_if(std::begin(colours), std::end(colours), [&](const Colour &each) { return each.name == text; });
    if (colour == std::end(colours))
        return false;
    rgb = colour->rgb;
    return true;
}

bool Svg::ReadTime(std::string_view text, double &frames)
{
    Scanner scanner(text);
    auto value = scanner.Number();
    std::string_view unit = scanner.Word();
    if (!value || !(unit.empty() || unit == "s" || unit == "ms") || !scanner.AtEnd())
        return false;
    double seconds = unit == "ms" ? *value / 1000 : *value;
    frames = std::round(seconds * framesPerSecond * 1e6) / 1e6; // .28 seconds are 7 frames, not a hair more
    return true;
}

Matrix Svg::Move::AsMatrix() const
{
    const auto &n = numbers;
    switch (kind) {
    case Kind::Translate:
        return {1, 0, 0, 1, n[0], n[1]};
    case Kind::Scale:
        return {n[0], 0, 0, n[1], 0, 0};
    case Kind::Rotate:
        return Matrix{1, 0, 0, 1, n[1], n[2]} * Matrix::Turn(n[0]) * Matrix{1, 0, 0, 1, -n[1], -n[2]};
    case Kind::SkewX:
        return {1, 0, std::tan(n[0] * std::numbers::pi / 180), 1, 0, 0};
    case Kind::SkewY:
        break;
    }
    return {1, std::tan(n[0] * std::numbers::pi / 180), 0, 1, 0, 0};
}

std::array<double, 3> Svg::Animation::At(double frame) const
{
    double cycles = std::min((frame - begin) / length, repeats), part = cycles - std::floor(cycles);
    if (part == 0 && cycles >= repeats)
        part = 1; // it stays at the end
    size_t next = std::upper_bound(times.begin(), times.end(), part) - times.begin();
    if (next >= values.size())
        return values.back();
    if (next == 0)
        return values.front();
    double way = (part - times[next - 1]) / (times[next] - times[next - 1]);
    std::array<double, 3> between;
    for (size_t i = 0; i < between.size(); i++)
        between[i] = values[next - 1][i] + way * (values[next][i] - values[next - 1][i]);
    return between;
}
