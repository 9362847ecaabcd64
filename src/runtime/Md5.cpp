#include "runtime/Md5.h"
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

using State = std::array<uint32_t, 4>;

static const auto sines = [] {
    std::array<uint32_t, 64> all;
    for (unsigned step = 0; step < 64; step++)
        all[step] = uint32_t(std::floor(std::abs(std::sin(step + 1.0)) * 0x1p32));
    return all;
}();

static void Digest(State &state, const unsigned char *block)
{
    static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    auto [a, b, c, d] = state;
    for (unsigned step = 0; step < 64; step++) {
        const unsigned round = step / 16;
        const uint32_t mixed[] = {(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d, c ^ (b | ~d)};
        const unsigned words[] = {step, 5 * step + 1, 3 * step + 5, 7 * step};
        const unsigned char *bytes = block + words[round] % 16 * 4;
        const uint32_t word = bytes[0] | bytes[1] << 8 | bytes[2] << 16 | uint32_t(bytes[3]) << 24;
        const uint32_t next = b + std::rotl(a + mixed[round] + sines[step] + word, turns[round][step % 4]);
        a = d;
        d = c;
        c = b;
        b = next;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

std::string Md5(std::string_view bytes)
{
    std::string padded(bytes);
    padded += char(0x80);
    padded.resize((padded.size() + 8 + 63) / 64 * 64 - 8);
    for (int byte = 0; byte < 8; byte++)
        padded += char(uint64_t(bytes.size()) * 8 >> 8 * byte);

    State state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    for (size_t at = 0; at < padded.size(); at += 64)
        Digest(state, reinterpret_cast<const unsigned char *>(padded.data()) + at);
    std::string digits;
    for (const uint32_t word : state)
        for (const int shift : {4, 0, 12, 8, 20, 16, 28, 24})
            digits += "0123456789abcdef"[word >> shift & 15];
    return digits;
}
