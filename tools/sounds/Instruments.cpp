#include "Instruments.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <utility>

// A string that is plucked at a part of its length. Its high tones die first.
static std::vector<Partial> String(double pluckedAt, float ring, int count)
{
    std::vector<Partial> partials;
    for (int i = 1; i <= count; i++)
        partials.push_back({float(i * std::sqrt(1 + .0002 * i * i)),
                            float(std::sin(std::numbers::pi * i * pluckedAt) / std::pow(i, .75)),
                            ring / (1 + .08f * float(i * i - 1))});
    return partials;
}

// Small bells sound an octave above what is written.
const Instrument MusicBox{
    .partials = {{2, 1, 2.6f}, {4.01f, .2f, 1.2f}, {6.02f, .05f, .6f}, {12.5f, .08f, .2f}},
    .release = 1.6f,
    .rush = {6, .05f, .03f},
    .spread = .012f,
};
const Instrument Celesta{
    .partials = {{2, 1, 2.2f}, {4, .1f, 1.1f}, {8.02f, .12f, .4f}},
    .attack = .003f,
    .release = 1.2f,
    .rush = {4, .04f, .03f},
};
const Instrument Vibraphone{
    .partials = {{1, 1, 4}, {1.0015f, .35f, 4}, {4, .13f, 1.1f}, {10, .02f, .2f}},
    .attack = .004f,
    .release = .9f,
};
const Instrument Harp{.partials = String(.35, 3.2f, 9), .attack = .003f, .release = 1, .rush = {2, .08f, .04f}, .spread = .022f};
const Instrument Guitar{
    .partials = String(.27, 2.6f, 11), .attack = .002f, .release = .5f, .rush = {2, .15f, .05f}, .spread = .014f};
const Instrument Pizzicato{.partials = String(.3, .8f, 8), .release = .25f, .rush = {2, .25f, .05f}, .spread = .008f};

const Instrument Flute{
    .partials = {{1, 1}, {2, .28f}, {3, .1f}, {4, .03f}},
    .attack = .07f,
    .release = .16f,
    .vibrato = .14f,
    .rush = {2, .025f, 0, .15f},
};
const Instrument Clarinet{
    .partials = {{1, 1}, {2, .04f}, {3, .34f}, {4, .03f}, {5, .13f}, {7, .05f}},
    .attack = .05f,
    .release = .14f,
    .vibrato = .05f,
    .rush = {3, .008f, 0, .15f},
};
const Instrument Strings{
    .partials = {{1, 1}, {1.0035f, .8f}, {.9968f, .7f}, {2, .34f}, {2.006f, .26f}, {3, .16f}, {3.01f, .1f}, {4, .07f}, {5, .03f}},
    .attack = .45f,
    .release = .8f,
    .vibrato = .06f,
};
const Instrument Glass{
    .partials = {{1, 1}, {1.0025f, .55f}, {2.32f, .03f}, {2, .08f}, {4.02f, .02f}},
    .attack = .5f,
    .release = 1.8f,
    .vibrato = .05f,
    .rush = {4, .006f, 0, .1f},
};

const Instrument Bell{.partials = {{1, 1, .7f}, {1.006f, .6f, .7f}, {2.41f, .5f, .4f}, {3.9f, .25f, .2f}, {5.6f, .12f, .1f}},
                      .release = .5f};
const Instrument Latch{.partials = {{1, 1, .09f}, {2.31f, .7f, .06f}, {3.87f, .5f, .05f}, {6.1f, .3f, .03f}},
                       .attack = .0005f,
                       .rush = {2.5f, .8f, .035f, .9f}};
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

std::vector<float> Play(const Instrument &instrument, double pitch, double endPitch, double seconds, float loudness)
{
    constexpr size_t stretch = 64; // samples of one pitch
    const auto frequencyAt = [&](double time) {
        const double slide = std::min(time / seconds, 1.0), swing = std::min(time / .5, 1.0);
        const double vibrato = instrument.vibrato * swing * std::sin(2 * std::numbers::pi * 5.1 * time);
        return 440 * std::exp2((pitch + (endPitch - pitch) * slide + vibrato) / 12);
    };
    const double lowerRingsLonger = std::sqrt(440 / frequencyAt(0));
    std::vector<float> sound(size_t((seconds + instrument.release) * Rate));

    // Each partial is a pointer that turns and shrinks; its height is the sound.
    for (const Partial &partial : instrument.partials) {
        const float decay = Decay(partial.ring * lowerRingsLonger);
        const float softerIsRounder = std::pow(loudness, .12f * (partial.ratio - 1));
        float x = partial.strength * softerIsRounder, y = 0;
        for (size_t from = 0; from < sound.size() && std::abs(x) + std::abs(y) > 1e-4f; from += stretch) {
            const double frequency = frequencyAt(double(from) / Rate) * partial.ratio;
            if (frequency > .45 * Rate)
                break;
            const double angle = 2 * std::numbers::pi * frequency / Rate;
            const float turnX = decay * float(std::cos(angle)), turnY = decay * float(std::sin(angle));
            for (size_t i = from; i < std::min(from + stretch, sound.size()); i++) {
                sound[i] += y;
                const float before = x;
                x = before * turnX - y * turnY;
                y = before * turnY + y * turnX;
            }
        }
    }

    if (const Rush &rush = instrument.rush; rush.strength > 0) {
        std::minstd_rand random(unsigned(1000 + 10 * pitch + 100 * seconds));
        std::uniform_real_distribution<float> noise(-1, 1);
        const double angle = 2 * std::numbers::pi * std::min(frequencyAt(0) * rush.ratio / Rate, .4);
        const auto keep = float(std::exp(-angle * rush.width)), turn = float(2 * keep * std::cos(angle));
        const float even = 3.5f * float(std::sin(angle)) * std::sqrt(1 - keep); // as loud at any pitch and width
        const float decay = Decay(rush.ring);
        float strength = rush.strength * even, last = 0, beforeLast = 0;
        for (float &sample : sound) {
            const float now = noise(random) * strength + turn * last - keep * keep * beforeLast;
            beforeLast = std::exchange(last, now);
            strength *= decay;
            sample += now;
        }
    }

    const double attack = instrument.attack * Rate, release = instrument.release * Rate;
    for (size_t i = 0; i < sound.size(); i++) {
        const double in = std::min(double(i) / attack, 1.0), out = std::min(double(sound.size() - i) / release, 1.0);
        sound[i] *= loudness * float(in * in * (3 - 2 * in) * out * out * out);
    }
    return sound;
}
