/*
 * These tests cover the conversions between numbers and text, the handling of UTF-8 by characters,
 * and Value, which holds one of several kinds of thing. Number rules stand in tables of input and
 * expected result, backed by a run over random numbers that are written and read back. The Value
 * tests check that the kinds do not pass for one another and that copies share their list.
 */
#include "runtime/Text.h"
#include "runtime/Value.h"
#include <bit>
#include <cmath>
#include <gtest/gtest.h>
#include <limits>
#include <random>

static constexpr double Infinite = std::numeric_limits<double>::infinity();

TEST(Text, WritesNumbersInTheirShortestForm)
{
    const struct
    {
        // Numbers are written as JavaScript does it: plain digits from 0.000001 to below 1e21, an
        // exponent outside that range. Minus zero loses its sign, and 0.1 + 0.2 needs all 17
        // digits to read back the same.
        double number;
        const char *text;
    } cases[] = {{3, "3"},
                 {-2.5, "-2.5"},
                 {0, "0"},
                 {-0.0, "0"},
                 {0.1 + 0.2, "0.30000000000000004"},
                 {100, "100"},
                 {123456.789, "123456.789"},
                 {0.000001, "0.000001"},
                 {0.00000123, "0.00000123"},
                 {1e-7, "1e-7"},
                 {-1.5e-9, "-1.5e-9"},
                 {1e20, "100000000000000000000"},
                 {1e21, "1e+21"},
                 {1.25e300, "1.25e+300"},
                 {NAN, "NaN"},
                 {-Infinite, "-Infinity"}};
    for (const auto &c : cases)
        EXPECT_EQ(Text::FromNumber(c.number), c.text);
}

TEST(Text, NumbersReadBackTheSame)
{
    // A fixed seed, so a failure comes back in the next run.
    std::mt19937_64 random(7);
    for (int i = 0; i < 20000; i++) {
        // Any 64 bits make a double, which reaches tiny and huge numbers alike. NaN is let off
        // because it equals nothing, not even itself.
        const auto number = std::bit_cast<double>(random());
        ASSERT_TRUE(std::isnan(number) || Text::ToNumber(Text::FromNumber(number)) == number) << number;
    }
    for (double number : {Infinite, -Infinite, 5e-324, 1.7976931348623157e308})
        EXPECT_EQ(Text::ToNumber(Text::FromNumber(number)), number);
}

TEST(Text, ReadsNumbers)
{
    const struct
    {
        const char *text;
        // "whole" is for ToNumber, which needs the entire text to be a number; "leading" is for
        // LeadingNumber, which stops where the number ends. So "0x1F" is 31 to the one and 0 to
        // the other, and an empty text is 0 or nothing.
        std::optional<double> whole, leading;
    } cases[] = {{"12", 12, 12},  {" \t-1.5e3\r\n", -1500, -1500},
                 {"+.5", .5, .5}, {"5.", 5, 5},
                 {"", 0, {}},     {"  ", 0, {}},
                 {"0x1F", 31, 0}, {"0x", {}, 0},
                 {"0x1G", {}, 0}, {"7abc", {}, 7},
                 {"7 8", {}, 7},  {"1e", {}, 1},
                 {"abc", {}, {}}, {"-", {}, {}},
                 {"+-1", {}, {}}, {"inf", {}, {}},
                 {"NaN", {}, {}}, {"1,5", {}, 1}};
    for (const auto &c : cases) {
        EXPECT_EQ(Text::ToNumber(c.text), c.whole) << c.text;
        EXPECT_EQ(Text::LeadingNumber(c.text), c.leading) << c.text;
    }
}

TEST(Text, RoundsHalvesUpwards)
{
    EXPECT_EQ(Text::Round(2.5), 3);
    // Halves go towards the larger number, where std::round would give -3.
    EXPECT_EQ(Text::Round(-2.5), -2);
    EXPECT_EQ(Text::Round(-2.6), -3);
}

TEST(Text, CountsCharacters)
{
    // Five characters in nine bytes.
    EXPECT_EQ(Text::Length("¿Дом?"), 5u);
    EXPECT_EQ(Text::First("ñandú", 1), "ñ");
    EXPECT_EQ(Text::First("ñandú", 5), "ñandú");
    EXPECT_EQ(Text::First("ñandú", 9), "ñandú");
    EXPECT_EQ(Text::First("ñandú", 0), "");
}

TEST(Text, ChangesCaseInAllLanguages)
{
    // ÷ lies 32 above ×, like a small letter above its capital, so a plain shift would change it.
    // ÿ and ё have their capitals at other distances.
    const char *small = "añejo ça où œuvre ÷ ÿ über ёлка яблоко 10";
    const char *capital = "AÑEJO ÇA OÙ ŒUVRE ÷ Ÿ ÜBER ЁЛКА ЯБЛОКО 10";
    EXPECT_EQ(Text::Upper(small), capital);
    EXPECT_EQ(Text::Lower(capital), small);
    EXPECT_EQ(Text::Upper("straße — ×"), "STRAßE — ×");
}

TEST(Text, SplitsAndReplaces)
{
    using Pieces = std::vector<std::string>;
    // There is one piece more than there are separators, so an empty text still gives one.
    EXPECT_EQ(Text::Split("", "|"), Pieces{""});
    EXPECT_EQ(Text::Split("a||b|", "|"), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(Text::Split("N_%3", "_%"), (Pieces{"N", "3"}));
    // An empty separator cuts nothing.
    EXPECT_EQ(Text::Split("ab", ""), Pieces{"ab"});
    // The search goes on behind each replacement: "aa" becomes "b" and one "a" is left. Searching
    // the replacement again would never end in the next line.
    EXPECT_EQ(Text::ReplaceAll("aaa", "aa", "b"), "ba");
    EXPECT_EQ(Text::ReplaceAll("a;b;c", ";", ";;"), "a;;b;;c");
}

TEST(Value, UnsetFalseZeroAndEmptyDiffer)
{
    // Each equals only itself, with no conversion between kinds.
    const Value values[] = {{}, false, 0, ""};
    const char *joined[] = {"undefined", "false", "0", ""};
    for (int i = 0; i < 4; i++) {
        EXPECT_EQ(values[i].Joined(), joined[i]);
        for (int other = 0; other < 4; other++)
            EXPECT_EQ(values[i] == values[other], i == other);
    }
    EXPECT_TRUE(Value(static_cast<Object *>(nullptr)).IsNone());
}

TEST(Value, ListsAreShared)
{
    auto list = std::make_shared<Value::List>();
    const Value one = list, other = one;
    list->push_back("new");
    EXPECT_EQ(*other.Items()->at(0).Text(), "new");
    EXPECT_EQ(one, other);
    // Lists are equal only if they are the same object; a copy with the same items is not.
    EXPECT_FALSE(one == Value(std::make_shared<Value::List>(*list)));
}
