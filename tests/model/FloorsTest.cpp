/*
 * Compares the walkable floors mapped with the engine's initial settings against those mapped with
 * compiled footprints switched off, then checks that a small house refuses to open on a missing or
 * incomplete floors file.
 */
#include "model/Floors.h"
#include "TestFolder.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/SmallHouse.h"
#include <fstream>

TEST(FloorsTest, TheBuildHasMeasuredWhatIsDrawn)
{
    ASSERT_EQ(Main::LoadHouse(), "");
    // MapFloors works in steps and returns true once finished, so the empty loop drains it.
    // Clearing Mapped afterwards lets the second call map the same rooms again.
    auto map = [] {
        Engine::MappingScene = 0;
        while (!Engine::MapFloors())
            ;
        std::string text;
        for (Scene *room : Engine::Scenes) {
            text += room->Name.Text() + " " + ToText(room->WalkGrid.ToRuns()) + " " + ToText(room->TerrainGrid.ToRuns()) + "\n";
            room->Mapped = false;
        }
        for (const Item *item : Engine::Items)
            text += item->ID.Text() + " " + item->EncodeBaseCache() + "\n";
        return text;
    };
    std::string measured = map();
    Engine::UseCompiledFootprints = false;
    EXPECT_EQ(map(), measured);
}

TEST_F(SmallHouse, DoesNotOpenWithoutItsFloors)
{
    TestFolder folder;
    Main::Folder = folder.path;
    auto load = [&](const char *file) {
        if (file)
            std::ofstream(folder / "floors.tsv") << file;
        // Reset here because a refused load leaves it set for the next case.
        Engine::GameOver = false;
        Engine::LoadTerrainMaps();
        return !Engine::GameOver;
    };
    EXPECT_FALSE(load(nullptr));
    // The garden has no row, so the file is refused.
    EXPECT_FALSE(load("CUARTO_SALA\t1,-1\t1,-1\n"));
    EXPECT_TRUE(load("CUARTO_SALA\t1,-1\t1,-1\nCUARTO_JARDIN\t3,5,-1\t-1\nMESA\t0;28;3\n"));
    EXPECT_EQ(jardin->WalkGridRuns, (Runs{3, 5, -1}));
}
