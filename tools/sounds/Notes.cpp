#include "Notes.h"
#include <cmath>
#include <map>
#include <stdexcept>

static double ReadPitch(const std::string &name)
{
    static const std::map<char, int> tones{{'C', -9}, {'D', -7}, {'E', -5}, {'F', -4}, {'G', -2}, {'A', 0}, {'B', 2}};
    const auto tone = tones.find(name.front());
    const char octave = name.back();
    const std::string sign = name.size() == 3 ? name.substr(1, 1) : "";
    if (tone == tones.end() || octave < '0' || octave > '9' || name.size() > 3 || (!sign.empty() && sign != "#" && sign != "b"))
        throw std::runtime_error("\"" + name + "\" is no note");
    return tone->second + (sign == "#") - (sign == "b") + 12 * (octave - '4');
}

static std::vector<std::string> Split(const std::string &text, char separator)
{
    std::vector<std::string> parts;
    for (size_t begin = 0, end = 0; end != text.npos; begin = end + 1)
        parts.push_back(text.substr(begin, (end = text.find(separator, begin)) - begin));
    return parts;
}

Melody ReadNotes(const std::string &text, int beatsInBar)
{
    static const std::map<std::string, float> marks{{"pp", .3f}, {"p", .45f}, {"mp", .6f}, {"mf", .8f}, {"f", 1.f}};
    Melody melody;
    double length = 1;
    float loudness = marks.at("mf");
    for (const std::string &word : Split(text, ' ')) {
        if (word.empty())
            continue;
        if (const auto mark = marks.find(word); mark != marks.end()) {
            loudness = mark->second;
        } else if (word == "|") {
            if (std::abs(std::remainder(melody.length, beatsInBar)) > .001)
                throw std::runtime_error("bar " + std::to_string(int(melody.length / beatsInBar) + 1) + " is not full");
        } else {
            const auto colon = word.find(':');
            if (colon != std::string::npos)
                length = std::stod(word.substr(colon + 1));
            for (const std::string &tone : Split(word.substr(0, colon), '+'))
                if (tone != "-") {
                    const auto slide = Split(tone, '~');
                    melody.notes.push_back({melody.length, length, ReadPitch(slide.front()), ReadPitch(slide.back()), loudness});
                }
            melody.length += length;
        }
    }
    return melody;
}

std::string Figure(const std::string &figure, const std::vector<std::string> &chords)
{
    const auto turns = Split(figure, '/');
    std::string text;
    for (size_t i = 0; i < chords.size(); i++) {
        const auto tones = Split(chords[i], '+');
        char before = ' ';
        for (char letter : turns[i % turns.size()]) {
            const bool isTone = letter >= '1' && letter <= '9' && (before == ' ' || before == '+');
            text += isTone ? tones.at(size_t(letter - '1')) : std::string(1, letter);
            before = letter;
        }
    }
    return text;
}

std::string Times(int count, const std::string &notes)
{
    std::string all;
    while (count-- > 0)
        all += notes;
    return all;
}
