/*
 * Times the depth work of one small room: the test of a thing against a character, the sorting,
 * the refresh of the bounds; and, apart from these, the reading and writing of a cell grid. The
 * first three share the Scene that Workshop() builds on its first call and keeps for the process,
 * so a position set by one stays for the next.
 */
#include "model/Main.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <benchmark/benchmark.h>

// The room of the tests, with two characters among its things.
static Scene &Workshop()
{
    static Scene *room = [] {
        Drawings::Load(Main::SourceFolder + "/tests/model/drawings");
        Stage::Start();
        Engine::MakePlaceholders();
        Scene *made = Engine::AddScene("CUARTO_TALLER", Stage::Root().Child("mcCuartoTaller"), "");
        for (auto [clip, id] : {std::pair("mcMesa", "MESA"), {"mcSilla", "SILLA"}, {"mcTamsel", "TAMSEL"}, {"mcGato", "GATO"}})
            Engine::AddItem(clip, id, 'W');
        made->CollectBoundsItems();
        made->UpdateAllBounds();
        made->CollectSortItems();
        SortRule &rule = *made->AddSortRule("RULE_TALLER");
        rule.AddItem("MESA");
        rule.AddItem("SILLA");
        return made;
    }();
    return *room;
}

static void FrontTestBesideAThing(benchmark::State &state)
{
    Item &table = *Workshop().FindItem("MESA"), &girl = *Workshop().FindItem("TAMSEL");
    girl.mc->SetX(10);
    girl.mc->SetY(383);
    // The test is handed girl.Bounds, which has to follow the clip to its new place first.
    girl.UpdateBounds();
    for (auto _ : state)
        benchmark::DoNotOptimize(table.IsInFrontOf(*girl.Block(), girl.Bounds));
}
BENCHMARK(FrontTestBesideAThing);

static void SortOfARoom(benchmark::State &state)
{
    Scene &room = Workshop();
    for (auto _ : state)
        room.SortDepths();
}
BENCHMARK(SortOfARoom);

static void BoundsOfARoom(benchmark::State &state)
{
    Scene &room = Workshop();
    for (auto _ : state)
        room.UpdateAllBounds();
}
BENCHMARK(BoundsOfARoom);

static void GridOf12000Cells(benchmark::State &state)
{
    // 600 numbers, 5, 25, 45 up to 11985, one for each 20 of the 100 * 120 cells, before the -1.
    Runs runs;
    for (int cell = 5; cell < 12000; cell += 20)
        runs.push_back(cell);
    runs.push_back(-1);
    for (auto _ : state) {
        CellGrid grid(100, 120);
        grid.Apply(runs);
        benchmark::DoNotOptimize(grid.ToRuns());
    }
}
BENCHMARK(GridOf12000Cells);
