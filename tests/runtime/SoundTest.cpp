/*
 * Plays generated WAV files and checks when sounds end, where they stand and what reaches the
 * speakers. Without a real device, time comes from the Clock, which Frames moves on by hand. With
 * the SDL disk driver, time is real and the output lands in a file that Samples reads back once
 * the sound is closed. In both cases WhenComplete runs from SendCompletions, and heard collects
 * the names in the order they were told.
 */
#include "runtime/Sound.h"
#include "TestFolder.h"
#include "Wav.h"
#include "runtime/Clock.h"
#include "runtime/Storage.h"
#include <chrono>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace {
struct SoundTest : testing::Test
{
    TestFolder folder;
    std::string heard; // completions
    SoundTest()
    {
        Storage::Write(folder / "bell.wav", Wav(100, 22050, {8000}));
        Storage::Write(folder / "line_1.mp3.wav", Wav(1000, 44100, {4000, -4000}));
    }
    SoundChannel *Play(const char *name, double start = 0, int loops = 1, double volume = 1)
    {
        SoundChannel *channel = Sound::Play(name, start, loops, volume);
        // Play gives null for an unknown name. The callback keeps the pointer to the name, which
        // therefore has to outlive the sound, as a literal does.
        if (channel)
            channel->WhenComplete = [this, name] { heard += name + std::string(" "); };
        return channel;
    }
    // The device is a file, which shows what the speakers would get.
    std::string OpenSpeakers() const
    {
        // SDL reads both variables when the device is opened, so they must be set before
        // Sound::Open.
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", (folder / "speakers").c_str(), 1);
        return Sound::Open(folder.path, Sound::Device::Speakers);
    }
    std::vector<float> Samples() const
    {
        const std::string bytes = *Storage::Read(folder / "speakers");
        std::vector<float> samples(bytes.size() / sizeof(float));
        std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(float));
        return samples;
    }
    void Frames(int count)
    {
        for (int i = 0; i < count; i++) {
            Clock::Advance(40);
            Sound::SendCompletions();
        }
    }
};
}

TEST_F(SoundTest, WithoutADeviceSoundsKeepTimeWithTheFrames)
{
    Clock::CountFrames(0);
    ASSERT_EQ(Sound::Open(folder.path, Sound::Device::Silent), "");
    EXPECT_TRUE(Sound::HasOutput());
    Frames(1);
    // At 40 ms a frame, three turns of the bell last 300 ms: 280 have passed after seven frames,
    // 80 into the third turn, and 320 after eight. The line has 500 ms left, so it ends in the
    // thirteenth frame. A volume of 0 does not stop a sound from keeping time.
    SoundChannel *bell = Play("bell", 0, 3, 0), *line = Play("line_1.mp3", 500), *late = Play("bell", 5000);
    Frames(1);
    EXPECT_EQ(heard, "bell "); // started past its end
    EXPECT_NEAR(late->Position(), 100, .1);
    EXPECT_NEAR(bell->Position(), 40, .1);
    EXPECT_NEAR(line->Position(), 540, .1);
    Frames(6);
    EXPECT_NEAR(bell->Position(), 80, .1); // in its third turn
    EXPECT_EQ(heard, "bell ");
    Frames(1);
    EXPECT_EQ(heard, "bell bell ");
    EXPECT_NEAR(bell->Position(), 100, .1);
    Frames(4);
    EXPECT_EQ(heard, "bell bell ");
    Frames(1);
    EXPECT_EQ(heard, "bell bell line_1.mp3 ");
    EXPECT_NEAR(line->Position(), 1000, .1);
}

TEST_F(SoundTest, StoppedSoundsSendNoCompletion)
{
    Clock::CountFrames(0);
    Sound::Open(folder.path, Sound::Device::None);
    EXPECT_FALSE(Sound::HasOutput());
    SoundChannel *first = Play("bell"), *second = Play("bell"), *line = Play("line_1.mp3");
    // This replaces the callback set by Play. Both bells end in the third frame, but the second is
    // stopped before its turn comes and stays silent about it. The bell started here ends later
    // and adds "bell ".
    first->WhenComplete = [&] {
        heard += "first ";
        second->Stop(); // over too, and not told yet
        Play("bell");
    };
    Frames(1);
    line->Stop();
    // Stopping twice changes nothing, and the position stays at the 40 ms reached before.
    line->Stop();
    Frames(30);
    EXPECT_EQ(heard, "first bell ");
    EXPECT_NEAR(line->Position(), 40, .1);
    Play("line_1.mp3");
    Sound::StopAll();
    Frames(30);
    EXPECT_EQ(heard, "first bell ");
}

