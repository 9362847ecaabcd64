/*
 * Times the search for a path on a bare cell grid, and the depth sorting of a crowded room. The
 * grids are built in code; the room is drawn by FullRoom() as an SVG file in a temporary folder,
 * loaded, and kept for the process. SortOf40Things moves the two people before each sort, so that
 * it does not meet the same room again and again.
 */
#include "interaction/PathFinder.h"
#include "model/Registries.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>

// From corner to corner of the largest floor, with as many things in the way as a full room has.
static void PathAcross12000Cells(benchmark::State &state)
{
    CellGrid grid(100, 120);
    grid.Apply({1, -1});
    // Five bands of eight things, each 5 rows by 8 columns, every other band shifted by 7: thing 9
    // takes rows 25 to 29 and columns 25 to 32. The gap at columns 12 to 17 of one band lies
    // before columns 11 to 18 of the next, so no straight way leads through it.
    for (int thing = 0; thing < 40; thing++)
        for (int row = 0; row < 5; row++)
            for (int col = 0; col < 8; col++)
                grid.Set({5 + thing / 8 * 20 + row, 4 + thing % 8 * 14 + thing / 8 % 2 * 7 + col}, false);
    for (auto _ : state)
        benchmark::DoNotOptimize(FindPath(grid, {0, 0}, {99, 119}));
}
BENCHMARK(PathAcross12000Cells)->Unit(benchmark::kMicrosecond);

// The worst that can happen: every cell is tried, and there is none.
static void PathToACorneredCell(benchmark::State &state)
{
    CellGrid grid(100, 120);
    grid.Apply({1, -1});
    // The goal's three neighbours in the corner, the diagonal one among them, leave no step into
    // it.
    for (Cell cell : {Cell{98, 118}, {98, 119}, {99, 118}})
        grid.Set(cell, false);
    for (auto _ : state)
        benchmark::DoNotOptimize(FindPath(grid, {0, 0}, {99, 119}));
}
BENCHMARK(PathToACorneredCell)->Unit(benchmark::kMicrosecond);

// Forty things with front and base, a few of them in a rule, and two people who walk among them.
static Scene &FullRoom()
{
    static Scene *room = [] {
        auto folder = std::filesystem::temp_directory_path() / "brambleton-bench-depth";
        std::filesystem::create_directories(folder / "screens");
        std::ofstream file(folder / "screens/root.svg");
        file << R"-(<svg xmlns="http://www.w3.org/2000/svg"><defs>
            <g id="thing"><g data-name="mcGraph"><circle cy="-20" r="20"/><circle cy="-40" r="15"/></g>
              <g data-name="mcBase"><ellipse rx="20" ry="5"/></g><g data-name="mcFront"><rect x="-20" width="40" height="2"/></g></g>
            <g id="person"><g data-name="mcCabeza"><circle cy="-100" r="20"/></g><g data-name="mcGraph"><circle r="20"/></g>
              <g data-name="mcBlock"><rect x="-15" y="-100" width="30" height="100"/></g></g></defs>
            <g id="root"><g data-name="mcCuarto">)-";
        auto place = [&](const std::string &name, const char *drawing, int x, int y) {
            file << "<use data-name=\"" << name << "\" href=\"#" << drawing << "\" x=\"" << x << "\" y=\"" << y << "\"/>";
        };
        // Four rows of ten: thing 23 stands at x 280, y 350.
        for (int i = 0; i < 40; i++)
            place("mcCosa" + std::to_string(i), "thing", 40 + i % 10 * 80, 250 + i / 10 * 50);
        place("mcTamsel", "person", 300, 300);
        place("mcGato", "person", 500, 330);
        file << "</g></g></svg>";
        // Closed first, so that Load finds the whole text on the disk.
        file.close();
        Drawings::Load(folder);
        std::filesystem::remove_all(folder);
        Stage::Start();
        Engine::MakePlaceholders();
        Scene *made = Engine::AddScene("CUARTO", Stage::Root().Child("mcCuarto"), "");
        SortRule &rule = *made->AddSortRule("RULE");
        for (int i = 0; i < 40; i++) {
            std::string name = std::to_string(i);
            Engine::AddItem("mcCosa" + name, "COSA" + name, 'W');
            // Every fourth thing is in the rule, ten in all.
            if (i % 4 == 0)
                rule.AddItem("COSA" + name);
        }
        for (auto [clip, id] : {std::pair("mcTamsel", "TAMSEL_CUARTO"), {"mcGato", "GATO_CUARTO"}}) {
            Item *person = Engine::AddItem(clip, id, 'W');
            Engine::MoveCharacterToScene(clip, made);
            Engine::AddWalkingCharacter(*person->MovieCharacter);
        }
        made->CollectBoundsItems();
        made->UpdateAllBounds();
        made->CollectSortItems();
        return made;
    }();
    return *room;
}

static void SortOf40Things(benchmark::State &state)
{
    Scene &room = FullRoom();
    // 0 sorts with neither switch, 1 with both, 2 by rules without the default one.
    room.SortByRules = state.range(0) > 0;
    room.SortByDefaultRule = state.range(0) == 1;
    int step = 0;
    for (auto _ : state) {
        // Y runs from 260 to 409 and begins again, past the rows at 300, 350 and 400.
        for (const char *name : {"TAMSEL_CUARTO", "GATO_CUARTO"})
            room.FindItem(name)->mc->SetY(260 + ++step % 150);
        Engine::SortSceneDepths();
    }
}
BENCHMARK(SortOf40Things)->DenseRange(0, 2)->Unit(benchmark::kMicrosecond); // by the three ways
