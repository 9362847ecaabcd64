#include "clips/TreeBox.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

static std::string Hands()
{
    std::string turns;
    for (int hand = 1; hand <= 6; hand++)
        turns += Engine::GetVar("MANO_ARBOL_" + std::to_string(hand)).value_or("-").back();
    return turns;
}

// What is saved by hand or cut short must not leave a box that the hands don't open.
TEST(TreeBox, KeepsItsSolutionWhenARecordIsDamaged)
{
    Stage::Start();
    TreeBox::Start(Stage::Root());
    SaveHook &hook = Engine::SaveHooks.front();
    hook.Load("111222112212#@&111");
    EXPECT_EQ(Hands(), "332211");
    EXPECT_EQ(hook.Save(), "111222112212#@&111");

    for (const char *damaged : {"", "121122111222", "222222222222#@&1", "121122111222#@&13", "121122111222#@&1#@&1"}) {
        Engine::SetVar("MANO_ARBOL_1", "Mano1"); // as the rest of that game had it
        hook.Load(damaged);
        EXPECT_EQ(Hands(), "332211") << damaged;
        EXPECT_EQ(hook.Save(), "111222112212#@&") << damaged;
    }
}
