/*
 * Measures how long the stage takes to advance a frame and to test points against a shape, in a
 * house made up for the purpose. BuildHouse writes it as an SVG, loads it and starts the stage;
 * both measures call it before their timed loops.
 */
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>

namespace {
// As many rooms and clips as the game has; every other clip plays, arms and all.
void BuildHouse()
{
    auto folder = std::filesystem::temp_directory_path() / "brambleton-bench";
    std::filesystem::create_directories(folder / "screens");
    std::ofstream file(folder / "screens/root.svg");
    file << R"-(<svg xmlns="http://www.w3.org/2000/svg"><defs>
        <g id="still"><circle r="20"/><g data-name="mcBase" display="none"><circle r="15"/></g></g>
        <g id="moving" data-frames="20"><circle r="20"><animateTransform attributeName="transform" type="translate"
            values="0 0; 30 0" dur=".8s"/></circle>
          <g data-name="mcCabeza"><circle cy="-30" r="10"/><animateTransform attributeName="transform" type="translate"
            values="0 0; 30 0" dur=".8s"/></g>
          <g data-name="mcBrazo" data-at="1-5 11-15"><circle r="5"/></g></g>
        <g id="room">)-";
    // Odd numbers move and even ones stand still, so mc0 is a still one and has the mcBase that
    // the shape tests need.
    for (int i = 0; i < 40; ++i)
        file << "<use data-name=\"mc" << i << "\" href=\"#" << (i % 2 ? "moving" : "still") << "\" x=\"" << i * 20 << "\"/>";
    file << "</g></defs><g id=\"root\">";
    // Only the first room is shown; the other 48 are there but hidden.
    for (int i = 0; i < 49; ++i)
        file << "<use data-name=\"mcCuarto" << i << "\" href=\"#room\"" << (i ? " display=\"none\"" : "") << "/>";
    file << "</g></svg>";
    // Writes out what is still buffered, as Load reads the file next.
    file.close();
    if (std::string mistake = Drawings::Load(folder); !mistake.empty())
        throw std::runtime_error(mistake);
    std::filesystem::remove_all(folder);
    Stage::Start();
}

void FrameAdvance(benchmark::State &state)
{
    BuildHouse();
    for (auto _ : state)
        Stage::AdvanceFrame();
}
BENCHMARK(FrameAdvance)->Unit(benchmark::kMillisecond);

// The most that a walk grid asks in one room.
void ShapeTests12000(benchmark::State &state)
{
    BuildHouse();
    const Clip &base = *Stage::Root().ChildAt(0)->Child("mc0")->Child("mcBase");
    // A grid of 120 by 100 points, a quarter apart, from -15 to 14.75 across and to 9.75 down;
    // point 121 is at (-14.75, -14.75). As the circle has a radius of 15, there are both hits and
    // misses.
    for (auto _ : state)
        for (int i = 0; i < 12000; ++i)
            benchmark::DoNotOptimize(Geometry::HitsShape(base, {i % 120 / 4. - 15, i / 120 / 4. - 15}));
}
BENCHMARK(ShapeTests12000)->Unit(benchmark::kMillisecond);
}
