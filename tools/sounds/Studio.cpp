#include "Studio.h"
#include "Notes.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <map>
#include <numbers>
#include <random>
#include <stdexcept>

// Adds one note. What sounds on after the end of a loop is heard at its beginning.
static void Add(Recording &all, const std::vector<float> &sound, size_t at, float left, float right)
{
    const size_t length = all.left.size();
    for (size_t i = 0; i < sound.size(); at = 0) {
        const size_t count = std::min(sound.size() - i, length - at);
        for (size_t k = 0; k < count; k++) {
            all.left[at + k] += sound[i + k] * left;
            all.right[at + k] += sound[i + k] * right;
        }
        i += count;
    }
}

// Lets the parts play together as people do: each a little uneven, and all in phrases of four bars, which swell, and linger
// before they end.
static Recording PlayTogether(const Piece &piece)
{
    const double beat = 60.0 / piece.tempo;
    std::vector<Melody> melodies;
    for (const Part &part : piece.parts) {
        melodies.push_back(ReadNotes(part.notes, piece.beatsInBar));
        if (piece.isLoop && std::abs(melodies.back().length - melodies.front().length) > .001)
            throw std::runtime_error("part " + std::to_string(melodies.size()) + " is not as long as the first");
    }
    const auto longest = std::max_element(melodies.begin(), melodies.end(),
                                          [](const Melody &one, const Melody &other) { return one.length < other.length; });
    const double tail = piece.isLoop ? 0 : 2 + piece.echo;
    const auto length = size_t((longest->length * beat + tail) * Rate);
    Recording all{std::vector<float>(length), std::vector<float>(length)};

    std::minstd_rand random(7);
    std::uniform_real_distribution<float> uneven(-1, 1);
    for (size_t i = 0; i < melodies.size(); i++) {
        const Part &part = piece.parts[i];
        const float left = part.volume * std::sqrt((1 - part.side) / 2), right = part.volume * std::sqrt((1 + part.side) / 2);
        std::map<std::array<double, 4>, std::vector<float>> played; // the same note comes again and again
        double chordAt = -1, late = 0;
        for (const Note &note : melodies[i].notes) {
            late = note.at == chordAt ? late + part.instrument.spread : .006 * (1 + uneven(random));
            chordAt = note.at;
            const float accent = std::fmod(note.at, piece.beatsInBar) == 0 ? 1 : .9f;
            auto &sound = played[{note.pitch, note.endPitch, note.length, note.loudness * accent}];
            if (sound.empty())
                sound = Play(part.instrument, note.pitch, note.endPitch, note.length * beat, note.loudness * accent);
            const double phrase = std::fmod(note.at / piece.beatsInBar / 4, 1);
            const double lingers = .5 * std::pow(phrase, 4) * (1 - phrase);
            const float push = (.85f + .2f * float(std::sin(phrase * std::numbers::pi))) * (1 + .07f * uneven(random));
            Add(all, sound, size_t(((note.at + lingers) * beat + late) * Rate) % length, left * push, right * push);
        }
    }
    return all;
}

// The room: sixteen echoes of different lengths that feed each other and lose their brightness on the way.
namespace {
class Room
{
public:
    static constexpr size_t Step = 736; // samples at a time: fewer than the shortest echo has

    explicit Room(const Piece &piece);
    void Answer(Recording &recording, size_t at, size_t samples, bool isHeard);

private:
    static constexpr std::array milliseconds{23.3, 26.9, 29.9, 33.1, 36.7, 40.3, 43.7, 47.9,
                                             51.7, 55.3, 59.9, 64.3, 69.1, 74.3, 80.9, 88.7};
    static constexpr size_t count = milliseconds.size();
    struct Echo
    {
        std::vector<float> samples; // what it gave back last, then what comes next
        float keep;
    };
    std::array<Echo, count> echoes;
    std::array<std::array<float, Step>, count> heard;
    float wet;
};
}

Room::Room(const Piece &piece)
{
    for (size_t i = 0; i < count; i++) {
        echoes[i].samples.resize(1 + size_t(milliseconds[i] * Rate / 1000));
        echoes[i].keep = float(std::pow(10, -3 * milliseconds[i] / 1000 / piece.echo));
    }
    const float keep = echoes[count / 2].keep;
    wet = piece.wet * std::sqrt((1 - keep * keep) / (count / 2)); // a long echo is no louder than a short one
}

