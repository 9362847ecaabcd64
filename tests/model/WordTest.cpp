/*
 * Checks that equal words share one stored text, down to its address, and that a text falls back
 * to its first language when the index is out of range or the translation is empty, as language 3
 * is here.
 */
#include "model/Word.h"
#include "model/Texts.h"
#include <gtest/gtest.h>

TEST(Word, IsOneTextForAllThatSayIt)
{
    Word name = "PIEDRA2";
    EXPECT_EQ(name, Word(std::string("PIEDRA") + "2"));
    EXPECT_EQ(&name.Text(), &Word("PIEDRA2").Text());
    EXPECT_FALSE(name == "piedra2");
    EXPECT_TRUE(Word().empty());
    EXPECT_EQ(Word(), Word(""));
}

TEST(Texts, FallBackToSpanish)
{
    Texts texts{"piedra", "stone", ""};
    for (auto [language, expected] :
         {std::pair(0, "piedra"), {1, "piedra"}, {2, "stone"}, {3, "piedra"}, {7, "piedra"}, {-1, "piedra"}}) {
        Engine::curLanguageIndex = language;
        EXPECT_EQ(Shown(texts), expected);
    }
    EXPECT_EQ(Shown({}), "");
}
