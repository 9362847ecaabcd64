/*
 * Tests the loading of translation tables, written as tab-separated files into a passing folder,
 * and the no-break spaces that keep dashes and other signs from beginning a line.
 */
#include "text/Translations.h"
#include "TestFolder.h"
#include <fstream>
#include <gtest/gtest.h>

TEST(Translations, HoldSignsToTheWordBeforeThem)
{
    TestFolder folder;
    // The stream is a temporary, closed at the end of the statement, so Load finds the whole file.
    std::ofstream(folder / "POZO.tsv") << "Spanish\tRuso\nUn muñeco.\tЛицо — вылитый Зорво …\n¡Hola!\tПривет! — И тебе!\n"
                                       << "¿Qué?\tQuoi ?\n";
    ASSERT_EQ(Translations::Load(folder.path), "");
    EXPECT_EQ(Translations::Find("Un muñeco.", "POZO")->at(1), "Лицо\u00a0— вылитый Зорво\u00a0…");
    EXPECT_EQ(Translations::Find("¡Hola!", "POZO")->at(1), "Привет! —\u00a0И тебе!"); // another voice may begin a line
    EXPECT_EQ(Translations::Find("¿Qué?", "POZO")->at(1), "Quoi\u00a0?");
}

TEST(Translations, ATableWithoutItsHeadIsNamed)
{
    TestFolder folder;
    std::ofstream(folder / "POZO.tsv") << "Un muñeco.\tA doll.\n";
    EXPECT_NE(Translations::Load(folder.path).find("POZO.tsv: the first row has to name the languages"), std::string::npos);
}
