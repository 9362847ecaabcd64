#include "runtime/Sound.h"
#include "runtime/Clock.h"
#include "runtime/System.h"
#include <SDL.h>
#include <algorithm>
#include <alsa/asoundlib.h>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>

namespace files = std::filesystem;

namespace { // the game has a Voice of its own
struct Recording
{
    std::string file;
    std::streamoff begin = 0; // of its samples in the file
    int rate = 0, sides = 0;  // sides: 1 mono, 2 stereo
    int length = 0;           // in samples of one side
};

// What plays a recording. The game sees its channel only.
struct Voice final : SoundChannel
{
    const Recording *recording = nullptr;
    std::vector<int16_t> samples; // only while it is heard
    double at = 0;                // where it is in the recording, in samples of one side
    int loops = 1;                // still to play, this one included
    double volume = 1;
};
}

static constexpr int Rate = 48000; // of the mixer: a whole number for each millisecond

static std::map<std::string, Recording, std::less<>> recordings;
static std::deque<Voice> voices;
static std::vector<Voice *> playing;
static double globalVolume = 1;
static bool hasOutput = false;
static SDL_AudioDeviceID speakers = 0;

// Moves a voice on by so many samples of the mixer, and adds what is heard of it. Without a buffer only its time passes.
static void MoveOn(Voice &voice, int64_t count, float *heard)
{
    const int length = voice.recording->length, sides = voice.recording->sides;
    const double step = double(voice.recording->rate) / Rate;
    const auto loudness = float(voice.volume * globalVolume / 32768);
    while (count > 0 && voice.loops > 0) {
        const auto run = std::min(count, int64_t(std::ceil((length - voice.at) / step)));
        for (int64_t i = 0; heard && i < run; i++) {
            const double at = voice.at + double(i) * step;
            const auto part = float(at - std::floor(at));
            const int16_t *sample = &voice.samples[size_t(at) * sides];
            for (int side = 0; side < 2; side++, sample += sides - 1)
                *heard++ += (float(sample[0]) * (1 - part) + float(sample[sides]) * part) * loudness;
        }
        count -= run;
        voice.at += double(run) * step;
        if (voice.at >= length)
            voice.at = --voice.loops > 0 ? voice.at - length : length;
    }
}

// The device's thread moves the voices on, so all that concerns them is done while holding this lock.
// Without a device they follow the clock.
static std::unique_lock<std::mutex> HoldVoices()
{
    static std::mutex mutex;
    static double movedTo = 0;
    std::unique_lock held(mutex);
    if (!speakers) {
        const double now = std::floor(Clock::Elapsed() * Rate / 1000);
        for (Voice *voice : playing)
            MoveOn(*voice, int64_t(now - movedTo), nullptr);
        movedTo = now;
    }
    return held;
}

static void Fill(void *, Uint8 *buffer, int size)
{
    std::memset(buffer, 0, size);
    const auto held = HoldVoices();
    for (Voice *voice : playing)
        MoveOn(*voice, size / int(2 * sizeof(float)), reinterpret_cast<float *>(buffer));
}

template <class T> static T Take(std::istream &file)
{
    T value{};
    file.read(reinterpret_cast<char *>(&value), sizeof value);
    return value;
}

// Finds the samples in a WAV file: "RIFF", a size, "WAVE", then pieces that begin with their name and size.
static bool ReadHeader(Recording &recording)
{
    struct Piece
    {
        char name[4];
        uint32_t size;
        bool Is(const char *other) const { return std::memcmp(name, other, sizeof name) == 0; }
    };
    struct Format
    {
        uint16_t coding, sides;
        uint32_t rate, bytesPerSecond;
        uint16_t bytesPerSample, bits;
    };
    std::ifstream file(recording.file, std::ios::binary);
    if (!Take<Piece>(file).Is("RIFF") || std::memcmp(Take<std::array<char, 4>>(file).data(), "WAVE", 4) != 0)
        return false;
    Format format{};
    while (true) {
        const auto piece = Take<Piece>(file);
        const std::streamoff begin = file.tellg();
        if (!file)
            return false;
        if (piece.Is("data")) {
            if (format.coding != 1 || format.bits != 16 || format.sides < 1 || format.sides > 2 || format.rate == 0)
                return false;
            recording.begin = begin;
            recording.rate = int(format.rate);
            recording.sides = format.sides;
            recording.length = int(piece.size / 2 / format.sides);
            std::error_code error;
            return recording.length > 0 && uintmax_t(begin) + piece.size <= files::file_size(recording.file, error);
        }
        if (piece.Is("fmt "))
            format = Take<Format>(file);
        file.seekg(begin + piece.size + piece.size % 2);
    }
}

