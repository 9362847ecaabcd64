/*
 * Builds 16-bit PCM in memory, with an odd-sized LIST chunk before the interleaved samples.
 */
#pragma once
#include <cstdint>
#include <string>
#include <vector>

// A WAV file in which each side keeps one value.
inline std::string Wav(int milliseconds, int rate, const std::vector<int16_t> &sides)
{
    const auto bytes = [](auto... numbers) {
        std::string text;
        (text.append(reinterpret_cast<const char *>(&numbers), sizeof numbers), ...);
        return text;
    };
    std::string samples;
    for (int i = 0; i < rate * milliseconds / 1000; i++)
        for (int16_t value : sides)
            samples += bytes(value);
    const auto width = uint16_t(2 * sides.size());
    // LIST declares 3 bytes but a padding byte follows, so a reader must round the size up to 4 to
    // find the data. Two sides make a width of 4.
    const std::string rest = "WAVEfmt " +
                             bytes(16, uint16_t(1), uint16_t(sides.size()), rate, rate * width, width, uint16_t(16)) + "LIST" +
                             bytes(3) + "odd" + '\0' + "data" + bytes(int(samples.size())) + samples;
    return "RIFF" + bytes(int(rest.size())) + rest;
}
