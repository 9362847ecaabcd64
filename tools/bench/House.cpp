/*
 * Visits the rooms and lose pictures in the running game and measures the processor time of
 * painting them. BeginToPlay brings the game into a room; then Visitor starts a small flow for
 * each goal, shows frames and keeps the longest picture. SeeEverything repeats the tour, takes the
 * least of these times for each goal, and reports the largest that remain.
 */
#include "Play.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "rooms/Room.h"
#include "rooms/Steps.h"
#include "runtime/Clip.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Window.h"
#include "screens/FullScreen.h"
#include "tasks/Scheduler.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <map>

namespace {
// The longest pictures of a room or a lose picture: the one in which it is seen first, and those after it.
struct Longest
{
    double first = 0, later = 0;
};

class Visitor
{
public:
    // Height follows from width, 1600 giving 1000. The members are set in the order of their
    // declaration, so height is ready when the window's size is computed from it.
    explicit Visitor(int width) : width(width), height(width * 5 / 8), window(size_t(width) * height) {}

    // Goes on for some seconds, and taps the lose picture away after the first one.
    Longest Look(const std::string &name, const Steps &step)
    {
        Friend &way = *guide.AddFriend(name);
        Story{way} = {step};
        way.PrepareTasks();
        // Ends the flow of the visit before, which would otherwise still be the main one.
        Engine::StopFlows();
        Engine::StartFlow(&way);
        Longest took;
        for (int frame = 0; frame < 75; frame++) {
            // Rooms have no such screen, so only a lose picture is tapped, in the 26th of 75
            // frames.
            if (const Clip *screen = FullScreen::curMovieScreen; screen && frame == 25)
                Tap(Geometry::Bounds(*screen->Child("mcCerrar"), Stage::Top()).Centre());
            Window::NextFrame();
            double &longest = frame == 0 ? took.first : took.later;
            longest = std::max(longest, Paint());
        }
        return took;
    }

private:
    // Milliseconds, or 0 if nothing has changed and no picture is due.
    double Paint()
    {
        if (!Painter::Changed(width, height))
            return 0;
        const double begin = ProcessorTime();
        // Only the very first picture is asked for anew; the later ones go onto the same pixels.
        Painter::PaintOn(window.data(), width, height, std::exchange(anew, false));
        return ProcessorTime() - begin;
    }

    Item &guide = *Engine::AddItem(nullptr, "VISITA", 'D');
    int width, height;
    std::vector<uint32_t> window;
    bool anew = true;
};

// All rooms and lose pictures, with their music. Three times, as other programs disturb: the least time of each counts.
void SeeEverything(benchmark::State &state)
{
    // Has to come before the speakers are opened. The 0 leaves a driver alone that has been set
    // from outside.
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    BeginToPlay("CUARTO_SALA_PADRES", Sound::Device::Speakers);
    Visitor visitor(int(state.range(0)));
    std::map<std::string, Longest> least;
    const auto look = [&](const std::string &name, const Steps &step) {
        const Longest took = visitor.Look(name, step);
        // On the first visit emplace stores the times just taken; later it leaves the stored ones,
        // and the minimum is formed with them.
        Longest &best = least.emplace(name, took).first->second;
        best = {std::min(best.first, took.first), std::min(best.later, took.later)};
    };
    for (auto _ : state) {
        // curScene changes with the visits, so what is passed over is the room in which the
        // visitor stands at that moment.
        for (const Scene *room : Engine::Scenes)
            if (room != Engine::curScene)
                look(room->Name.Text(), GoTo(room->Name));
        for (const Drawing::Label &label : Drawings::InFile("screens/mcPerdiste.svg")->labels)
            look(label.name, Screen("mcPerdiste", label.name));
    }
    // The pointer to a member chooses which of the two times is compared, so one search serves
    // both.
    const auto longest = [&](double Longest::*picture) {
        return *std::max_element(least.begin(), least.end(),
                                 [&](const auto &one, const auto &other) { return one.second.*picture < other.second.*picture; });
    };
    const auto [firstAt, first] = longest(&Longest::first);
    const auto [laterAt, later] = longest(&Longest::later);
    // The peak of the whole process, so measures that ran before in the same program count too.
    state.counters["MB at most"] = MegabytesAtMost();
    state.counters["longest first picture, ms"] = first.first;
    state.counters["longest later one"] = later.later;
    state.SetLabel(firstAt + ", " + laterAt);
}
BENCHMARK(SeeEverything)->ArgName("width")->Arg(1600)->Arg(2560)->Iterations(3)->Unit(benchmark::kMillisecond);
}
