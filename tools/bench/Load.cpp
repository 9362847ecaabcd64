/*
 * Measures the loading of all the game's drawings and stops with the message if one has a mistake.
 */
#include "model/Main.h"
#include "runtime/Drawing.h"
#include <benchmark/benchmark.h>

static void LoadDrawings(benchmark::State &state)
{
    for (auto _ : state)
        if (std::string mistakes = Drawings::Load(Main::SourceFolder + "/art"); !mistakes.empty())
            return state.SkipWithError(mistakes.c_str());
}
BENCHMARK(LoadDrawings)->Unit(benchmark::kMillisecond);