// By itself, so that a browser soon has a quick version of it.
[[gnu::noinline]] void Room::Answer(Recording &recording, size_t at, size_t samples, bool isHeard)
{
    constexpr float dull = .16f;
    std::array<std::array<float, Step>, 2> answer{};
    for (size_t i = 0; i < count; i++) {
        const Echo &echo = echoes[i];
        for (size_t k = 0; k < samples; k++)
            heard[i][k] = echo.keep * (dull * echo.samples[k] + (1 - dull) * echo.samples[k + 1]);
        const float part = i % 4 < 2 ? wet : -wet;
        for (size_t k = 0; k < samples; k++)
            answer[i % 2][k] += part * heard[i][k];
    }
    for (size_t width = 1; width < count; width *= 2)
        for (size_t i = 0; i < count; i++)
            if ((i & width) == 0)
                for (size_t k = 0; k < samples; k++) {
                    const float one = heard[i][k], other = heard[i + width][k];
                    heard[i][k] = one + other;
                    heard[i + width][k] = one - other;
                }
    for (size_t i = 0; i < count; i++) {
        auto &waiting = echoes[i].samples;
        const float *fresh = &(i % 2 ? recording.right : recording.left)[at];
        std::copy(waiting.begin() + std::ptrdiff_t(samples), waiting.end(), waiting.begin());
        float *end = waiting.data() + waiting.size() - samples;
        for (size_t k = 0; k < samples; k++)
            end[k] = heard[i][k] / 4 + fresh[k];
    }
    if (isHeard)
        for (size_t k = 0; k < samples; k++) {
            recording.left[at + k] += answer[0][k];
            recording.right[at + k] += answer[1][k];
        }
}

static void AddRoom(Recording &recording, const Piece &piece)
{
    Room room(piece);
    const size_t length = recording.left.size();
    // The room of a loop already rings with its end when it begins.
    const size_t before = piece.isLoop ? std::min(length, size_t(piece.echo * 1.7 * Rate)) : 0;
    for (size_t done = 0; done < before + length;) {
        const size_t now = (done + length - before) % length, samples = std::min(Room::Step, length - now);
        room.Answer(recording, now, samples, done >= before);
        done += samples;
    }
}

// Brings the loudest third of a second to the level of the piece. A short knock stays below that: it is all peak.
static void SetLevel(Recording &recording, float level)
{
    constexpr size_t window = Rate / 3;
    constexpr float highest = .4f;
    double sum = 0, loudest = 0;
    float peak = 0;
    const auto power = [&](size_t i) {
        return (double(recording.left[i]) * recording.left[i] + double(recording.right[i]) * recording.right[i]) / 2;
    };
    for (size_t i = 0; i < recording.left.size(); i++) {
        sum += power(i) - (i >= window ? power(i - window) : 0);
        loudest = std::max(loudest, sum / window);
        peak = std::max({peak, std::abs(recording.left[i]), std::abs(recording.right[i])});
    }
    const float factor = std::min(float(std::pow(10, level / 20) / std::sqrt(loudest)), highest / peak);
    for (auto *side : {&recording.left, &recording.right})
        for (float &sample : *side)
            sample *= factor;
}

// Cuts the silence after the last echo, and lets the rest fade into it.
static void FadeOut(Recording &recording)
{
    constexpr float silent = .001f;
    size_t end = recording.left.size();
    while (end > 0 && std::abs(recording.left[end - 1]) < silent && std::abs(recording.right[end - 1]) < silent)
        end--;
    const size_t fade = std::min(end, size_t(Rate / 5));
    for (auto *side : {&recording.left, &recording.right}) {
        side->resize(end);
        for (size_t i = 0; i < fade; i++)
            (*side)[end - 1 - i] *= float(i) / float(fade);
    }
}

Recording Record(const Piece &piece)
{
    Recording recording = PlayTogether(piece);
    AddRoom(recording, piece);
    SetLevel(recording, piece.level);
    if (!piece.isLoop)
        FadeOut(recording);
    return recording;
}

void WriteWav(const Recording &recording, const std::string &file)
{
    struct Header
    {
        char riff[4]{'R', 'I', 'F', 'F'};
        uint32_t size;
        char wave[8]{'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t formatSize = 16;
        uint16_t coding = 1, sides = 2;
        uint32_t rate = Rate, bytesPerSecond = Rate * 4;
        uint16_t bytesPerSample = 4, bits = 16;
        char data[4]{'d', 'a', 't', 'a'};
        uint32_t dataSize;
    };
    std::vector<int16_t> samples;
    samples.reserve(recording.left.size() * 2);
    for (size_t i = 0; i < recording.left.size(); i++)
        for (float sample : {recording.left[i], recording.right[i]}) {
            if (std::abs(sample) >= 1)
                throw std::runtime_error("it is too loud");
            samples.push_back(int16_t(std::lround(sample * 32767)));
        }
    const auto bytes = uint32_t(samples.size() * sizeof(int16_t));
    const Header header{.size = uint32_t(sizeof(Header)) - 8 + bytes, .dataSize = bytes};
    std::FILE *output = std::fopen(file.c_str(), "wb");
    if (!output || std::fwrite(&header, sizeof header, 1, output) != 1 || std::fwrite(samples.data(), bytes, 1, output) != 1 ||
        std::fclose(output) != 0)
        throw std::runtime_error(file + " can't be written");
}
