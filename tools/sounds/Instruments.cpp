#include "Instruments.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <numbers>
#include <random>
#include <utility>

// A string that is plucked at a part of its length. Its high tones die first, on a dull string sooner.
static std::vector<Partial> String(double pluckedAt, float ring, int count, float dull)
{
    std::vector<Partial> partials;
    for (int i = 1; i <= count; i++)
        partials.push_back({float(i * std::sqrt(1 + .0001 * i * i)),
                            float(std::sin(std::numbers::pi * i * pluckedAt) / std::pow(i, .7)),
                            ring / (1 + dull * float(i * i - 1))});
    return partials;
}

// What is blown or bowed: the lowest tones as they are given, then ever softer ones.
static std::vector<Partial> Held(std::vector<Partial> partials, int count, float steepness)
{
    const Partial last = partials.back();
    for (float ratio = last.ratio + 1; ratio <= float(count); ratio++)
        partials.push_back({ratio, last.strength * std::pow(last.ratio / ratio, steepness)});
    return partials;
}

// Small bells sound an octave above what is written.
const Instrument MusicBox{
    .partials = {{2, 1, 2.6f}, {4.01f, .2f, 1.4f}, {6.02f, .1f, .9f}, {9.1f, .08f, .5f}, {12.5f, .08f, .3f}},
    .release = 1.6f,
    .rush = {9, .07f, .03f, .6f},
    .spread = .012f,
};
const Instrument Celesta{
    .partials = {{2, 1, 2.2f}, {4, .12f, 1.4f}, {8.02f, .14f, .7f}, {13.1f, .04f, .4f}},
    .attack = .003f,
    .release = 1.2f,
    .rush = {8, .05f, .03f, .6f},
};
const Instrument Vibraphone{
    .partials = {{1, 1, 4}, {1.0015f, .35f, 4}, {4, .16f, 1.6f}, {10, .07f, .6f}, {17.6f, .02f, .2f}},
    .attack = .003f,
    .release = .9f,
    .rush = {9, .03f, .02f, .7f},
};
const Instrument Harp{
    .partials = String(.35, 3.2f, 24, .02f), .attack = .003f, .release = 1, .rush = {9, .06f, .03f, .7f}, .spread = .022f};
const Instrument Guitar{
    .partials = String(.21, 2.8f, 30, .012f), .attack = .002f, .release = 1.2f, .rush = {14, .12f, .04f, .7f}, .spread = .014f};
const Instrument Pizzicato{.partials = String(.3, .8f, 14, .04f), .release = .25f, .rush = {9, .2f, .04f, .7f}, .spread = .008f};

const Instrument Flute{
    .partials = Held({{1, 1}, {2, .3f}, {3, .14f}, {4, .06f}}, 12, 1.6f),
    .attack = .07f,
    .release = .16f,
    .vibrato = .14f,
    .breath = .3f,
    .rush = {5, .009f, 0, .5f},
};
const Instrument Clarinet{
    .partials = {{1, 1}, {2, .04f}, {3, .36f}, {4, .04f}, {5, .16f}, {7, .09f}, {9, .06f}, {11, .035f}, {13, .02f}, {15, .012f}},
    .attack = .05f,
    .release = .14f,
    .vibrato = .05f,
    .breath = .3f,
    .rush = {9, .01f, 0, .5f},
};
const Instrument Strings{
    .partials = Held({{1, 1.3f}, {1.0035f, .3f}, {.9968f, .25f}, {2, .45f}, {2.006f, .15f}, {3, .24f}, {3.01f, .08f}, {4, .14f}},
                     24, 1.1f),
    .attack = .45f,
    .release = .8f,
    .vibrato = .06f,
    .rush = {14, .006f, 0, .7f},
};
const Instrument Glass{
    .partials = {{1, 1.1f}, {1.0025f, .25f}, {2.32f, .03f}, {2, .1f}, {4.02f, .05f}, {7.1f, .02f}, {10.3f, .012f}},
    .attack = .2f,
    .release = 1.8f,
    .vibrato = .05f,
    .rush = {7, .006f, 0, .4f},
};
// A broom over the skin of a drum, and the wind in the leaves.
const Instrument Brush{.attack = .02f, .release = .1f, .rush = {1, .5f, .22f, .8f}};
const Instrument Breeze{.attack = 2.5f, .release = 3, .rush = {1, .2f, 0, .25f}};
const Instrument Drum{.partials = {{1, 1, .5f}, {1.59f, .5f, .3f}, {2.14f, .3f, .2f}, {2.92f, .2f, .15f}},
                      .release = .3f,
                      .rush = {8, .15f, .04f, .9f}};

const Instrument Bell{.partials = {{1, 1, .9f}, {1.006f, .7f, .9f}, {2.41f, .6f, .5f}, {3.9f, .3f, .3f}, {5.6f, .15f, .15f}},
                      .release = .5f};
const Instrument Latch{.partials = {{1, .7f, .16f}, {2.31f, 1, .13f}, {3.87f, .8f, .1f}, {6.1f, .5f, .07f}},
                       .attack = .001f,
                       .rush = {3, .35f, .05f, .9f}};
const Instrument Wood{.partials = {{1, 1, .2f}, {1.58f, .8f, .16f}, {2.76f, .6f, .12f}, {4.1f, .5f, .1f}, {6.3f, .4f, .07f}},
                      .attack = .001f,
                      .rush = {7, .35f, .04f, .9f}};
