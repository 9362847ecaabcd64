#pragma once
#include "runtime/Value.h"
#include <functional>
#include <string>
#include <string_view>

// A sound that was started. Channels stay readable for the whole run.
struct SoundChannel : Object
{
    static constexpr char SavedLetter = '~'; // never saved
    SoundChannel() : Object(SavedLetter) {}

    double Position() const; // milliseconds within the sound; stays after the end
    double Volume() const;
    void SetVolume(double volume);
    void Stop();                        // sends no completion; again does nothing
    std::function<void()> WhenComplete; // all loops are over; comes between frames

private:
    friend struct Mixer;
    int voice = 0;
};

namespace Sound
{
enum class Device
{
    Speakers, // the silent one when there is none
    Silent,   // keeps time with the clock
    None      // reports no audio output
};
void Open(const std::string &folder, Device device); // of WAV files, one for each name
void Close();
bool HasOutput();

// None for a missing name, which is said once on the error output.
SoundChannel *Play(std::string_view name, double startMs = 0, int loops = 1, double volume = 1);
void StopAll();
double Volume();
void SetVolume(double volume); // of everything, 0 to 1

void SendCompletions(); // between frames
}
