/*
 * Measures how long it takes to build the sequences of a whole house, 375 in each pass, and how
 * much memory they keep. The house is loaded first, outside the timed loop, and one Room takes
 * them all.
 */
#include "engine/StartUp.h"
#include "rooms/Room.h"
#include <benchmark/benchmark.h>
#include <malloc.h>

// As many steps as all rooms of the finished house have together.
static void TellTheStoriesOfAHouse(benchmark::State &state)
{
    if (std::string error = Main::LoadHouse(); !error.empty())
        return state.SkipWithError(error.c_str());
    Room room("CUARTO_DUMMY");
    // Taken after the house is loaded, so that its own memory does not count.
    const size_t before = mallinfo2().uordblks;
    // Goes on through all passes, so no name comes twice: the fifth ends at HISTORIA_1875.
    int told = 0;
    for (auto _ : state)
        for (int story = 0; story < 375; story++)
            room.Sequence("HISTORIA_" + std::to_string(++told)) = {
                Decide({If(HasNot("PUSO_MIEL_CANA"), "CAMINAR_FLAUTA"), Else("PANEL")}),
                {"PANEL", Say("Ya no hace falta más miel. El carpintero hizo su trabajo.")},
                {"CAMINAR_FLAUTA", WalkTo("mcGuiaFlauta", Right)},
                Then(Pose(Her, "AgachaPerfil").Wait(10)),
                Then(Gain("FLAUTA")),
                And(Caption("FLAUTA", "Una flauta")),
                And(Hide("CANA_SUELO")),
                And(SetFlag("HINT_AGARRO_FLAUTA")),
                And({"BAJA", Play("PAJARO_CASA", "Baja")}),
                After("BAJA", Hide("PAJARO_CASA")),
            };
    // An average over the passes: 50 MB more after five of them are shown as 10.
    state.counters["MB"] = benchmark::Counter(double(mallinfo2().uordblks - before) / 1e6, benchmark::Counter::kAvgIterations);
}
BENCHMARK(TellTheStoriesOfAHouse)->Iterations(5)->Unit(benchmark::kMillisecond);
