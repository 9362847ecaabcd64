#include "engine/Engine.h"
#include "engine/Loader.h"
#include "engine/StartUp.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "shell/Title.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// The start of the game, as long as the player waits for it: no frame is shorter than its time on the screen.
namespace {
struct Times
{
    double total = 0, longestFrame = 0; // milliseconds
};

Times ShowFramesUntil(bool (*done)())
{
    Times times;
    while (!done()) {
        double begin = Clock::Steady();
        System::SendWaiting();
        Stage::AdvanceFrame();
        Painter::Paint(1600, 1000);
        double took = Clock::Steady() - begin;
        times.longestFrame = std::max(times.longestFrame, took);
        times.total += std::max(took, 1000 / Stage::FrameRate());
    }
    return times;
}

Times StartToTitle()
{
    Storage::UseFolder(std::filesystem::temp_directory_path() / "brambleton-bench"); // the player's settings stay as they are
    double begin = Clock::Steady();
    if (!Main::Open(Main::SourceFolder, Sound::Device::Silent).empty())
        std::abort();
    double opened = Clock::Steady() - begin;
    Times times = ShowFramesUntil([] { return Stage::Root().Frame() == 5; });
    times.total += opened;
    return times;
}

Times TitleToPlay()
{
    StartToTitle();
    double begin = Clock::Steady();
    Engine::BeginGameFrame();
    double tap = Clock::Steady() - begin;
    Times times = ShowFramesUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    return {times.total + tap, std::max(times.longestFrame, tap)};
}

// What the room scripts make, without the drawings.
Times BuildRooms()
{
    StartToTitle();
    Engine::BeginGameFrame();
    Engine::SliceBudget = 0;
    double begin = Clock::Steady(), longest = 0;
    while (Engine::LoadingStage <= 2) {
        double slice = Clock::Steady();
        Engine::ProcessLoadingStage();
        longest = std::max(longest, Clock::Steady() - slice);
    }
    return {Clock::Steady() - begin, longest};
}

// Each in a process of its own: a game starts only once.
void Measure(benchmark::State &state, Times (*what)())
{
    Times longest;
    for (auto _ : state) {
        int ends[2];
        if (pipe(ends) != 0)
            return state.SkipWithError("no pipe");
        if (fork() == 0) {
            Times times = what();
            _exit(write(ends[1], &times, sizeof times) != sizeof times);
        }
        close(ends[1]);
        Times times;
        if (read(ends[0], &times, sizeof times) != sizeof times)
            return state.SkipWithError("the game did not start");
        close(ends[0]);
        wait(nullptr);
        state.SetIterationTime(times.total / 1000);
        longest.longestFrame = std::max(longest.longestFrame, times.longestFrame);
    }
    state.counters["longest frame, ms"] = longest.longestFrame;
}
}

BENCHMARK_CAPTURE(Measure, ProcessStartToTitle, StartToTitle)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Measure, BuildAllRooms, BuildRooms)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Measure, PlayToFirstPlayableFrame, TitleToPlay)->UseManualTime()->Unit(benchmark::kMillisecond);
