/*
 * Measures one step of the scheduler with three free flows of fifty tasks, each task waiting for
 * the one before it. The flows are built once and then run on through all calls of the measure.
 */
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Scheduler.h"
#include <benchmark/benchmark.h>

// Long scenes in the middle: one of fifty tasks goes on, the others wait for it or for one another.
static void ThreeFlowsOf50Tasks(benchmark::State &state)
{
    // The library may call this function several times; a second set-up would add the scene and
    // the flows again.
    if (!Engine::curScene) {
        Drawings::Load(Main::SourceFolder + "/tests/model/drawings");
        Stage::Start();
        Engine::MakePlaceholders();
        Engine::AddScene("CUARTO_SALA", Stage::Root().Child("mcCuartoSala"), "");
        for (std::string name : {"UNO", "DOS", "TRES"}) {
            Friend &flow = *Engine::AddItem(nullptr, name, 'D')->AddFriend(name);
            for (int number = 0; number < 50; number++)
                flow.AddTask("T" + std::to_string(number), number ? "ITEM" : "DATA", "GOTOANDPLAY", "",
                             number ? "T" + std::to_string(number - 1) : "START");
            flow.PrepareTasks();
            Engine::StartFlow(&flow, {}, nullptr, true);
        }
    }
    // Compared after the loop: if the flows had ended or stood still, the time would be that of
    // doing nothing.
    long before = Engine::FreeFlows[0]->PassedFrames;
    for (auto _ : state)
        Engine::ProcessFlows();
    if (Engine::nRunningFlows != 3 || Engine::FreeFlows[0]->PassedFrames == before)
        state.SkipWithError("the flows have ended");
}
BENCHMARK(ThreeFlowsOf50Tasks)->Unit(benchmark::kMicrosecond);
