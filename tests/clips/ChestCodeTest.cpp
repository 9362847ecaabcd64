#include "clips/ChestCode.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

// Word for word as it stands in games that were saved long ago.
TEST(ChestCode, IsReadFromItsRecord)
{
    Stage::Start();
    ChestCode::Start(Stage::Root());
    SaveHook &hook = Engine::SaveHooks.front();
    for (const char *record : {"1#@&1_8_5_2", "2#@&2_9_0_3", "3#@&7_4_3_8", "4#@&1_5_9_6"}) {
        hook.Load(record);
        EXPECT_EQ(Engine::GetVar("SOLUCION_COFRE_INDEX"), std::string(1, *record));
        EXPECT_EQ(hook.Save(), record);
    }
}