static std::vector<int16_t> ReadSamples(const Recording &recording)
{
    // Two more follow the last one: the first ones again, into which it passes when the sound is repeated.
    const size_t length = size_t(recording.length) * recording.sides, more = size_t(2) * recording.sides;
    std::vector<int16_t> samples(length + more);
    std::ifstream file(recording.file, std::ios::binary);
    file.seekg(recording.begin);
    if (!file.read(reinterpret_cast<char *>(samples.data()), std::streamsize(length * sizeof(int16_t))))
        System::SayOnce(recording.file + " can't be read any more");
    std::copy_n(samples.begin(), more, samples.begin() + std::ptrdiff_t(length));
    return samples;
}

// Where there is no sound card, its library complains in a dozen lines; one of ours is enough.
static void KeepSilent(const char *, int, const char *, int, const char *, ...) {}

std::string Sound::Open(const std::string &folder, Device device)
{
    std::string broken;
    std::error_code error;
    for (const auto &entry : files::directory_iterator(folder, error)) {
        if (entry.path().extension() != ".wav")
            continue;
        Recording recording{entry.path()};
        if (ReadHeader(recording))
            recordings.emplace(entry.path().stem(), recording);
        else
            broken = recording.file + " is no whole WAV file of 16 bits, mono or stereo";
    }
    if (error)
        broken = "The sounds in " + folder + " can't be read: " + error.message();
    if (!broken.empty())
        return broken;

    hasOutput = device != Device::None;
    if (device == Device::Speakers) {
        SDL_AudioSpec wanted{};
        wanted.freq = Rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024; // half a frame of the game: positions move on in every frame
        wanted.callback = Fill;
        snd_lib_error_set_handler(KeepSilent);
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
            speakers = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (speakers) {
            std::atexit(Close); // before the voices go
            SDL_PauseAudioDevice(speakers, 0);
        } else {
            System::SayOnce(std::string("The game plays without sound: ") + SDL_GetError());
        }
    }
    return "";
}

void Sound::Close()
{
    StopAll();
    if (speakers)
        SDL_CloseAudioDevice(speakers); // waits for its thread
    speakers = 0;
}

bool Sound::HasOutput()
{
    return hasOutput;
}

// What a volume or a position may be: other numbers come from damaged files.
static double Within(double number, double most)
{
    return number > 0 ? std::min(number, most) : 0;
}

SoundChannel *Sound::Play(std::string_view name, double startMs, int loops, double volume)
{
    const auto found = recordings.find(name);
    if (found == recordings.end()) {
        System::SayOnce("There is no sound \"" + std::string(name) + "\"");
        return nullptr;
    }
    const Recording &recording = found->second;
    Voice &voice = voices.emplace_back();
    voice.recording = &recording;
    voice.at = Within(startMs * recording.rate / 1000, recording.length);
    voice.loops = std::max(loops, 1);
    voice.volume = Within(volume, 1);
    if (speakers)
        voice.samples = ReadSamples(recording);
    const auto held = HoldVoices();
    playing.push_back(&voice);
    return &voice;
}

static void Silence(Voice *voice)
{
    std::erase(playing, voice);
    voice->samples = {};
}

void Sound::StopAll()
{
    const auto held = HoldVoices();
    while (!playing.empty())
        Silence(playing.back());
}

double Sound::Volume()
{
    return globalVolume;
}

void Sound::SetVolume(double volume)
{
    const auto held = HoldVoices();
    globalVolume = Within(volume, 1);
}

// The next voice whose loops are over, if any.
static Voice *TakeFinished()
{
    const auto held = HoldVoices();
    const auto over = std::find_if(playing.begin(), playing.end(), [](Voice *voice) { return voice->loops == 0; });
    if (over == playing.end())
        return nullptr;
    Voice *voice = *over;
    Silence(voice);
    return voice;
}

void Sound::SendCompletions()
{
    // One by one: a handler may stop others that are over as well.
    while (Voice *voice = TakeFinished())
        if (const auto whenComplete = voice->WhenComplete)
            System::Guard(whenComplete, [] { return "End of a sound"; });
}

double Sound::UntilNextCompletion()
{
    const auto held = HoldVoices();
    double next = 24 * 60 * 60 * 1000;
    for (const Voice *voice : playing)
        next = std::min(next, (double(voice->loops) * voice->recording->length - voice->at) * 1000 / voice->recording->rate);
    return std::max(next, 0.0);
}

double SoundChannel::Position() const
{
    const auto held = HoldVoices();
    const auto &voice = static_cast<const Voice &>(*this);
    return voice.at * 1000 / voice.recording->rate;
}

double SoundChannel::Volume() const
{
    return static_cast<const Voice &>(*this).volume;
}

void SoundChannel::SetVolume(double volume)
{
    const auto held = HoldVoices();
    static_cast<Voice &>(*this).volume = Within(volume, 1);
}

void SoundChannel::Stop()
{
    const auto held = HoldVoices();
    Silence(static_cast<Voice *>(this));
}
