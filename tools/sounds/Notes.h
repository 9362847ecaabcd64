#pragma once
#include <string>
#include <vector>

struct Note
{
    double at, length;      // in beats
    double pitch, endPitch; // in half-tones above A4; they differ in a slide
    float loudness;
};

struct Melody
{
    std::vector<Note> notes;
    double length = 0; // in beats, rests included
};

// Reads "mf A4:1.5 C#5:.5 D3+F3+A3:2 - | C4~G4": pitch and length in beats, which stays until it is changed; "+" sounds notes
// together, "~" slides, "-" rests, and "pp p mp mf f" tell how loud it goes on. A "|" must stand where a bar ends.
Melody ReadNotes(const std::string &text, int beatsInBar);

// Plays one figure over chords that follow each other: the numbers in it stand for the tones of a chord.
// Figure("1:1 2+3 2+3 | ", {"D3+F4+A4", "G2+D4+G4"}) is "D3:1 F4+A4 F4+A4 | G2:1 D4+G4 D4+G4 | ".
// Several figures, parted by "/", take turns.
std::string Figure(const std::string &figure, const std::vector<std::string> &chords);

std::string Times(int count, const std::string &notes);
