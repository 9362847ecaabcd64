#include "House.h"
#include "rooms/AllTexts.h"
#include "runtime/Drawing.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include "screens/Conversation.h"
#include "text/Remarks.h"
#include "text/Translations.h"
#include <algorithm>

// What saved games, variables and task values would take for a sign of theirs.
static std::string_view SignIn(std::string_view text)
{
    for (std::string_view sign : {"|", "#@&", "%&%", "_%", "_&", "_#", "<", ">", "\r", "\n"})
        if (Text::Contains(text, sign))
            return sign;
    return text.starts_with('*') ? "*" : "";
}

TEST_F(House, TextsStandInAllLanguages)
{
    for (const std::string &slip : FindTextSlips())
        ADD_FAILURE() << slip;
}

TEST_F(House, RemarksOfPoolsNeedTheirRowsToo)
{
    Engine::GetMessageGroup("NADA").CreateMessage("Así no.");
    const std::vector<std::string> slips = FindTextSlips();
    ASSERT_EQ(slips.size(), 1u);
    EXPECT_EQ(slips[0], "texts/everywhere.tsv lacks these rows:\nAsí no.\t\t\t\t\t\t");
}

// The talk comes back to its question.
TEST_F(House, TextsToChooseFromAreMissedToo)
{
    Engine::curScene = Engine::FindScene("CUARTO_COCO");
    Block &question = Engine::DialogRunner->AddBlock("PREGUNTA");
    question.NextBlock = "PREGUNTA";
    question.AddOption("¿Sabes volar?", "");
    question.AddOptionReply("Un poquito.");
    EXPECT_EQ(FindTextSlips(), std::vector<std::string>{"texts/CUARTO_COCO.tsv lacks these rows:\n"
                                                        "¿Sabes volar?\t\t\t\t\t\t\n"
                                                        "Un poquito.\t\t\t\t\t\t"});
}

TEST_F(House, RowsOfTextsAreWholeAndSaid)
{
    auto uses = AllTexts();
    const auto isSaidIn = [&](const std::string &table, const std::string &text) {
        const std::vector<SaidText> &texts = uses[table];
        return std::any_of(texts.begin(), texts.end(), [&](const SaidText &use) { return use.Text == text; });
    };
    for (const auto &[table, rows] : Translations::Tables())
        for (const auto &[spanish, texts] : rows) {
            std::string row = table + ".tsv, " + spanish;
            bool isSaid = table == "everywhere" ? std::any_of(uses.begin(), uses.end(),
                                                              [&](const auto &one) { return isSaidIn(one.first, spanish); })
                                                : isSaidIn(table, spanish);
            EXPECT_TRUE(isSaid) << row << ": nobody says that there";
            EXPECT_EQ(texts.size(), 7u) << row;
            for (const std::string &text : texts) {
                EXPECT_FALSE(text.empty()) << row;
                EXPECT_EQ(SignIn(text), "") << row << ": " << text;
            }
        }
}

TEST_F(House, DrawnTextsFitTheirBoxesInAllLanguages)
{
    const auto expectToFit = [](const Drawing &drawing, const Words &words) {
        if (words.box.Width() <= 0) // one line, as long as it likes
            return;
        for (int language = 1; language <= 7; language++) {
            Engine::curLanguageIndex = language;
            const TextLayout::Layout &text = TextLayout::Measure(words);
            EXPECT_TRUE(text.width <= words.box.Width() && text.height <= words.box.Height())
                << drawing.file << ": " << TextLayout::WordsToShow(words.text, words.drawnIn);
        }
    };
    for (const Drawing *drawing : Drawings::All())
        EachDrawnText(*drawing, [&](const Words &words) { expectToFit(*drawing, words); });
}