TEST_F(SoundTest, BrokenAndMissingSoundsAreNamed)
{
    const std::string good = Wav(100, 8000, {1});
    std::string eightBits = good;
    // Byte 34 of the header holds the bits per sample. The other broken files lack their last
    // sample, end within the header, have no samples or are empty.
    eightBits[34] = 8;
    for (const std::string &broken :
         {good.substr(0, good.size() - 2), good.substr(0, 30), eightBits, Wav(0, 8000, {1}), std::string()}) {
        Storage::Write(folder / "broken.wav", broken);
        EXPECT_NE(Sound::Open(folder.path, Sound::Device::Silent).find("broken.wav"), std::string::npos);
    }
    EXPECT_NE(Sound::Open(folder / "none", Sound::Device::Silent), "");
    // Neither a broken neighbour nor the failed opening of another folder takes away the sounds
    // loaded before.
    EXPECT_TRUE(Sound::Play("bell"));

    testing::internal::CaptureStderr();
    // The second attempt fails as well but is not reported again.
    EXPECT_FALSE(Sound::Play("broken"));
    EXPECT_FALSE(Sound::Play("broken"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "There is no sound \"broken\"\n");
}

TEST_F(SoundTest, SpeakersHearAllSoundsAtTheirVolumesAndNoClicks)
{
    ASSERT_EQ(OpenSpeakers(), "");
    Sound::SetVolume(.5);
    const auto wait = [](int milliseconds) { std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds)); };
    // A millisecond is 48 frames of two floats, or 384 bytes.
    const auto passed = [&] { return std::filesystem::file_size(folder / "speakers") / (48 * 2 * sizeof(float)); };
    const auto begin = passed(); // milliseconds by the device's clock, which stands still with a busy machine
    SoundChannel *line = Play("line_1.mp3");
    Play("bell", 0, 2, .25);
    // The longer sound takes 1000 ms; the rest leaves room for what the device buffers.
    while (passed() < begin + 1300)
        wait(10);
    Sound::SendCompletions();
    EXPECT_EQ(heard, "line_1.mp3 bell ");
    EXPECT_NEAR(line->Position(), 1000, .1);
    Play("line_1.mp3");
    wait(100);
    Sound::Close();

    const std::vector<float> samples = Samples();
    int both = 0, lineOnly = 0, firstLineOnly = 0;
    size_t last = 0; // sample at full volume
    for (size_t i = 0; i + 1 < samples.size(); i += 2) {
        const auto is = [&](float left, float right) {
            return std::abs(samples[i] * 32768 - left) < 1 && std::abs(samples[i + 1] * 32768 - right) < 1;
        };
        // At half volume the line gives 2000 and -2000. The bell gives 8000 * .25 * .5 = 1000 on
        // both sides, for two turns of 100 ms. That makes 200 ms of both together and 800 ms of
        // the line alone.
        both += is(2000 + 1000, -2000 + 1000);
        if (is(2000, -2000))
            lineOnly++, last = i;
        else if (samples[i] == 0 && firstLineOnly == 0)
            firstLineOnly = lineOnly;
    }
    EXPECT_NEAR(both, 200 * 48, 1);
    EXPECT_NEAR(firstLineOnly, 800 * 48, 1);
    ASSERT_LT(last + 2 * 48, samples.size());
    // Compares neighbours of the same channel, two floats apart. Dropping from 2000 to 0 at once
    // would be heard as a click, so the sound has to fade in steps below 200.
    for (size_t i = last; i + 2 < samples.size(); i++)
        EXPECT_LT(std::abs(samples[i + 2] - samples[i]) * 32768, 200);
    EXPECT_EQ(samples.back(), 0);
}

// Music is read while it plays.
TEST_F(SoundTest, ASoundWhoseFileIsCutShortEndsAndTheOthersGoOn)
{
    const std::string music = folder / "music.wav";
    Storage::Write(music, Wav(5000, 48000, {8000, 8000}));
    ASSERT_EQ(OpenSpeakers(), "");
    testing::internal::CaptureStderr();
    Play("music", 0, 9);
    Play("line_1.mp3", 0, 9);
    // Playing has begun by now, so the reader meets the early end in the middle of its work. It
    // must give up the music despite the turns left, and report it once.
    std::filesystem::resize_file(music, 100);
    std::this_thread::sleep_for(std::chrono::milliseconds(800));
    Sound::Close();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), music + " breaks off\n");

    const std::vector<float> samples = Samples();
    int both = 0, lineOnly = 0;
    for (size_t i = 0; i < samples.size(); i += 2) {
        // Music and line together give 8000 + 4000 on the left, and the line alone 4000. More than
        // 10,000 such frames are over 200 ms in which the line went on by itself.
        both += std::abs(samples[i] * 32768 - 12000) < 1;
        lineOnly += std::abs(samples[i] * 32768 - 4000) < 1;
    }
    EXPECT_GT(both, 100);
    EXPECT_GT(lineOnly, 10'000);
}
