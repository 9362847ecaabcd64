#include "Studio.h"
#include "Notes.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <numbers>
#include <random>
#include <stdexcept>

// Adds one note, or what is left of it when it began before.
static void Add(Recording &all, const std::vector<float> &sound, std::ptrdiff_t at, float left, float right)
{
    const auto first = size_t(std::max<std::ptrdiff_t>(-at, 0));
    if (first >= sound.size())
        return;
    const size_t begin = first ? 0 : size_t(at), length = sound.size() - first;
    if (all.left.size() < begin + length)
        for (auto *side : {&all.left, &all.right})
            side->resize(begin + length);
    for (size_t i = 0; i < length; i++) {
        all.left[begin + i] += sound[first + i] * left;
        all.right[begin + i] += sound[first + i] * right;
    }
}

// The room: sixteen echoes of different lengths that feed each other and lose their brightness on the way.
class Room
{
public:
    static constexpr size_t Step = 736; // samples at a time: fewer than the shortest echo has

    explicit Room(const Piece &piece);
    void Answer(Recording &recording, size_t at, size_t samples);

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
[[gnu::noinline]] void Room::Answer(Recording &recording, size_t at, size_t samples)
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
    for (size_t k = 0; k < samples; k++) {
        recording.left[at + k] += answer[0][k];
        recording.right[at + k] += answer[1][k];
    }
}

// Lets the parts play together as people do: each a little uneven, and all in phrases of four bars, which swell, and linger
// before they end. Who blows takes breath then.
Performance::Performance(const Piece &piece) : room(std::make_unique<Room>(piece))
{
    const double beat = 60.0 / piece.tempo;
    std::vector<Melody> melodies;
    double beats = 0;
    for (const Part &part : piece.parts) {
        melodies.push_back(ReadNotes(part.notes, piece.beatsInBar));
        beats = std::max(beats, melodies.back().length);
        if (piece.isLoop && std::abs(melodies.back().length - melodies.front().length) > .001)
            throw std::runtime_error("part " + std::to_string(melodies.size()) + " is not as long as the first");
    }
    const double tail = piece.isLoop ? 0 : 2 + piece.echo;
    length = std::ptrdiff_t((beats * beat + tail) * Rate);
    // The room of a loop already rings with its end when it begins.
    position = piece.isLoop ? -std::min(length, std::ptrdiff_t(piece.echo * 1.7 * Rate)) : 0;

    std::minstd_rand random(7);
    std::uniform_real_distribution<float> uneven(-1, 1);
    for (size_t i = 0; i < melodies.size(); i++) {
        Player &player = players.emplace_back(Player{piece.parts[i]});
        double chordAt = -1, late = 0;
        for (const Note &note : melodies[i].notes) {
            late = note.at == chordAt ? late + player.part.instrument.spread : .006 * (1 + uneven(random));
            chordAt = note.at;
            const float accent = std::fmod(note.at, piece.beatsInBar) == 0 ? 1 : .9f;
            const double phrase = std::fmod(note.at / piece.beatsInBar / 4, 1);
            const double lingers = .5 * std::pow(phrase, 4) * (1 - phrase);
            const float push = (.85f + .2f * float(std::sin(phrase * std::numbers::pi))) * (1 + .07f * uneven(random));
            const auto at = std::ptrdiff_t(((note.at + lingers) * beat + late) * Rate);
            double seconds = note.length * beat;
            if (std::remainder(note.at + note.length, 4 * piece.beatsInBar) == 0)
                seconds -= std::min(double(player.part.instrument.breath), seconds / 2);
            const Tone tone{at, {note.pitch, note.endPitch, seconds, note.loudness * accent}, push};
            player.tones.push_back(tone);
            const double end = seconds + player.part.instrument.release;
            if (piece.isLoop && at - length + std::ptrdiff_t(end * Rate) > position)
                player.tones.push_back({at - length, tone.sound, push});
        }
        std::sort(player.tones.begin(), player.tones.end(), [](const Tone &one, const Tone &other) { return one.at < other.at; });
    }
    Play(size_t(-position));
}

Performance::~Performance() = default;

Recording Performance::Play(size_t samples)
{
    samples = std::min(samples, size_t(length - position));
    const std::ptrdiff_t end = position + std::ptrdiff_t(samples);
    for (Player &player : players) {
        const Part &part = player.part;
        const float left = part.volume * std::sqrt((1 - part.side) / 2), right = part.volume * std::sqrt((1 + part.side) / 2);
        std::map<std::array<double, 4>, std::vector<float>> played; // the same note comes again and again
        for (; player.next < player.tones.size() && player.tones[player.next].at < end; player.next++) {
            const auto &[at, tone, push] = player.tones[player.next];
            auto &sound = played[tone];
            if (sound.empty())
                sound = ::Play(part.instrument, tone[0], tone[1], tone[2], float(tone[3]));
            Add(ahead, sound, at - position, left * push, right * push);
        }
    }
    position = end;

    Recording stretch;
    for (auto side : {&Recording::left, &Recording::right}) {
        auto &from = ahead.*side;
        from.resize(std::max(from.size(), samples));
        (stretch.*side).assign(from.begin(), from.begin() + std::ptrdiff_t(samples));
        from.erase(from.begin(), from.begin() + std::ptrdiff_t(samples));
    }
    for (size_t at = 0; at < samples; at += Room::Step)
        room->Answer(stretch, at, std::min(Room::Step, samples - at));
    return stretch;
}

// What brings the loudest third of a second to a level. A short knock stays below that: it is all peak.
static float FactorTo(float level, const Recording &recording)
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
    return std::min(float(std::pow(10, level / 20) / std::sqrt(loudest)), highest / peak);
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

std::pair<Recording, float> Record(const Piece &piece)
{
    Performance performance(piece);
    Recording recording;
    for (Recording stretch = performance.Play(); !stretch.left.empty(); stretch = performance.Play())
        for (auto side : {&Recording::left, &Recording::right})
            (recording.*side).insert((recording.*side).end(), (stretch.*side).begin(), (stretch.*side).end());
    const float factor = FactorTo(piece.level, recording);
    for (auto *side : {&recording.left, &recording.right})
        for (float &sample : *side)
            sample *= factor;
    if (!piece.isLoop)
        FadeOut(recording);
    return {std::move(recording), factor};
}

std::vector<int16_t> ToSamples(const Recording &recording, float factor)
{
    std::vector<int16_t> samples;
    samples.reserve(recording.left.size() * 2);
    for (size_t i = 0; i < recording.left.size(); i++)
        for (float sample : {recording.left[i] * factor, recording.right[i] * factor}) {
            if (std::abs(sample) >= 1)
                throw std::runtime_error("it is too loud");
            samples.push_back(int16_t(std::lround(sample * 32767)));
        }
    return samples;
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
    const std::vector<int16_t> samples = ToSamples(recording);
    const auto bytes = uint32_t(samples.size() * sizeof(int16_t));
    const Header header{.size = uint32_t(sizeof(Header)) - 8 + bytes, .dataSize = bytes};
    std::FILE *output = std::fopen(file.c_str(), "wb");
    if (!output || std::fwrite(&header, sizeof header, 1, output) != 1 || std::fwrite(samples.data(), bytes, 1, output) != 1 ||
        std::fclose(output) != 0)
        throw std::runtime_error(file + " can't be written");
}
