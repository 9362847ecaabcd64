#pragma once
#include "Instruments.h"
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct Part
{
    const Instrument &instrument;
    float volume;
    float side; // where it sits, from -1 left to 1 right
    std::string notes;
};

struct Piece
{
    std::string name;
    int tempo; // beats a minute
    int beatsInBar = 4;
    bool isLoop = false;
    float level = -20; // how loud its loudest moment is, in dB
    float echo = 1;    // seconds that the room rings
    float wet = .35f;  // how loud that is beside the instruments
    std::vector<Part> parts;
};

struct Recording
{
    std::vector<float> left, right;
};

// Plays a piece from its beginning, a stretch at a time: a long one would fill the memory, and who waits for it hears it sooner.
// What still sounds at the end of a loop goes on at its beginning.
class Performance
{
public:
    explicit Performance(const Piece &piece);
    ~Performance();
    Recording Play(size_t samples = 8 * Rate); // the next ones; fewer at the end, then none

private:
    struct Tone
    {
        std::ptrdiff_t at;
        std::array<double, 4> sound; // pitch, end pitch, seconds, loudness
        float push;
    };
    struct Player
    {
        const Part &part;
        std::vector<Tone> tones{};
        size_t next = 0;
    };
    std::vector<Player> players;
    std::unique_ptr<class Room> room;
    std::ptrdiff_t position, length; // in samples
    Recording ahead;                 // what still sounds after the last stretch
};

// The whole piece at its level, and the factor that brought it there.
std::pair<Recording, float> Record(const Piece &piece);
std::vector<int16_t> ToSamples(const Recording &recording, float factor = 1); // left and right in turn
void WriteWav(const Recording &recording, const std::string &file);
