#pragma once
#include "engine/Engine.h"
#include "interaction/Walking.h"
#include "model/Registries.h"
#include "runtime/TestStage.h"

// A yard of 20 by 10 cells (its corner at 100, 200), all of it floor, with boxes that overlap.
struct Yard : testing::Test
{
    static std::string Box(const char *name, int x, int y, int width, int height)
    {
        std::string size = "\"><rect width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\"/></g>";
        return std::string("<g data-name=\"") + name + "\" transform=\"translate(" + std::to_string(x) + " " + std::to_string(y) +
               ")\"><g data-name=\"mcGraph" + size + "<g data-name=\"mcBase" + size + "</g>";
    }
    TestStage stage{"", "<g data-name=\"mcCuartoPatio\"><rect width=\"800\" height=\"500\"/>" + Box("mcCaja", 121, 210, 35, 15) +
                            Box("mcBarril", 149, 215, 21, 15) +
                            "<g data-name=\"mcWalkRange\"><rect x=\"100\" y=\"200\" width=\"139\" height=\"49\"/></g></g>"};
    Scene *yard = nullptr;
    Item *box = nullptr, *barrel = nullptr;

    Yard()
    {
        Engine::MakePlaceholders();
        yard = Engine::AddScene("CUARTO_PATIO", &At("mcCuartoPatio"), "");
        box = Engine::AddItem("mcCaja", "CAJA", 'W');
        barrel = Engine::AddItem("mcBarril", "BARRIL", 'W');
        yard->InitWalkGrid();
        yard->WalkGrid.Apply({1, -1});
        yard->TerrainGrid.Apply({1, -1});
    }

    // Columns 2 to 11 of rows 1 to 6, where things stand: "X" is closed.
    std::string Cells() const
    {
        std::string picture;
        for (int row = 1; row <= 6; row++) {
            for (int col = 2; col <= 11; col++)
                picture += yard->WalkGrid.Walkable({row, col}) ? '.' : 'X';
            picture += row < 6 ? "/" : "";
        }
        return picture;
    }
};
