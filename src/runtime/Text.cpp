#include "runtime/Text.h"
#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>

static bool BeginsCharacter(char byte)
{
    return (byte & 0xC0) != 0x80;
}

size_t Text::Length(std::string_view text)
{
    size_t length = 0;
    for (char byte : text)
        length += BeginsCharacter(byte);
    return length;
}

std::string Text::First(std::string_view text, size_t characters)
{
    size_t end = 0;
    while (end < text.size() && (!BeginsCharacter(text[end]) || characters-- > 0))
        end++;
    return std::string(text.substr(0, end));
}

// The capitals of our seven languages, and how far from them their small letters stand.
static constexpr struct
{
    int first, last, toSmall;
} Capitals[] = {{'A', 'Z', 32},     {0xC0, 0xD6, 32},     {0xD8, 0xDE, 32}, // À to Ö, Ø to Þ
                {0x152, 0x152, 1},  {0x178, 0x178, -121},                   // Œ, Ÿ
                {0x400, 0x40F, 80}, {0x410, 0x42F, 32}};                    // Cyrillic

static int InOtherCase(int letter, bool small)
{
    for (const auto &range : Capitals) {
        const int capital = small ? letter : letter - range.toSmall;
        if (capital >= range.first && capital <= range.last)
            return small ? letter + range.toSmall : capital;
    }
    return letter;
}

// All these letters take one byte or two, and the same number in both cases.
static std::string InCase(std::string_view text, bool small)
{
    std::string result(text);
    for (size_t i = 0; i < result.size(); i++) {
        if (uint8_t(result[i]) < 0x80) {
            result[i] = char(InOtherCase(result[i], small));
        } else if ((result[i] & 0xE0) == 0xC0 && i + 1 < result.size()) {
            const int letter = InOtherCase((result[i] & 0x1F) << 6 | (result[i + 1] & 0x3F), small);
            result[i] = char(0xC0 | letter >> 6);
            result[++i] = char(0x80 | (letter & 0x3F));
        }
    }
    return result;
}

std::string Text::Upper(std::string_view text)
{
    return InCase(text, false);
}

std::string Text::Lower(std::string_view text)
{
    return InCase(text, true);
}

std::vector<std::string> Text::Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    size_t end;
    while (!separator.empty() && (end = text.find(separator)) != text.npos) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string Text::Join(const std::vector<std::string> &pieces, std::string_view separator)
{
    std::string text;
    for (const std::string &piece : pieces) {
        if (&piece != &pieces.front())
            text += separator;
        text += piece;
    }
    return text;
}

bool Text::Contains(std::string_view text, std::string_view part)
{
    return text.find(part) != text.npos;
}

std::string Text::ReplaceAll(std::string_view text, std::string_view what, std::string_view with)
{
    return Join(Split(text, what), with);
}

// The C++ library of the browser build reads and writes whole numbers only.
#ifdef __cpp_lib_to_chars
std::optional<double> Text::TakeDigits(std::string_view &text)
{
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc())
        return std::nullopt;
    text.remove_prefix(end - text.data());
    return number;
}

static std::string Shortest(double number)
{
    char shortest[32];
    return {shortest, std::to_chars(shortest, std::end(shortest), number, std::chars_format::scientific).ptr};
}
#else
std::optional<double> Text::TakeDigits(std::string_view &text)
{
    if (text.starts_with('+'))
        return std::nullopt;
    const std::string digits(text.substr(0, text.find_first_not_of("0123456789.eE+-")));
    char *end = nullptr;
    const double number = std::strtod(digits.c_str(), &end);
    if (end == digits.c_str() || std::isinf(number))
        return std::nullopt;
    text.remove_prefix(end - digits.c_str());
    return number;
}

// Up to fifteen digits survive the way into a number and back: without the zeros behind them they are the fewest.
static std::string Shortest(double number)
{
    char text[32];
    for (int digits = 15; digits <= 17; digits++) {
        std::snprintf(text, sizeof text, "%.*e", digits - 1, number);
        if (std::strtod(text, nullptr) == number)
            break;
    }
    std::string shortest = text;
    const size_t e = shortest.find('e'), last = shortest.find_last_not_of(".0", e - 1);
    return shortest.erase(last + 1, e - last - 1);
}
#endif

std::string Text::FromNumber(double number)
{
    if (std::abs(number) < 1e15 && std::trunc(number) == number) // most are whole
        return std::to_string(int64_t(number));
    if (std::isnan(number))
        return "NaN";
    const std::string sign = number < 0 ? "-" : "";
    if (std::isinf(number))
        return sign + "Infinity";

    // The fewest digits that read back the same, as "d.ddde+XX". Where the point belongs is up to us.
    std::string digits = Shortest(std::fabs(number));
    const size_t e = digits.find('e');
    const int point = std::stoi(digits.substr(e + 1)) + 1; // digits before it
    digits.resize(e);
    if (e > 1)
        digits.erase(1, 1);
    const int count = int(digits.size());

    if (point > 21 || point < -5) {
        const int exponent = point - 1;
        return sign + digits.substr(0, 1) + (count > 1 ? "." + digits.substr(1) : "") + (exponent < 0 ? "e" : "e+") +
               std::to_string(exponent);
    }
    if (point <= 0)
        return sign + "0." + std::string(-point, '0') + digits;
    if (point >= count)
        return sign + digits + std::string(point - count, '0');
    return sign + digits.substr(0, point) + "." + digits.substr(point);
}

static constexpr std::string_view Blanks = " \t\n\v\f\r";

// The number with which a text begins; the text is moved past it.
static std::optional<double> TakeNumber(std::string_view &text)
{
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+'))
        text.remove_prefix(1);

    double number = std::numeric_limits<double>::infinity();
    if (text.starts_with("Infinity")) {
        text.remove_prefix(8);
    } else {
        // from_chars would also take "inf", "nan" and another sign.
        if (text.empty() || !Text::Contains("0123456789.", text.substr(0, 1)))
            return std::nullopt;
        const auto digits = Text::TakeDigits(text);
        if (!digits)
            return std::nullopt;
        number = *digits;
    }
    return negative ? -number : number;
}

std::optional<double> Text::ToNumber(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    text = text.substr(0, text.find_last_not_of(Blanks) + 1);
    if (text.empty())
        return 0;
    if (text.starts_with("0x") || text.starts_with("0X")) {
        uint64_t number = 0;
        const auto [end, error] = std::from_chars(text.data() + 2, text.data() + text.size(), number, 16);
        return error == std::errc() && end == text.data() + text.size() ? std::optional(double(number)) : std::nullopt;
    }
    const auto number = TakeNumber(text);
    return text.empty() ? number : std::nullopt;
}

std::optional<double> Text::LeadingNumber(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    return TakeNumber(text);
}

double Text::Round(double number)
{
    return std::floor(number + 0.5);
}
