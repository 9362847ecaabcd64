#pragma once
#include <vector>

constexpr int Rate = 32000; // samples a second

// One of the pure tones that a sound is made of.
struct Partial
{
    float ratio;    // to the pitch of the note
    float strength; // beside the others
    float ring = 0; // seconds until A4 has died away, lower notes longer; 0: sounds on while the note is held
};

// Breath, or the knock of a finger: a rushing sound around a pitch.
struct Rush
{
    float ratio = 1, strength = 0, ring = 0;
    float width = .3f; // 0 whistles, 1 rushes
};

struct Instrument
{
    std::vector<Partial> partials{};
    float attack = .002f; // seconds until it is fully there
    float release = .2f;  // seconds until it is silent after the end of the note
    float vibrato = 0;    // in half-tones
    float breath = 0;     // seconds of silence before the next phrase
    Rush rush{};
    float spread = 0; // seconds between the tones of a chord, from the lowest up
};

extern const Instrument MusicBox, Celesta, Vibraphone, Harp, Guitar, Pizzicato; // struck and plucked
extern const Instrument Flute, Clarinet, Strings, Glass;                        // blown, bowed and rubbed
extern const Instrument Brush, Breeze, Drum;                                    // what only rushes or beats
extern const Instrument Bell, Latch, Wood, Spring, Stardust;                    // things of the house and of magic

// One note: pitches in half-tones above A4, loudness from 0 to 1.
std::vector<float> Play(const Instrument &instrument, double pitch, double endPitch, double seconds, float loudness);