const Instrument Spring{.partials = {{1, 1}, {2, .4f}, {3, .2f}, {4, .08f}}, .attack = .012f, .release = .07f, .rush = {3, .02f}};
const Instrument Stardust{.partials = {{1, 1, 1.2f}, {1.01f, .7f, 1.1f}, {2.76f, .3f, .5f}, {5.4f, .1f, .2f}},
                          .attack = .004f,
                          .release = .9f,
                          .rush = {2, .05f, .2f, .3f}};

// What is left after one sample of something that falls by 60 dB in these seconds.
static float Decay(double seconds)
{
    return seconds > 0 ? float(std::pow(10, -3 / (seconds * Rate))) : 1;
}

// A partial is a pointer that turns and shrinks; its height is the sound. Each of the lanes has every eighth sample, so that
// the processor works on several at once.
static void AddPartial(std::vector<float> &sound, float strength, float decay, size_t stretch, const auto &frequencyAt)
{
    constexpr size_t lanes = 8;
    std::complex<float> pointer = strength;
    for (size_t from = 0; from < sound.size() && std::abs(pointer) > 1e-4f; from += stretch) {
        const double frequency = frequencyAt(double(from) / Rate);
        if (frequency > .45 * Rate)
            return;
        const std::complex<float> turn = std::polar(decay, float(2 * std::numbers::pi * frequency / Rate));
        std::array<float, lanes> x, y;
        std::complex<float> leap = 1;
        for (size_t lane = 0; lane < lanes; lane++, leap *= turn) {
            const auto start = pointer * leap;
            x[lane] = start.real();
            y[lane] = start.imag();
        }
        const float leapX = leap.real(), leapY = leap.imag();
        const size_t to = std::min(from + stretch, sound.size());
        for (size_t i = from; i < to; i += lanes)
            for (size_t lane = 0; lane < lanes; lane++) {
                sound[i + lane] += y[lane];
                const float before = x[lane];
                x[lane] = before * leapX - y[lane] * leapY;
                y[lane] = before * leapY + y[lane] * leapX;
            }
        pointer = {x[0], y[0]};
    }
}

static void AddRush(std::vector<float> &sound, const Rush &rush, float loudness, double frequency)
{
    static const std::vector<float> noise = [] {
        std::minstd_rand random(7);
        std::uniform_real_distribution<float> uneven(-1, 1);
        std::vector<float> samples(3 * Rate);
        std::generate(samples.begin(), samples.end(), [&] { return uneven(random); });
        for (size_t i = samples.size() - 1; i >= 2; i--)
            samples[i] -= samples[i - 2]; // it neither rumbles nor hisses
        return samples;
    }();
    const double angle = 2 * std::numbers::pi * std::min(frequency * rush.ratio / Rate, .4);
    const auto keep = float(std::exp(-angle * rush.width)), turn = float(2 * keep * std::cos(angle));
    const float even = std::sqrt(2 * (1 - keep * keep)); // as loud at any pitch and width
    const float decay = Decay(rush.ring);
    const size_t length = rush.ring > 0 ? std::min(sound.size(), size_t(1.5f * rush.ring * Rate)) : sound.size();
    float strength = rush.strength * loudness * even, last = 0, beforeLast = 0;
    for (size_t i = 0, at = size_t(frequency * 100) % noise.size(); i < length; i++) {
        const float now = noise[at] * strength + turn * last - keep * keep * beforeLast;
        beforeLast = std::exchange(last, now);
        strength *= decay;
        sound[i] += now;
        if (++at == noise.size())
            at = 0;
    }
}

std::vector<float> Play(const Instrument &instrument, double pitch, double endPitch, double seconds, float loudness)
{
    const bool isSteady = pitch == endPitch && instrument.vibrato == 0;
    const size_t stretch = isSteady ? 4096 : 128; // samples of one pitch
    const auto frequencyAt = [&](double time) {
        const double slide = std::min(time / seconds, 1.0), swing = std::min(time / .5, 1.0);
        const double vibrato = instrument.vibrato * swing * std::sin(2 * std::numbers::pi * 5.1 * time);
        return 440 * std::exp2((pitch + (endPitch - pitch) * slide + vibrato) / 12);
    };
    const double lowerRingsLonger = std::sqrt(440 / frequencyAt(0));
    constexpr size_t whole = 64; // so that no partial ends within a step
    std::vector<float> sound((size_t((seconds + instrument.release) * Rate) / whole + 1) * whole);

    for (const Partial &partial : instrument.partials) {
        const float softerIsRounder = std::pow(loudness, 1 + .12f * (partial.ratio - 1));
        AddPartial(sound, partial.strength * softerIsRounder, Decay(partial.ring * lowerRingsLonger), stretch,
                   [&](double time) { return frequencyAt(time) * partial.ratio; });
    }
    if (instrument.rush.strength > 0)
        AddRush(sound, instrument.rush, loudness, frequencyAt(0));

    const auto attack = size_t(instrument.attack * Rate), release = size_t(instrument.release * Rate);
    for (size_t i = 0; i < std::min(attack, sound.size()); i++) {
        const float in = float(i) / float(attack);
        sound[i] *= in * in * (3 - 2 * in);
    }
    for (size_t i = 0; i < std::min(release, sound.size()); i++) {
        const float out = float(i) / float(release);
        sound[sound.size() - 1 - i] *= out * out * out;
    }
    return sound;
}
