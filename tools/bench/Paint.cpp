/*
 * Measures painting and text layout on a made-up room. Room and Open build an SVG, load it and
 * start the stage, before the timed loops begin. Each loop then changes something before it
 * paints, such as places, scale, alpha or a text, so that the work has to be done again.
 */
#include "runtime/Clip.h"
#include "runtime/Painter.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "runtime/TextLayout.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {
// A backdrop with light and shade, forty things, and two figures of twenty parts each.
std::string Room()
{
    std::string room =
        R"svg(<defs><linearGradient id="wall" x2="0" y2="1"><stop stop-color="#e8c890"/><stop offset="1" stop-color="#805030"/></linearGradient>
        <radialGradient id="lamp"><stop stop-color="#fff0c0" stop-opacity=".5"/><stop offset="1" stop-color="#fff0c0" stop-opacity="0"/></radialGradient>
        <g id="thing"><path d="M-18 30C-30 0-20-30 0-30S30 0 18 30Z" fill="#a04030"/><path d="M-14 26C-22 0-16-24 0-26S0 0 8 26Z" fill="#c06040"/>
            <ellipse cy="30" rx="24" ry="5" opacity=".25"/><circle cy="-8" r="6" fill="#f0d080"/></g></defs>
        <rect width="800" height="500" fill="url(#wall)"/>)svg";
    // Stripes 14 apart, the last at 826, so they cover the whole width of 800.
    for (int i = 0; i < 60; ++i)
        room +=
            "<path d='M" + std::to_string(i * 14) + " 40c10 40-20 90 4 180h9c-20-90 6-140-4-180z' fill='#c09060' opacity='.4'/>";
    for (int i = 0; i < 8; ++i)
        room += "<circle cx='" + std::to_string(50 + i * 100) + "' cy='120' r='140' fill='url(#lamp)'/>";
    // Ten in each of four rows; number 23 comes to x = 40 + 3 * 80 = 280 and y = 180 + 2 * 80 =
    // 340.
    for (int i = 0; i < 40; ++i)
        room += "<use data-name='thing" + std::to_string(i) + "' href='#thing' x='" + std::to_string(40 + i % 10 * 80) + "' y='" +
                std::to_string(180 + i / 10 * 80) + "'/>";
    // Walk finds the two figures by these names.
    for (const char *name : {"one", "other"}) {
        room += std::string("<g data-name='") + name + "'>";
        // The numbers behind # run from 200 to 200 + 19 * 31 = 789, so they keep three digits and
        // are valid short colours.
        for (int i = 0; i < 20; ++i)
            room += "<path transform='translate(" + std::to_string(i % 4 * 12 - 18) + " " + std::to_string(-i * 7) +
                    ")' d='M-10 0C-12-20-6-34 0-34S14-20 10 0Z' fill='#" + std::to_string(200 + i * 31) + "'/>";
        room += "</g>";
    }
    return room;
}

void Open(const std::string &root = Room())
{
    // The process number keeps two runs at the same time out of each other's folder.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("bench" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "screens");
    std::ofstream(folder / "screens/root.svg")
        << R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 500"><g id="root">)svg" + root + "</g></svg>";
    // A mistake ends the whole program, as nothing could be measured without the room.
    for (const std::string &error : {TextLayout::Open(), Drawings::Load(folder.string())})
        if (!error.empty())
            std::cerr << error << std::endl, std::exit(1);
    std::filesystem::remove_all(folder);
    Stage::Start();
}

// Places follow from the step alone, not from the place before. At 169, the last step used, the
// faster figure is at x = 725.3 and y = 401.4, still on the stage.
void Walk(int step)
{
    for (auto [name, pace] : {std::pair("one", 3.7), {"other", 3.}}) {
        Clip &figure = *Stage::Root().Child(name);
        figure.SetX(100 + step * pace);
        figure.SetY(300 + step * .6);
    }
}
}

static void PaintRoomWithTwoWalkingFigures(benchmark::State &state)
{
    Open();
    int step = 0;
    for (auto _ : state) {
        // After 170 steps both figures begin again on the left.
        Walk(step++ % 170);
        benchmark::DoNotOptimize(Painter::Paint(1600, 1000).pixels.data());
    }
}
BENCHMARK(PaintRoomWithTwoWalkingFigures)->Unit(benchmark::kMillisecond);

// As when a room opens, or all of it zooms.
static void PaintWholeRoomAnew(benchmark::State &state)
{
    Open();
    for (auto _ : state) {
        // A slightly larger scale each time changes everything in the room, so no part can stay as
        // it was painted.
        Stage::Root().SetScaleX(Stage::Root().ScaleX() + .001);
        benchmark::DoNotOptimize(Painter::Paint(1600, 1000).pixels.data());
    }
}
BENCHMARK(PaintWholeRoomAnew)->Unit(benchmark::kMillisecond);

// One room through the other, at the sizes of a usual window and of a large screen.
static void FadeBetweenRooms(benchmark::State &state)
{
    // The second room gets other ids, as an id may occur only once in a document. It is defined
    // apart and shown by a use element.
    Open("<g data-name='from'>" + Room() + "</g><use data-name='to' href='#other'/><defs><g id='other'>" +
         Text::ReplaceAll(Room(), "id=\"", "id=\"o-") + "</g></defs>");
    int step = 0;
    auto paint = [&] {
        // Goes in twentieths from 0 to .95 and starts again, while the two alphas always add up to
        // 1.
        double share = ++step % 20 / 20.;
        Stage::Root().Child("from")->SetAlpha(1 - share);
        Stage::Root().Child("to")->SetAlpha(share);
        benchmark::DoNotOptimize(Painter::Paint(int(state.range(0)), int(state.range(0)) * 5 / 8).pixels.data());
    };
    // These ten pictures are not timed.
    while (step < 10) // until what stands still is kept
        paint();
    for (auto _ : state)
        paint();
}
BENCHMARK(FadeBetweenRooms)->Arg(1600)->Arg(3840)->Unit(benchmark::kMillisecond);

static void WidenATextPixelByPixel(benchmark::State &state)
{
    Open();
    std::string text = "Creo que el zorro se ha llevado la llave del desvan, y no pienso subir sin una luz. ";
    for (auto _ : state) {
        // A blank comes whenever the length is a multiple of 7, so the added part consists of
        // words of six letters that can be wrapped, not of one endless word.
        text += text.size() % 7 ? 'a' : ' '; // a new text each time
        // One pass lays the same text out at 300 widths.
        for (int width = 100; width < 400; ++width)
            benchmark::DoNotOptimize(TextLayout::Measure(text, 16, width).height);
    }
}
BENCHMARK(WidenATextPixelByPixel)->Unit(benchmark::kMillisecond);
