/*
 * Times the stretches in which the player waits: start, loading and saving. Measure() starts this
 * program again with --start and a name; there MeasureStart() finds the name in the table, runs
 * its function and writes the two times as raw bytes into the pipe. The functions build on each
 * other: TitleToPlay() begins with StartToTitle(), and SaveWholeGame() with TitleToPlay().
 */
#include "Start.h"
#include "engine/FrameTick.h"
#include "engine/Loader.h"
#include "engine/Pause.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Slices.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "screens/Title.h"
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

// done is asked before each frame, so nothing is shown or counted when it holds already.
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
        // At 25 frames a second a frame lasts 40 ms: one that took 12 counts as 40, one that took
        // 55 as 55.
        times.total += std::max(took, 1000 / Stage::FrameRate());
    }
    return times;
}

Times StartToTitle()
{
    Storage::UseFolder(std::filesystem::temp_directory_path() / "brambleton-bench"); // the player's settings stay as they are
    double begin = Clock::Steady();
    // An abort writes nothing to the pipe, and Measure() then reports that the game did not start.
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
    Title::BeginGame();
    double tap = Clock::Steady() - begin;
    Times times = ShowFramesUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    // The tap holds up the screen like a frame, so it may be the longest one.
    return {times.total + tap, std::max(times.longestFrame, tap)};
}

// What the room scripts make, without the drawings.
Times BuildRooms()
{
    StartToTitle();
    Title::BeginGame();
    Engine::SliceBudget = 0;
    double begin = Clock::Steady(), longest = 0;
    while (Engine::LoadingStage <= 2) {
        double slice = Clock::Steady();
        Engine::RunTick();
        longest = std::max(longest, Clock::Steady() - slice);
    }
    return {Clock::Steady() - begin, longest};
}

// Until play goes on.
Times SaveWholeGame()
{
    TitleToPlay();
    Engine::RequestPauseToggle(Engine::PauseFor::Save);
    // The state may still be PLAYING just after the request, and the wait below would then end at
    // once.
    ShowFramesUntil([] { return Engine::GameState == Engine::GAME_STATE_PAUSED; });
    return ShowFramesUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
}

const std::pair<const char *, Times (*)()> measures[] = {{"ProcessStartToTitle", StartToTitle},
                                                         {"BuildAllRooms", BuildRooms},
                                                         {"PlayToFirstPlayableFrame", TitleToPlay},
                                                         {"SaveWholeGame", SaveWholeGame}};

void Measure(benchmark::State &state, const char *what)
{
    double longestFrame = 0;
    for (auto _ : state) {
        int ends[2];
        if (pipe(ends) != 0)
            return state.SkipWithError("no pipe");
        if (fork() == 0) {
            dup2(ends[1], STDOUT_FILENO);
            execl("/proc/self/exe", "bench", "--start", what, nullptr);
            _exit(1);
        }
        // As long as this end is open here, read would wait forever for a child that died without
        // writing.
        close(ends[1]);
        Times times;
        // The first 16 bytes count, two doubles: a measure must not print to the standard output
        // before them.
        bool started = read(ends[0], &times, sizeof times) == sizeof times;
        close(ends[0]);
        wait(nullptr);
        if (!started)
            return state.SkipWithError("the game did not start");
        // In seconds: 1500 ms become 1.5.
        state.SetIterationTime(times.total / 1000);
        longestFrame = std::max(longestFrame, times.longestFrame);
    }
    state.counters["longest frame, ms"] = longestFrame;
}
}

int MeasureStart(std::string_view what)
{
    for (auto [name, measure] : measures)
        if (name == what) {
            Times times = measure();
            return write(STDOUT_FILENO, &times, sizeof times) != sizeof times;
        }
    return 1;
}

void AddStartMeasures()
{
    for (auto [name, measure] : measures)
        benchmark::RegisterBenchmark(name, Measure, name)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);
}
