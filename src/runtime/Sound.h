#pragma once
#include "runtime/Value.h"
#include <functional>
#include <string>
#include <string_view>

// A sound that was started. Channels stay readable for the whole run.
struct SoundChannel : Object
{
    static constexpr char SavedLetter = '~'; // never saved

    double Position() const; // milliseconds within the sound; stays after the end
    double Volume() const;
    void SetVolume(double volume);
    void Stop();                        // sends no completion; again does nothing
    std::function<void()> WhenComplete; // all loops are over; comes between frames

protected:
    SoundChannel() : Object(SavedLetter) {}
    ~SoundChannel() = default;
};

namespace Sound {
enum class Device
{
    Speakers, // the silent one when there are none
    Silent,   // keeps time with the clock
    None      // the same, but reports no audio output
};
// Takes the WAV files of a folder, 16 bits, mono or stereo: "bell.wav" is the sound "bell".
// An error line, or "".
std::string Open(const std::string &folder, Device device);
void Close();
bool HasOutput();

void Prepare(std::string_view name); // where a sound isn't ready at once

// None for a missing name, which is said once on the error output.
SoundChannel *Play(std::string_view name, double startMs = 0, int loops = 1, double volume = 1);
void StopAll();
double Volume();
void SetVolume(double volume); // of everything, 0 to 1

void SendCompletions();       // between frames
double UntilNextCompletion(); // milliseconds; a day when nothing plays
}
