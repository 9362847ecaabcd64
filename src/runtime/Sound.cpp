#include "runtime/Sound.h"
#include "runtime/Clock.h"
#include "runtime/Speakers.h"
#include "runtime/System.h"
#include <algorithm>
#include <cmath>
#include <deque>
#include <optional>
#include <vector>

namespace { // the game has a Voice of its own
// What plays a sound. The game sees its channel only.
struct Voice final : SoundChannel
{
    int number = 0;
    double length = 0; // of one turn, in milliseconds
    int loops = 1;
    double volume = 1;
    double began = 0;              // when its first turn began, or would have
    std::optional<double> stopped; // when it was over or broken off

    double Passed() const { return stopped.value_or(Clock::Elapsed()) - began; }
    double Left() const { return length * loops - Passed(); }
};
}

static Speakers::Lengths lengths;
static std::deque<Voice> voices;
static std::vector<Voice *> playing;
static double globalVolume = 1;
static bool hasOutput = false, hasSpeakers = false;

std::string Sound::Open(const std::string &folder, Device device)
{
    if (std::string mistake = Speakers::ReadLengths(folder, lengths); !mistake.empty())
        return mistake;
    hasOutput = device != Device::None;
    hasSpeakers = device == Device::Speakers && Speakers::Open();
    return "";
}

void Sound::Close()
{
    StopAll();
    if (hasSpeakers)
        Speakers::Close();
    hasSpeakers = false;
}

bool Sound::HasOutput()
{
    return hasOutput;
}

void Sound::Prepare(std::string_view name)
{
    if (const auto found = lengths.find(name); hasSpeakers && found != lengths.end())
        Speakers::Prepare(found->first);
}

// What a volume or a position may be: other numbers come from damaged files.
static double Within(double number, double most)
{
    return number > 0 ? std::min(number, most) : 0;
}

SoundChannel *Sound::Play(std::string_view name, double startMs, int loops, double volume)
{
    const auto found = lengths.find(name);
    if (found == lengths.end()) {
        System::SayOnce("There is no sound \"" + std::string(name) + "\"");
        return nullptr;
    }
    Voice &voice = voices.emplace_back();
    const double start = Within(startMs, found->second);
    voice.number = int(voices.size());
    voice.length = found->second;
    voice.loops = std::max(loops, 1);
    voice.volume = Within(volume, 1);
    voice.began = Clock::Elapsed() - start;
    playing.push_back(&voice);
    if (hasSpeakers)
        Speakers::Play(voice.number, found->first, start, voice.loops, voice.volume);
    return &voice;
}

void Sound::StopAll()
{
    while (!playing.empty())
        playing.back()->Stop();
}

double Sound::Volume()
{
    return globalVolume;
}

void Sound::SetVolume(double volume)
{
    globalVolume = Within(volume, 1);
    if (hasSpeakers)
        Speakers::SetVolume(globalVolume);
}

void Sound::SendCompletions()
{
    // One by one: a handler may stop others that are over as well.
    const auto isOver = [](const Voice *voice) { return voice->Left() <= 0; };
    for (auto over = playing.begin(); (over = std::find_if(playing.begin(), playing.end(), isOver)) != playing.end();) {
        Voice *voice = *over;
        playing.erase(over);
        voice->stopped = voice->began + voice->length * voice->loops;
        if (const auto whenComplete = voice->WhenComplete)
            System::Guard(whenComplete, [] { return "End of a sound"; });
    }
}

double Sound::UntilNextCompletion()
{
    double next = 24 * 60 * 60 * 1000;
    for (const Voice *voice : playing)
        next = std::min(next, voice->Left());
    return std::max(next, 0.0);
}

double SoundChannel::Position() const
{
    const auto &voice = static_cast<const Voice &>(*this);
    return voice.Left() <= 0 ? voice.length : std::fmod(voice.Passed(), voice.length);
}

double SoundChannel::Volume() const
{
    return static_cast<const Voice &>(*this).volume;
}

void SoundChannel::SetVolume(double volume)
{
    auto &voice = static_cast<Voice &>(*this);
    voice.volume = Within(volume, 1);
    if (hasSpeakers)
        Speakers::SetVolume(voice.number, voice.volume);
}

void SoundChannel::Stop()
{
    auto &voice = static_cast<Voice &>(*this);
    if (std::erase(playing, &voice) == 0)
        return;
    voice.stopped = Clock::Elapsed();
    if (hasSpeakers)
        Speakers::Stop(voice.number);
}
