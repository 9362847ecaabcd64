#pragma once
#include "model/Word.h"
#include <string>
#include <string_view>

// Who and what the stories speak of. Names are checked when the game is compiled: what is no name of that kind does not compile.

inline void NamesAreInCapitals() {}    // where the compiler names one of these two, it has found something else, often two
inline void ClipNamesBeginWith_mc() {} // words that have changed places

constexpr void CheckName(std::string_view text)
{
    for (char letter : text)
        if (('a' <= letter && letter <= 'z') || letter == '.' || letter == ',')
            NamesAreInCapitals();
}

constexpr void CheckClipName(std::string_view text)
{
    if (!text.starts_with("mc") && !text.starts_with("Main.Root.mc"))
        ClipNamesBeginWith_mc();
}

template <void (*Check)(std::string_view)> class Spelt
{
public:
    constexpr Spelt() = default;
    consteval Spelt(const char *written) : text(written) { Check(text); }
    Spelt(const std::string &made) : text(Word(made)) {} // "AUX_SIMBOLO" + std::to_string(n)
    Spelt(Word word) : text(word) {}

    operator Word() const { return text; }
    std::string Text() const { return std::string(text); }
    constexpr bool empty() const { return text.empty(); }
    friend bool operator==(Spelt one, Spelt other) { return one.text == other.text; }

private:
    std::string_view text; // of the program itself, or kept for good by Word
};
using Name = Spelt<CheckName>;         // a thing, room, sequence, flag or step: "LLAVE_ABUELA"
using ClipName = Spelt<CheckClipName>; // a clip of the room, or one inside it: "mcGuiaPozo", "mcFlechaAbajo.mcTarget"

// Somebody. There is a clip of them in each room that they can come to.
struct Person
{
    const char *Clip;
    bool IsLed = false;
};
inline constexpr Person Her{"mcTamsel", true}; // whom the player leads
inline constexpr Person Tamsel{"mcTamsel"}, Zorvo{"mcZorvo"}, Murko{"mcGato"}, Mother{"mcMama"}, Father{"mcPapa"},
    Granny{"mcAbuela"}, Oda{"mcGanadora"}, Gardener{"mcJardinero"}, Archivist{"mcArchivero"}, Octopus{"mcPulpo"},
    Pitcher{"mcGrandoteBaseball"}, Fielder{"mcChatoBaseball"}, Goblin1{"mcDuende1"}, Goblin2{"mcDuende2"}, Goblin3{"mcDuende3"},
    Gingerbread{"mcJengibreChar"}, Armor{"mcArmadura"}, Spider{"mcArana"};

// Somebody in this room, or a thing. Short names are things of this room; what lies in another one has its full name there:
// "FLECHA_DERECHA_CUARTO_POZO", "ARMADURA_CUARTO_POZO".
class Who
{
public:
    constexpr Who(Person person) : clip(person.Clip), isLed(person.IsLed) {}
    consteval Who(const char *thing) : name(thing) {}
    Who(const std::string &thing) : name(thing) {}
    constexpr Who(Name thing) : name(thing) {}

    Word Item() const; // its full name
    Word Clip() const; // that of its clip

private:
    const char *clip = nullptr; // of a person
    bool isLed = false;
    Name name;
};
