#include "runtime/Speakers.h"
#include "runtime/Sound.h"
#include "runtime/System.h"
#include <SDL.h>
#include <algorithm>
#include <alsa/asoundlib.h>
#include <array>
#include <csignal>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <unistd.h>
#include <vector>

namespace files = std::filesystem;

namespace {
constexpr int Rate = 48000;                // of the mixer
constexpr float Fade = 1 / (Rate * .005f); // a volume changes from 0 to 1 in 5 ms: a jump would be heard as a click

// A WAV file, 16 bits, mono or stereo.
struct Recording
{
    std::string file;
    std::streamoff begin = 0; // of its samples in the file
    int rate = 0, sides = 0;  // sides: 1 mono, 2 stereo
    int length = 0;           // in samples of one side
};

// A sound that is heard. Only a stretch of it lies in memory: music is as large as all the rest of the game.
struct Voice
{
    int number = 0;
    const Recording *recording = nullptr;
    std::ifstream file;
    std::vector<int16_t> samples;   // the stretch, and one more for each side, into which it passes
    int begin = 0, end = 0;         // of the stretch, in samples of one side
    double step = 1;                // samples for each one of the mixer
    double at = 0;                  // where it is, in samples of one side
    int loops = 1;                  // still to play, this one included
    float volume = 1, loudness = 0; // loudness follows the volumes
    bool stops = false;
};

std::map<std::string, Recording, std::less<>> recordings;
SDL_AudioDeviceID device = 0;

// The device's thread mixes, so all that concerns these is done while holding the lock.
std::mutex mutex;
std::vector<Voice> voices;
float globalVolume = 1;

// Reads the stretch that begins there. After a sound's last sample comes its first: it may be repeated.
bool Read(Voice &voice, int begin)
{
    constexpr int longest = 1 << 13;
    const Recording &recording = *voice.recording;
    const int width = recording.sides * int(sizeof(int16_t)), end = std::min(begin + longest, recording.length);
    voice.begin = begin;
    voice.end = end;
    voice.samples.resize(size_t(end - begin + 1) * recording.sides);
    const auto read = [&](int first, int count, int16_t *to) {
        voice.file.seekg(recording.begin + std::streamoff(first) * width);
        voice.file.read(reinterpret_cast<char *>(to), std::streamsize(count) * width);
    };
    read(begin, end - begin, voice.samples.data());
    read(end % recording.length, 1, &voice.samples[voice.samples.size() - recording.sides]);
    return bool(voice.file);
}

// Adds what is heard of a voice in so many samples of the mixer. False when it has ended.
bool Mix(Voice &voice, float *heard, int count)
{
    const int sides = voice.recording->sides, length = voice.recording->length;
    const float wanted = voice.stops ? 0 : voice.volume * globalVolume;
    for (; count > 0 && voice.loops > 0; --count) {
        voice.loudness += std::clamp(wanted - voice.loudness, -Fade, Fade);
        if (voice.stops && voice.loudness <= 0)
            return false;
        const int now = int(voice.at);
        if ((now < voice.begin || now >= voice.end) && !Read(voice, now)) {
            std::fputs((voice.recording->file + " breaks off\n").c_str(), stderr);
            return false;
        }
        const auto part = float(voice.at - now);
        const int16_t *sample = &voice.samples[size_t(now - voice.begin) * sides];
        for (int side = 0; side < 2; side++, sample += sides - 1)
            *heard++ += (float(sample[0]) * (1 - part) + float(sample[sides]) * part) * voice.loudness / 32768;
        voice.at += voice.step;
        if (voice.at >= length) {
            voice.at -= length;
            --voice.loops;
        }
    }
    return voice.loops > 0;
}

void Fill(void *, Uint8 *buffer, int size)
{
    std::memset(buffer, 0, size);
    const std::lock_guard held(mutex);
    std::erase_if(voices,
                  [&](Voice &voice) { return !Mix(voice, reinterpret_cast<float *>(buffer), size / int(2 * sizeof(float))); });
}

template <class T> T Take(std::istream &file)
{
    T value{};
    file.read(reinterpret_cast<char *>(&value), sizeof value);
    return value;
}

// Finds the samples in a WAV file: "RIFF", a size, "WAVE", then pieces that begin with their name and size.
bool ReadHeader(Recording &recording)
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

// Where there is no sound card, its library complains in a dozen lines; one of ours is enough.
void KeepSilent(const char *, int, const char *, int, const char *, ...) {}

template <class Change> void Find(int number, Change change)
{
    const std::lock_guard held(mutex);
    for (Voice &voice : voices)
        if (voice.number == number)
            change(voice);
}
}

std::string Speakers::ReadLengths(const std::string &folder, Lengths &lengths)
{
    std::string broken;
    std::error_code error;
    for (const auto &entry : files::directory_iterator(folder, error)) {
        if (entry.path().extension() != ".wav")
            continue;
        Recording recording{entry.path()};
        if (ReadHeader(recording)) {
            lengths.emplace(entry.path().stem(), recording.length * 1000. / recording.rate);
            recordings.emplace(entry.path().stem(), recording);
        } else {
            broken = recording.file + " is no whole WAV file of 16 bits, mono or stereo";
        }
    }
    return error ? "The sounds in " + folder + " can't be read: " + error.message() : broken;
}

bool Speakers::Open()
{
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024; // half a frame of the game
    wanted.callback = Fill;
    snd_lib_error_set_handler(KeepSilent);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) {
        std::atexit(Close); // before the voices go
        SDL_PauseAudioDevice(device, 0);
    } else {
        System::SayOnce(std::string("The game plays without sound: ") + SDL_GetError());
    }
    return device != 0;
}

void Speakers::Close()
{
    if (!device)
        return;
    const auto fading = [] {
        const std::lock_guard held(mutex);
        for (Voice &voice : voices)
            voice.stops = true;
        return !voices.empty();
    };
    for (int i = 0; i < 10 && fading(); i++)
        SDL_Delay(10);
    // It waits for the device's thread. When that hangs, the program ends without it: the game has been saved.
    std::signal(SIGALRM, [](int) { std::_Exit(0); });
    alarm(2);
    SDL_CloseAudioDevice(device);
    alarm(0);
    device = 0;
}

void Speakers::Prepare(const std::string &) {} // all are there

void Speakers::Play(int number, const std::string &sound, double startMs, int loops, double volume)
{
    const Recording &recording = recordings.find(sound)->second;
    Voice voice{.number = number, .recording = &recording, .file = std::ifstream(recording.file, std::ios::binary)};
    voice.step = double(recording.rate) / Rate;
    voice.at = startMs * recording.rate / 1000;
    voice.loops = loops;
    voice.volume = float(volume);
    if (voice.at >= recording.length) {
        voice.at = 0;
        --voice.loops;
    }
    if (!Read(voice, int(voice.at)))
        return System::SayOnce(recording.file + " can't be read any more");
    const std::lock_guard held(mutex);
    voice.loudness = startMs > 0 ? 0 : voice.volume * globalVolume; // a sound's own beginning stays as sharp as it is
    voices.push_back(std::move(voice));
}

void Speakers::SetVolume(int number, double volume)
{
    Find(number, [&](Voice &voice) { voice.volume = float(volume); });
}

void Speakers::SetVolume(double volume)
{
    const std::lock_guard held(mutex);
    globalVolume = float(volume);
}

void Speakers::Stop(int number)
{
    Find(number, [](Voice &voice) { voice.stops = true; });
}
