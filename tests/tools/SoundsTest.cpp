/*
 * Checks every built sound file, first by playing it on a silent device and then by measuring its
 * samples. Read turns a file into numbers, Loudness gives the measure for the levels, and
 * ExpectSeamless examines the sounds that are repeated. The sounds must have been built into the
 * folder before.
 */
#include "model/Main.h"
#include "runtime/Sound.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <vector>

using Samples = std::vector<double>;

// The left side of a sound, from -1 to 1.
static Samples Read(const std::filesystem::path &path)
{
    constexpr std::streamoff header = 44;
    // After the header the file is taken as pairs of 16-bit samples, left and right in turn, which
    // is why the loop below steps by two.
    std::vector<int16_t> both((std::filesystem::file_size(path) - header) / sizeof(int16_t));
    std::ifstream file(path, std::ios::binary);
    file.seekg(header).read(reinterpret_cast<char *>(both.data()), std::streamsize(both.size() * sizeof(int16_t)));
    Samples left;
    for (size_t i = 0; i < both.size(); i += 2)
        left.push_back(both[i] / 32768.0);
    return left;
}

// The root of the mean square. An empty range would divide by zero.
static double Loudness(Samples::const_iterator from, Samples::const_iterator to)
{
    double sum = 0;
    for (auto sample = from; sample != to; ++sample)
        sum += *sample * *sample;
    return std::sqrt(sum / double(to - from));
}

// Takes a copy, because it rotates the samples.
static void ExpectSeamless(Samples samples)
{
    constexpr std::ptrdiff_t moment = 1600; // a twentieth of a second
    const double usual = Loudness(samples.begin(), samples.end());
    // Neither end may fade out, as a tenth of the usual loudness has to remain; a pause would be
    // heard at each repetition.
    EXPECT_GT(Loudness(samples.begin(), samples.begin() + moment), usual / 10);
    EXPECT_GT(Loudness(samples.end() - moment, samples.end()), usual / 10);

    // No click: the sound bends over the seam no more sharply than around it.
    std::rotate(samples.begin(), samples.end() - moment, samples.end());
    // The second difference: 0 for .1, .2, .3, which lie on a line, but .2 for .1, .2, .1.
    const auto bend = [&](std::ptrdiff_t i) { return std::abs(samples[i - 1] - 2 * samples[i] + samples[i + 1]); };
    // After the rotation the old end lies at 0 to 1599 and the old beginning from 1600 on. The
    // bends at 1599 and 1600 reach over the seam, so they are left out here and compared with the
    // largest of the others.
    double around = 0;
    for (std::ptrdiff_t i = 1; i < 2 * moment; i++)
        if (i < moment - 1 || i > moment)
            around = std::max(around, bend(i));
    EXPECT_LE(std::max(bend(moment - 1), bend(moment)), around);
}

TEST(Sounds, PlayWithoutClicksAndAtEvenLevels)
{
    const std::string folder = Main::BuildFolder + "/sounds";
    ASSERT_EQ(Sound::Open(folder, Sound::Device::Silent), "");
    EXPECT_TRUE(Sound::Play(Main::TitleMusic));
    EXPECT_TRUE(Sound::Play(Main::EndMusicName));
    for (const auto &entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() != ".wav")
            continue;
        const std::string name = entry.path().stem();
        SCOPED_TRACE(name);
        EXPECT_TRUE(Sound::Play(name));
        const Samples samples = Read(entry.path());
        const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
        // Two sounds, each below .5, add up to less than 1.
        EXPECT_LT(std::max(-*lowest, *highest), .5) << "music and an effect together would be distorted";
        EXPECT_GT(Loudness(samples.begin(), samples.end()), .015);
        // The mean has to be near zero, since a constant offset would make a jump where the sound
        // starts or stops.
        double sum = 0;
        for (double sample : samples)
            sum += sample;
        EXPECT_LT(std::abs(sum / double(samples.size())), .001);
        // What is repeated must join its own beginning; what ends once must end near zero, or its
        // end would click.
        if (name.starts_with("loop_") || name == Main::EndMusicName)
            ExpectSeamless(samples);
        else
            EXPECT_LT(std::abs(samples.back()), .0005);
    }
}
