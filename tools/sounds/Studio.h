#pragma once
#include "Instruments.h"
#include <string>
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

// Plays a piece. What still sounds at the end of a loop goes on at its beginning.
Recording Record(const Piece &piece);
void WriteWav(const Recording &recording, const std::string &file);
