/*
 * Plays the real game without a player and measures its speed, its memory and its longest picture.
 * BeginToPlay, Tap and the two meters also serve other measures; the benchmarks here use them to
 * walk about a garden and to rest in the menu. The game moves only through Window::NextFrame, so
 * everything that waits has to show frames.
 */
#include "Play.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Window.h"
#include "screens/Title.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <ctime>
#include <filesystem>
#include <sys/resource.h>

// There is no limit, so the condition has to come true through frames alone.
static void ShowFramesUntil(bool (*done)())
{
    while (!done())
        Window::NextFrame();
}

// Folder, clock, seed and room are set before the game opens, so that it starts the same way each
// time and keeps its files in a folder of its own. A mistake ends the program.
void BeginToPlay(const char *room, Sound::Device device)
{
    Storage::UseFolder(std::filesystem::temp_directory_path() / "brambleton-bench");
    Clock::CountFrames(0);
    System::Seed(1);
    Main::StartRoom = room;
    if (std::string mistake = Main::Open(Main::SourceFolder, device); !mistake.empty()) {
        std::fprintf(stderr, "%s\n", mistake.c_str());
        std::exit(1);
    }
    // The game is begun only when the title has reached this frame.
    ShowFramesUntil([] { return Stage::Root().Frame() == 5; });
    Title::BeginGame();
    ShowFramesUntil([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
}

// Press and release fall between two frames, with the pointer already in place.
void Tap(Point at)
{
    Stage::MovePointer(at);
    Stage::Press(at);
    Stage::Release(at);
}

// In milliseconds, for all threads of the process together. Waiting does not count.
double ProcessorTime()
{
    return double(std::clock()) * 1000 / CLOCKS_PER_SEC;
}

double MegabytesAtMost()
{
    rusage use{};
    getrusage(RUSAGE_SELF, &use);
    // Linux gives the peak in kilobytes. It never falls while the process lives.
    return double(use.ru_maxrss) / 1024;
}

// Each of these measures runs a fixed number of frames.
namespace {
double PaintIfChanged()
{
    if (!Painter::Changed(1600, 1000))
        return 0;
    const double begin = ProcessorTime();
    Painter::Paint(1600, 1000);
    return ProcessorTime() - begin;
}

// Granny's garden: she walks about, and looks at things. Unseen, as drive does it, or with a picture of each frame.
void PlayARoom(benchmark::State &state)
{
    constexpr Point places[] = {{120, 330}, {640, 340}, {400, 250}, {300, 330}, {700, 300}, {210, 250}};
    constexpr int betweenTaps = 60;
    const bool seen = state.range(0);
    BeginToPlay("CUARTO_FACHADA_ABUELA");
    // The first picture has the whole room to paint; done here, it does not count as the longest.
    if (seen)
        PaintIfChanged();
    long frame = 0;
    double longest = 0;
    for (auto _ : state) {
        // Frame 60 taps the second place, frame 120 the third, and frame 360 the first one.
        if (++frame % betweenTaps == 0)
            Tap(places[frame / betweenTaps % std::size(places)]);
        Window::NextFrame();
        if (seen)
            longest = std::max(longest, PaintIfChanged());
    }
    state.counters["MB at most"] = MegabytesAtMost();
    // Frames divided by the frame rate are seconds of play, and the counter divides them by the
    // time measured: 10 means ten times as fast as the game is played.
    if (seen)
        state.counters["longest picture, ms"] = longest;
    else
        state.counters["times real time"] = benchmark::Counter(double(frame) / Stage::FrameRate(), benchmark::Counter::kIsRate);
}
BENCHMARK(PlayARoom)->ArgName("seen")->Arg(0)->Arg(1)->Iterations(5000)->Unit(benchmark::kMicrosecond);

// One iteration is a second of it.
void RestInTheMenu(benchmark::State &state)
{
    BeginToPlay("CUARTO_FACHADA_ABUELA");
    Tap(Geometry::Bounds(*Stage::Root().Child("mcSetupGame"), Stage::Top()).Centre());
    // The menu has come to rest when the rate has dropped to one frame a second. The picture after
    // it is painted before the timing begins.
    ShowFramesUntil([] { return Stage::FrameRate() == 1; });
    PaintIfChanged();
    for (auto _ : state) {
        Window::NextFrame();
        PaintIfChanged();
    }
}
BENCHMARK(RestInTheMenu)->Iterations(100)->Unit(benchmark::kMicrosecond);
}
