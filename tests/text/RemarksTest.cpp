/*
 * Tests the remarks made when things are used on one another in vain. A message group gives its
 * texts in turn, or, under the rule for failed drops, only once the shared ComboCounter has
 * counted enough failures. The tests feed that counter and then ask the group for a message, where
 * an empty text means silence.
 */
#include "text/Remarks.h"
#include "model/Item.h"
#include <gtest/gtest.h>

namespace {
struct Remarks : testing::Test
{
    Engine::MessageGroup &pool = Engine::GetMessageGroup("NADA"), &other = Engine::GetMessageGroup("TERCO");
    Item stone{nullptr, "PIEDRA", 'W'}, well{nullptr, "POZO", 'W'}, tree{nullptr, "ARBOL", 'W'};

    Remarks()
    {
        for (const char *text : {"No.", "Así no.", "Tampoco."})
            pool.CreateMessage(text);
        other.CreateMessage("¡Otra vez!", "Amargo", "Back");
        pool.FallbackGroup = "TERCO";
    }
    // The last argument tells the counter that the use led nowhere.
    static void Fail(Item &item, Item &target, int times)
    {
        while (times-- > 0)
            Engine::ComboCounter.Process(&item, &target, true);
    }
};
}

TEST_F(Remarks, AreToldInTurn)
{
    // The fourth request begins again with the first text.
    for (const char *text : {"No.", "Así no.", "Tampoco.", "No."})
        EXPECT_EQ(pool.GetMessage().Text, text);
    EXPECT_EQ(Engine::GetMessageGroup("MUDO").GetMessage().Text, "");
}

TEST_F(Remarks, ComeAfterFourUsesThatLeadNowhere)
{
    Engine::swComboMessages = pool.swFailedDropRule = true;
    Fail(stone, well, 1);
    // Different targets count together: one and two make three, still too few, and the fourth
    // failure below brings the remark. Giving it uses the count up, so the next request is silent.
    Fail(stone, tree, 2);
    EXPECT_EQ(pool.GetMessage().Text, "");
    Fail(stone, well, 1);
    EXPECT_EQ(pool.GetMessage().Text, "No.");
    EXPECT_EQ(pool.GetMessage().Text, "");

    Fail(stone, well, 4); // always the same: another pool speaks, even when that leads back
    // Both groups now have the rule and name each other as fallback, and the request must still
    // end with a text.
    other.swFailedDropRule = true;
    other.FallbackGroup = "NADA";
    EXPECT_EQ(pool.GetMessage().Position, "Back");
    Fail(stone, well, 3);
    // A use that leads somewhere breaks the row after three failures.
    Engine::ComboCounter.Process(&stone, &tree, false);
    EXPECT_EQ(pool.GetMessage().Text, "");
}
