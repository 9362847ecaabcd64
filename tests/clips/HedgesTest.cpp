#include "clips/Hedges.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Stage.h"
#include <gtest/gtest.h>

// What is saved by hand or cut short must not leave a garden that the plan doesn't solve.
TEST(Hedges, KeepTheirPlanWhenARecordIsDamaged)
{
    Stage::Start();
    Hedges::Start(Stage::Root());
    SaveHook &hook = Engine::SaveHooks.front();
    hook.Load("41238756#@&2");
    EXPECT_EQ(Engine::GetVar("SOLUCION_CANGUROS_INDEX"), "2");

    for (const char *damaged : {"", "41238756", "85637421#@&2", "12345678#@&1", "85637421#@&0", "85637421#@&1#@&1"}) {
        Engine::SetVar("SOLUCION_CANGUROS_INDEX", "1"); // as the rest of that game had it
        hook.Load(damaged);
        EXPECT_EQ(Engine::GetVar("SOLUCION_CANGUROS_INDEX"), "2") << damaged;
        EXPECT_EQ(hook.Save(), "41238756#@&2") << damaged;
    }
}
