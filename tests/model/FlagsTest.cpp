/*
 * Checks what the game remembers: flags, named variables and the hints that depend on them. Flags
 * are kept in a list and are asked for directly or through conditions written as text. Hints use
 * the same flags to note which steps are done, so looking for the current hint can itself set one.
 */
#include "model/Flags.h"
#include "Workshop.h"
#include "interaction/Combination.h"
#include "model/Engine.h"
#include "model/Main.h"

using Flags = Workshop;

TEST_F(Flags, AreSetOnceAndInOrder)
{
    Engine::AddActions("PUSO_LENTES;OTRO_MUNDO;PUSO_LENTES");
    // A flag set twice keeps its first place. Taking away one that is not there changes nothing.
    EXPECT_EQ(Engine::Actions, (std::vector<Word>{"PUSO_LENTES", "OTRO_MUNDO"}));
    Engine::RemoveActions("");
    Engine::RemoveActions("PUSO_LENTES;NADA");
    EXPECT_EQ(Engine::Actions, std::vector<Word>{"OTRO_MUNDO"});
    EXPECT_FALSE(Engine::HasAction(""));
    EXPECT_FALSE(Engine::HasAction("otro_mundo"));
}

TEST_F(Flags, ThatAWatcherWaitsForAreItsSignal)
{
    bucket->AddFriend("CAE")->AddTask("VIGILA", "CHECK_EVENT", "TIMER", "", "")->EnableAction = "CUENTA_ATRAS";
    // Comes after the task is added, so that the watcher is among those collected. The action then
    // serves as its signal and is not kept as a flag.
    Engine::CollectEventScenes();
    Engine::AddAction("CUENTA_ATRAS");
    EXPECT_FALSE(Engine::HasAction("CUENTA_ATRAS"));
}

TEST_F(Flags, AnswerConditionsOfConversations)
{
    Engine::AddActions("OTRO_MUNDO;PUSO_LENTES");
    // The parts between semicolons must all hold, and capitals do not matter in the flags, unlike
    // in HasAction. A prefix counts for its own part only: in DONTHAVE@NADA;NADA the second part
    // demands the flag. A part left empty by a semicolon fails.
    for (auto [conditions, hold] : {std::pair("", true),
                                    {"OTRO_MUNDO", true},
                                    {"otro_mundo", true},
                                    {"HAVE@OTRO_MUNDO;PUSO_LENTES", true},
                                    {"DONTHAVE@otro_mundo", false},
                                    {"DONTHAVE@NADA;NADA", false},
                                    {"have@NADA", true}, // an unknown word
                                    {"OTRO_MUNDO;", false},
                                    {";;", false},
                                    {"@OTRO_MUNDO", true}})
        EXPECT_EQ(Engine::CheckActionConditions(conditions), hold) << conditions;
}

TEST_F(Flags, VariablesAreTexts)
{
    EXPECT_EQ(Engine::GetVar("CUENTA"), std::nullopt);
    Engine::SetVar("CUENTA", 5);
    Engine::SetVar("ABIERTO", true);
    // Replaces the 5, and values come back as text whatever type was set.
    Engine::SetVar("CUENTA", 2.5);
    EXPECT_EQ(Engine::GetVar("CUENTA"), "2.5");
    EXPECT_EQ(Engine::GetVar("ABIERTO"), "true");
    Engine::DeleteVar("CUENTA");
    Engine::DeleteVar("NADA");
    EXPECT_EQ(Engine::GetVar("CUENTA"), std::nullopt);
    EXPECT_EQ(Engine::DynamicVars.size(), 1u);

    Task *task = bucket->AddFriend("CAE")->AddTask("PRIMERO", "DUMMY", "", "", "START");
    EXPECT_EQ(Engine::GetVar("TARGET"), "");
    EXPECT_EQ(Engine::GetVar("DRAGGED_ITEM"), "");
    Inventario::LastItemDragged = lamp;
    task->ParentFriend->TargetItem = table;
    EXPECT_EQ(Engine::GetVar("TARGET_ITEM", task), "MESA");
    EXPECT_EQ(Engine::GetVar("DRAGGED_ITEM", task), "LAMPARA");
    // The story's own DragItem goes before the item last dragged.
    task->ParentFriend->DragItem = chair;
    EXPECT_EQ(Engine::GetVar("DRAGGED_ITEM", task), "SILLA");
}

namespace {
struct Hints : Workshop
{
    Hints()
    {
        // Hints count from 1 in the order they are added. The second argument lists conditions of
        // which one is enough, the third other hints that count as shown along with this one.
        Engine::AddHint("HINT_LLAVE");
        Engine::AddHint("HINT_CUBO", "ROMPIO_CUBO;IN_INVENTORY@CUBO", "HINT_LLAVE;HINT_NADA");
        Engine::AddHint("HINT_POZO", "SALTO_POZO;VOLO_POZO");
    }
    static int Current()
    {
        Engine::FindCurrentHint();
        return Engine::curHintIndex;
    }
};
}

TEST_F(Hints, LeadToTheFirstStepThatIsNotDone)
{
    EXPECT_EQ(Current(), 1);
    Engine::AddAction("HINT_LLAVE");
    EXPECT_EQ(Current(), 2);
    bucket->InInventory = true;
    EXPECT_EQ(Current(), 3);
    // Finding the current hint keeps the finished step as a flag, so that losing the bucket does
    // not bring the step back.
    EXPECT_TRUE(Engine::HasAction("HINT_CUBO")); // the bucket may be gone later
    Engine::AddAction("VOLO_POZO");
    EXPECT_EQ(Current(), 3); // all is done
    EXPECT_FALSE(Engine::HasAction("HINT_POZO"));
}

TEST_F(Hints, NoteWhatEntersTheInventory)
{
    Engine::UpdateInventoryHints();
    EXPECT_FALSE(Engine::HasAction("HINT_CUBO"));
    bucket->InInventory = true;
    // Sets the flag without a search for the current hint.
    Engine::UpdateInventoryHints();
    EXPECT_TRUE(Engine::HasAction("HINT_CUBO"));
}

TEST_F(Hints, TellMoreEachTime)
{
    Clip &hints = *Stage::Root().Child("mcViewHint")->Child("mcHints");
    hints.GoToAndStop(3);
    Engine::ShowHint(); // none was found
    EXPECT_EQ(hints.Frame(), 3);
    Engine::curHintIndex = 2;
    // The outer clip picks the hint by its index, the inner one tells how much is said. It goes
    // one frame further each time and stays at 2.
    for (int level : {1, 2, 2}) {
        Engine::ShowHint();
        EXPECT_EQ(hints.Frame(), 2);
        EXPECT_EQ(hints.ChildAt(0)->Frame(), level);
    }
    EXPECT_TRUE(Engine::HintShown("HINT_CUBO"));
    EXPECT_TRUE(Engine::HintShown("HINT_LLAVE"));
    EXPECT_FALSE(Engine::HintShown("HINT_POZO"));
    EXPECT_FALSE(Engine::HintShown("HINT_NADA"));
}

TEST_F(Hints, ExistOnce)
{
    Engine::AddHint("HINT_LLAVE");
    EXPECT_EQ(Engine::FindHint("HINT_LLAVE"), 1);
    EXPECT_FALSE(Engine::GameOver);
    // A second hint of the same name is passed over in silence, but ends the game in a test
    // version. It is added in neither case.
    Main::TestVersion = true;
    Engine::AddHint("HINT_LLAVE");
    EXPECT_TRUE(Engine::GameOver);
    EXPECT_EQ(Engine::Hints.size(), 4u);
}
