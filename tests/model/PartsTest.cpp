/*
 * Tests child clips that are shown or hidden by a condition on actions, variables or the way a
 * clip faces. The first test checks how conditions are read; the others follow parts of items and
 * characters as actions change, frames pass, a thing enters the inventory or a room is left
 * behind.
 */
#include "Workshop.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "screens/Bar.h"

namespace {
struct Parts : Workshop
{
    Clip *cloth = table->Graph()->Child("mcMantel"), *head = girl->mc->Child("mcCabeza");
    Parts() { Engine::MoveCharacterToScene("mcTamsel", taller); }
};
}

TEST_F(Parts, HaveConditionsOfTheirOwn)
{
    Engine::AddActions("PUSO_OREJAS;X=Y");
    // The text "2.0" satisfies CUENTA=2 below, so numbers are compared by value and not by
    // spelling.
    Engine::SetVar("CUENTA", "2.0");
    Engine::SetVar("COLOR", "rojo");
    Engine::SetVar("LETRA", "ROJO");
    girl->mc->SetScaleX(-1);
    // Conditions parted by semicolons must hold together. A trailing semicolon leaves an empty
    // condition, which fails like the empty string does.
    struct
    {
        const char *condition;
        // The result expected when no clip is given: orientation conditions then fail, and the
        // others do not change.
        bool holds, alsoWithoutClip;
    } cases[] = {
        {"PUSO_OREJAS", true, true},
        {"HAVE@puso_orejas", true, true},
        {"have@NADA", true, true}, // an unknown word
        {"DONTHAVE@PUSO_OREJAS", false, false},
        {"PUSO_OREJAS;DONTHAVE@OTRO_MUNDO", true, true},
        {"PUSO_OREJAS;DONTHAVE@OTRO_MUNDO;", false, false},
        {"", false, false},
        {"DYNVAR@CUENTA=2", true, true},
        {"DYNVAR@cuenta=2=3", true, true},
        {"DYNVAR@COLOR=rojo", false, false}, // compared in capitals
        {"DYNVAR@LETRA=rojo", true, true},
        {"DYNVAR@NADA=2", false, false},
        {"DYNVAR@CUENTA=3;DYNVAR@CUENTA=2", false, false},
        {"ORIENTATION@NEGATIVE", true, false},
        {"ORIENTATION@POSITIVE", false, false},
        {"ORIENTATION@ARRIBA", true, false},
    };
    for (const auto &[condition, holds, alsoWithoutClip] : cases) {
        ClipCondition part("mcCabeza", condition);
        EXPECT_EQ(part.CheckConditions(girl->mc), holds) << condition;
        EXPECT_EQ(part.CheckConditions(nullptr), alsoWithoutClip) << condition;
    }
}

TEST_F(Parts, FollowTheStory)
{
    table->AddConditionalPart("mcGraph.mcMantel", "PUSO_MANTEL");
    table->AddConditionalPart("mcGraph/mcNada", "PUSO_MANTEL");
    girl->MovieCharacter->AddConditionalPart("mcCuartoTaller.mcTamsel.mcCabeza", "DONTHAVE@PUSO_MANTEL"); // from the root
    Engine::AddItem(nullptr, "IDEA", 'W')->AddConditionalPart("mcGraph", "PUSO_MANTEL");
    // The table is listed once though it has two parts, and IDEA, which has no clip, is left out.
    EXPECT_EQ(Engine::PartItems, std::vector<Item *>{table});
    EXPECT_EQ(taller->PartItems, std::vector<Item *>{table});

    Engine::RefreshSceneConditionalParts();
    EXPECT_FALSE(cloth->Visible());
    EXPECT_TRUE(head->Visible());
    // No refresh is called here: adding or removing an action updates the parts by itself.
    Engine::AddAction("PUSO_MANTEL");
    EXPECT_TRUE(cloth->Visible());
    EXPECT_FALSE(head->Visible());

    table->mc->SetVisible(false); // what cannot be seen stays as it was
    Engine::RemoveAction("PUSO_MANTEL");
    EXPECT_TRUE(cloth->Visible());
    EXPECT_TRUE(head->Visible());
}

TEST_F(Parts, OfWhatMovesAreCheckedInEveryFrame)
{
    table->AddConditionalPart("mcGraph.mcMantel", "PUSO_MANTEL");
    girl->MovieCharacter->AddConditionalPart("mcCabeza", "PUSO_MANTEL");
    // With false, a resting table is skipped although its condition fails. Once its graph has
    // IsPlaying set, the cloth is hidden, while the girl's head waits for a call with true.
    Engine::RefreshConditionalParts(false);
    EXPECT_TRUE(cloth->Visible());
    table->Graph()->Set("IsPlaying", true);
    Engine::RefreshConditionalParts(false);
    EXPECT_FALSE(cloth->Visible());
    EXPECT_TRUE(head->Visible());
    Engine::RefreshConditionalParts(true);
    EXPECT_FALSE(head->Visible());

    // The part's path starts at mcGraph, so a refresh without that child ends the game.
    table->mc->RemoveChild(table->Graph());
    Engine::RefreshConditionalParts(true);
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(Parts, ShowInTheInventoryAndInTheRoomLeftBehind)
{
    Clip *copy = Clip::Make("mcMesa");
    // The table sits in the second box. While it is in the inventory, its condition acts on the
    // copy there and leaves the cloth in the room alone.
    Inventario::Boxes = {{}, {.Item = table, .Copy = copy}};
    table->mc->SetVisible(false);
    table->InInventory = true;
    table->AddConditionalPart("mcGraph.mcMantel", "PUSO_MANTEL");
    table->UpdateConditionalParts();
    EXPECT_FALSE(copy->Child("mcGraph")->Child("mcMantel")->Visible());
    EXPECT_TRUE(cloth->Visible());

    // The girl has a clip in both rooms, and the one in the previous room must change with her.
    Engine::PrevScene = sala;
    girl->MovieCharacter->AddConditionalPart("mcCabeza", "PUSO_MANTEL");
    girl->UpdateConditionalParts();
    EXPECT_FALSE(head->Visible());
    EXPECT_FALSE(sala->Movie->Child("mcTamsel")->Child("mcCabeza")->Visible());
}
