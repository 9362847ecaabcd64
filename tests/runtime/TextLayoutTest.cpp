/*
 * These tests cover how text is cut into lines, how large it becomes and where it stands. They
 * mostly take the room for a line from Measure itself, so that a line fits exactly or misses by a
 * little, and then compare the lines that come out. The fixture opens the font before each of its
 * tests; the Font test goes without it because there Open has to fail.
 */
#include "runtime/TextLayout.h"
#include <fstream>
#include <gtest/gtest.h>

using TextLayout::Measure;

namespace {
class TextLayoutTest : public testing::Test
{
    // Open returns an empty text on success and a message otherwise. ASSERT keeps the test from
    // measuring without a font.
    void SetUp() override { ASSERT_EQ(TextLayout::Open(), ""); }
};

std::vector<std::string> Lines(const TextLayout::Layout &layout)
{
    std::vector<std::string> lines;
    for (const TextLayout::Line &line : layout.lines)
        lines.push_back(line.text);
    return lines;
}

std::vector<std::string> Lines(std::string_view text, double wrapWidth = 0)
{
    // A width of 0 means no wrapping, so only line ends in the text cut it.
    return Lines(Measure(text, 20, wrapWidth));
}
using Expected = std::vector<std::string>;
}

TEST_F(TextLayoutTest, EveryKindOfLineEndEndsOneLine)
{
    EXPECT_EQ(Lines("uno\rdos\ntres\r\ncuatro\n\ncinco"), (Expected{"uno", "dos", "tres", "cuatro", "", "cinco"}));
    EXPECT_EQ(Lines(""), Expected{""});
    EXPECT_EQ(Lines("uno\n"), (Expected{"uno", ""}));
}

TEST_F(TextLayoutTest, WrapAtWords)
{
    double room = Measure("una vieja llave", 20).width;
    EXPECT_EQ(Lines("una vieja llave", room), Expected{"una vieja llave"});
    // A tenth too little sends the last word down. The space stays at the end of the line before
    // it.
    EXPECT_EQ(Lines("una vieja llave", room - .1), (Expected{"una vieja ", "llave"}));
    EXPECT_EQ(Lines("Где же она может быть?", Measure("может быть?", 20).width), (Expected{"Где же она ", "может быть?"}));
    EXPECT_EQ(Lines("aaaa", Measure("aaa", 20).width), (Expected{"aaa", "a"})) << "a word longer than the line is cut";
    EXPECT_EQ(Lines("abc", 1), (Expected{"a", "b", "c"})) << "however narrow, each line takes a letter";
}

TEST_F(TextLayoutTest, BreakWhereAReaderWould)
{
    // The room is exactly as wide as the first text, which would therefore fit on one line.
    auto In = [](const char *line, const char *text) { return Lines(text, Measure(line, 20).width); };
    EXPECT_EQ(In("Mais promets-", "Mais promets-nous"), (Expected{"Mais ", "promets-nous"}));
    EXPECT_EQ(In("promets-", "promets-nous"), (Expected{"promets-", "nous"})) << "only a word longer than the line";
    // "la" would still fit above, but goes down so that "puerta" has company.
    EXPECT_EQ(In("Una vieja llave abre la", "Una vieja llave abre la puerta"), (Expected{"Una vieja llave abre ", "la puerta"}))
        << "no word is left alone";
}

TEST_F(TextLayoutTest, CentredLinesAreEquallyLong)
{
    // Words bring their own room, the width of the box, and the anchor decides how the lines are
    // shared out.
    auto In = [](const std::string &text, double width, Words::Anchor anchor) {
        return Lines(Measure(Words{.text = text, .box = {0, 0, width, 60}, .anchor = anchor, .size = 20}));
    };
    const std::string text = "Una vieja llave abre la puerta";
    const double width = Measure("Una vieja llave abre la", 20).width;
    EXPECT_EQ(In(text, width, Words::Anchor::Start), (Expected{"Una vieja llave abre ", "la puerta"}));
    // Filling the first line gives 21 and 9 characters; centred words break one word earlier, at
    // 16 and 14.
    EXPECT_EQ(In(text, width, Words::Anchor::Middle), (Expected{"Una vieja llave ", "abre la puerta"}));
    EXPECT_EQ(In("Bibliotecarias, sí", Measure("Bibliotecarias,", 20).width, Words::Anchor::Middle),
              (Expected{"Bibliotecarias, ", "sí"}))
        << "no word is cut for it";
}

TEST_F(TextLayoutTest, MeasureTheSameOnEveryMachine)
{
    // Taken from the font's own tables: 2048 units to its size.
    EXPECT_NEAR(Measure("H", 2048).width, 1475, .01);
    EXPECT_NEAR(Measure("Ж", 2048).width, 2020, .01);
    // The last two arguments each choose another form of the letter, with a width of its own.
    EXPECT_NEAR(Measure("Ж", 2048, 0, true).width, 2275, .01);
    EXPECT_NEAR(Measure("Ж", 2048, 0, false, true).width, 1950, .01);
    // Twice the size is exactly twice as wide, so no width may be rounded on the way.
    EXPECT_NEAR(Measure("Bárbara ama", 13).width * 2, Measure("Bárbara ama", 26).width, 1e-9);
    // Two lines of 26 each, 1.3 times the size.
    EXPECT_DOUBLE_EQ(Measure("una\ndos", 20).height, 52);
}

TEST_F(TextLayoutTest, StandWhereTheirAnchorIs)
{
    Words words{.text = "llave", .at = {100, 50}, .anchor = Words::Anchor::Middle, .size = 10};
    double width = Measure("llave", 10).width;
    // Half the width lies on each side of 100. The top is one size above 50, at 40, and the line
    // is 13 high, which gives 53.
    EXPECT_EQ(TextLayout::Bounds(words), (Rect{100 - width / 2, 40, 100 + width / 2, 53}));
    // Bounds must measure the words shown, "key", and not those written in the drawing. The
    // function stays set after this test but changes no text other than "llave".
    TextLayout::WordsToShow = [](const std::string &spanish, const std::string &) {
        return spanish == "llave" ? std::string("key") : spanish;
    };
    EXPECT_LT(TextLayout::Bounds(words).Width(), width);
}

TEST(Font, SaysWhichFileIsMissingOrBroken)
{
    EXPECT_EQ(TextLayout::Open("/nowhere/Andika-Regular.ttf"), "/nowhere/Andika-Regular.ttf: the font's file is missing");
    std::string broken = testing::TempDir() + "Broken-Regular.ttf";
    std::ofstream(broken) << "no font";
    EXPECT_EQ(TextLayout::Open(broken), broken + ": the font's file is broken");
}
