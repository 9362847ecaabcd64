#include "clips/Drawers.h"
#include "model/Registries.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

// A game that was saved after the seventh drawer goes on there. What is cut short or written by hand changes nothing.
TEST(Drawers, KeepTheirPlaceWhenARecordIsDamaged)
{
    Stage::Start();
    Drawers::Start(Stage::Root());
    SaveHook &hook = Engine::SaveHooks.front();
    const std::string beforeAnyGame = "undefined#@&undefined#@&undefined#@&17";
    EXPECT_EQ(hook.Save(), beforeAnyGame);

    const std::string afterSeven = "1_2_3_4_5_6_7_8_9_10_11_12_13_14_15_16#@&2#@&7#@&2";
    hook.Load(afterSeven);
    for (const char *damaged :
         {"", "1_2#@&2", "x#@&0#@&1#@&0", "x#@&5#@&1#@&5", "x#@&1#@&17#@&1", "x#@&1#@&-1#@&1", "x#@&1#@&nan#@&1"})
        hook.Load(damaged);
    hook.Load(beforeAnyGame);
    EXPECT_EQ(hook.Save(), afterSeven);
}
