#include "Notes.h"
#include "Pieces.h"

// What the rooms play is heard for hours, and begins anew after each pause and each lost game. So the first verse has no tune,
// none is told twice in the same way, and now and then nearly nothing sounds.
//
// Two songs that belong together run through both pieces. Tamsel's is that of the title: up a fourth, up a third, and two steps
// down. The witch copies all she sees, and copies it in a mirror: down a fourth, down a third, and two steps up. What is major
// in one is minor in the other, so hers sounds sweet at night, where Tamsel's is sad, and by day it is a cloud before the sun.

using Chords = std::vector<std::string>;

// A stretch of a piece, part by part. Who has no notes in it rests.
struct Verse
{
    int bars;
    std::string bass{}, guitar{}, harp{}, vibraphone{}, celesta{}, glass{}, flute{}, clarinet{}, violin{}, viola{}, cello{},
        breeze{};
};

static std::string Whole(const std::vector<Verse> &verses, std::string Verse::*part)
{
    std::string notes;
    for (const Verse &verse : verses)
        notes += (verse.*part).empty() ? "-:" + std::to_string(verse.bars * 4) + " | " : verse.*part;
    return notes;
}

// The house and the gardens by day: a guitar on a warm afternoon, and now and then a thought.
Piece Day()
{
    // The bass goes down the steps of the house, one by one.
    const Chords steps{"F3+A3+C4+F4",  "E3+G3+C4+G4", "D3+Bb3+D4+F4", "C3+A3+D4+F4",
                       "Bb2+A3+D4+F4", "A2+F3+C4+F4", "G2+F3+Bb3+D4", "C3+E3+Bb3+D4"};
    const Chords rooms{"D3+A3+C4+F4",  "A2+G3+C4+E4",   "Bb2+F3+A3+D4", "A2+F3+A3+C4",
                       "G2+F3+Bb3+D4", "Eb3+G3+Bb3+D4", "C3+G3+Bb3+F4", "C3+G3+Bb3+E4"};
    const Chords garden{"Bb2+F3+A3+D4", "A2+G3+C4+E4",  "G2+Bb3+D4+F4",  "C3+G3+C4+E4",
                        "D3+F3+A3+C4",  "G2+F3+Bb3+D4", "Eb3+G3+Bb3+D4", "C3+F3+Bb3+D4"};
    const Chords missing{"D3+A3+D4+F4", "C3+A3+D4+F4",  "B2+A3+D4+F4", "Bb2+A3+D4+F4",
                         "A2+G3+C4+E4", "G2+F3+Bb3+D4", "A2+G3+D4+E4", "A2+G3+C#4+E4"};
    const Chords evening{"F2+C3+A3+C4",  "F2+D3+Bb3+F4",  "F2+C3+A3+F4", "D3+A3+C4+F4",
                         "G2+F3+Bb3+D4", "Bb2+G3+Db4+F4", "C3+A3+C4+F4", "C3+Bb3+D4+F4"};
    const std::string low = "p 1:4 | ";

    const std::vector<Verse> verses{
        {
            .bars = 8,
            .bass = Figure(low, steps),
            .guitar = Figure("p -:1 2:.5 3 4:2 | / -:2 2+3+4 | ", steps),
        },
        {
            .bars = 8,
            .bass = Figure(low, steps),
            .guitar = Figure("p -:.5 2 3 4 3 2 3:1 | / -:1 2:.5 3 4:2 | ", steps),
            .vibraphone = "mp C5:1.5 F5:.5 A5:2 | G5:3 F5:1 | D5:1.5 F5:.5 Bb5:2 | A5:3 F5:1 | -:16 | ",
            .clarinet = "-:16 | p F4:3 D4:1 | C4:4 | D4:2 F4 | E4:3 -:1 | ",
        },
        {
            .bars = 8,
            .bass = Figure(low, rooms),
            .clarinet = "mp A4:3 G4:1 | E4:2 G4 | F4:2 D4:1 E4 | F4:4 | Bb4:3 G4:1 | G4:2 Bb4 | D5:1.5 C5:.5 Bb4:2 | G4:4 | ",
            .violin = "p F4:4 | E4 | D4 | C4 | D4:8 | F4:4 | E4 | ",
            .viola = "p C4:8 | A3 | Bb3:16 | ",
        },
        // A cloud: the witch's song, from far away.
        {
            .bars = 4,
            .guitar = "p Db3+Ab3+C4+F4:4 | -:8 | C3+F3+Bb3+D4:4 | ",
            .celesta = "-:4 | p F4:1.5 C4:.5 Ab3:2 | Bb3:3 C4:1 | -:4 | ",
            .viola = "p Ab3:12 | G3:4 | ",
            .breeze = "p F5:6 -:2 | mp Ab5:6 -:2 | ",
        },
        {
            .bars = 8,
            .bass = Figure(low, garden),
            .guitar = Figure("p -:.5 2 3 4 3 2 3 4 | / -:.5 2 3 4:2.5 | ", garden),
            .flute = "-:4 | p -:2 E5:1 G5 | F5:2 D5 | -:4 | - | -:2 F5:1 A5 | G5:2 F5 | D5:3 -:1 | ",
        },
        // Her song, whole.
        {
            .bars = 8,
            .bass = Figure(low, steps),
            .guitar = Figure("p -:2 2:.5 3 4:1 | / -:1 2:.5 3 4:2 | ", steps),
            .flute = "pp -:2 C5 | E5:3 C5:1 | F5:4 | D5:3 C5:1 | F5:8 | D5:4 | Bb4:3 -:1 | ",
            .clarinet = "mf C4:1.5 F4:.5 A4:2 | G4:3 F4:1 | D4:1.5 F4:.5 Bb4:2 | A4:3 F4:1 | "
                        "C4:1.5 F4:.5 C5:2 | C5:1.5 A4:.5 F4:2 | G4:1.5 A4:.5 Bb4:2 | G4:3 E4:1 | ",
            .viola = "pp C4:8 | D4 | A3:4 | F3:8 | E3:4 | ",
        },
        // Somebody is missed.
        {
            .bars = 8,
            .bass = Figure(low, missing),
            .guitar = Figure("pp -:2 2+3+4 | / -:1 2:.5 3 4:2 | ", missing),
            .vibraphone = "p -:2 A4:1 D5 | F5:3 E5:1 | D5:4 | -:2 D5:1 A5 | G5:3 E5:1 | F5:2 D5 | A5:4 | - | ",
        },
        // The cloud comes back, and has forgotten how its song goes on.
        {
            .bars = 4,
            .guitar = "p Db3+Ab3+C4+F4:4 | -:12 | ",
            .celesta = "-:4 | - | mp F4:1.5 C4:.5 Ab3:2 | -:4 | ",
            .viola = "mp Ab3:12 | G3:4 | ",
            .breeze = "p Ab5:6 -:2 | mp F5:6 -:2 | ",
        },
        {
            .bars = 8,
            .harp = Figure("pp 1:1 2 3 4 | / 1:1 2 3+4:2 | ", evening),
            .vibraphone = "p C5:3 F5:1 | A5:4 | G5:2 F5 | -:4 | D5:3 F5:1 | Bb5:4 | A5:2 F5 | G5:4 | ",
            .violin = "pp C4:4 | D4 | C4:8 | D4:4 | Db4 | C4 | Bb3 | ",
        },
        {
            .bars = 8,
            .bass = Figure(low, rooms),
            .guitar = Figure("p -:.5 2 3 4:2.5 | / pp -:2 2+3+4 | ", rooms),
            .clarinet = "-:8 | p D4:1.5 F4:.5 A4:2 | G4 F4 | -:4 | -:2 D4:1 G4 | F4:4 | E4:3 -:1 | ",
            .viola = "-:16 | pp Bb3:16 | ",
        },
    };
    return {
        .name = "loop_suspense_relax_3",
        .tempo = 72,
        .isLoop = true,
        .level = -25,
        .echo = 1.8f,
        .wet = .4f,
        .parts =
            {
                {Guitar, .4f, -.25f, Whole(verses, &Verse::bass)},
                {Guitar, .4f, -.2f, Whole(verses, &Verse::guitar)},
                {Harp, .34f, -.2f, Whole(verses, &Verse::harp)},
                {Vibraphone, .3f, .3f, Whole(verses, &Verse::vibraphone)},
                {Celesta, .4f, .45f, Whole(verses, &Verse::celesta)},
                {Flute, .2f, -.1f, Whole(verses, &Verse::flute)},
                {Clarinet, .17f, .1f, Whole(verses, &Verse::clarinet)},
                {Strings, .08f, -.35f, Whole(verses, &Verse::violin)},
                {Strings, .08f, .35f, Whole(verses, &Verse::viola)},
                {Breeze, .16f, -.2f, Whole(verses, &Verse::breeze)},
            },
    };
}

// The other world: gardens, halls and the sky above them, much room and little sound.
Piece Night()
{
    const Chords moon{"D3+A3+E4+F4", "Bb2+F3+D4+A4", "G2+D3+Bb3+F4", "A2+E3+A3+D4"};
    const Chords garden{"Bb2+F3+A3+D4", "Bb2+G3+C4+E4", "A2+G3+C4+E4", "D3+F3+C4+E4",
                        "G2+F3+Bb3+D4", "C3+E3+Bb3+D4", "F2+D3+A3+C4", "A2+E3+A3+D4"};
    // The bass creeps down by half-tones while she sings.
    const Chords lullaby{"D3+A3+D4+F#4", "D3+Bb3+D4+G4", "C#3+A3+E4+G4", "B2+A3+D4+F#4",
                         "Bb2+F3+A3+D4", "A2+F#3+A3+D4", "B2+E3+G#3+D4", "Bb2+E3+G3+D4"};
    const Chords mirror{"D3+A3+D4+F4",  "E3+G3+A3+D4", "C#3+G3+Bb3+E4",  "D3+F3+A3+D4",
                        "Bb2+F3+A3+D4", "A2+F3+A3+D4", "Eb3+G3+Bb3+Eb4", "A2+G3+C#4+E4"};
    const Chords home{"G2+D3+Bb3+F4", "C3+G3+Bb3+E4", "F2+C3+A3+E4",  "Bb2+F3+A3+D4",
                      "E3+G3+Bb3+D4", "A2+G3+C#4+E4", "Bb2+F3+A3+D4", "A2+E3+A3+D4"};

    const std::vector<Verse> verses{
        {
            .bars = 8,
            .harp = "p D3:1 A3 E4:2 | -:4 | Bb2:1 F3 D4:2 | -:2 A4 | G2:1 D3 -:2 | -:1 F4 Bb3:2 | A2:1 E3 D4:2 | -:4 | ",
            .violin = "p E4:4 | F4:12 | D4:16 | ",
            .viola = "p A3:16 | Bb3:8 | A3 | ",
            .breeze = "-:8 | p A5:6 -:2 | -:16 | ",
        },
        // Tamsel's song, slow as moonlight.
        {
            .bars = 8,
            .harp = Figure("p 1:1 2 3:2 | pp -:2 4 | / p 1:1 2 3 4 | -:4 | ", moon),
            .celesta = "-:12 | -:2 p F4:1 A4 | -:16 | ",
            .glass = "mp A4:3 D5:1 | F5:2 E5 | D5:4 | - | Bb4:3 D5:1 | G5:2 F5 | D5:4 | - | ",
            .viola = "pp A3:16 | Bb3:8 | A3:8 | ",
        },
        // The gardens.
        {
            .bars = 8,
            .harp = Figure("p 1:.5 2 3 4 3 2 3:1 | / 1:.5 2 3 4 -:2 | ", garden),
            .flute = "-:4 | p -:2 G4:1 C5 | E5:3 D5:1 | C5:4 | - | -:2 A4:1 D5 | F5:3 E5:1 | D5:3 -:1 | ",
            .breeze = "-:16 | p D6:8 | -:8 | ",
        },
        {
            .bars = 4,
            .harp = "mp D3:4 | -:12 | ",
            .celesta = "-:8 | p -:1 A4 -:2 | -:4 | ",
            .viola = "mf A3:14 -:2 | ",
            .breeze = "mp A5:7 -:1 | mf D6:6 -:2 | ",
        },
        // The witch sings them to sleep.
        {
            .bars = 8,
            .harp = Figure("pp 1:2 3+4 | ", lullaby),
            .celesta = "p D4:1.5 A3:.5 F#3:2 | G3:3 A3:1 | C#4:1.5 A3:.5 E3:2 | F#3:3 A3:1 | "
                       "D4:1.5 A3:.5 D3:2 | E3:1.5 F#3:.5 A3:2 | G#3:1.5 F#3:.5 E3:2 | G3:3 Bb3:1 | ",
            .viola = "pp A3:4 | Bb3 | A3:8 | F3:4 | F#3 | E3:8 | ",
        },
        // Tamsel's song before the mirror, until the one in the mirror walks beside her.
        {
            .bars = 8,
            .harp = Figure("p 1:1 2 3:2 | / 1:1 - 2+3:2 | ", mirror),
            .glass = "p A4:1.5 D5:.5 F5:2 | E5:3 D5:1 | Bb4:1.5 D5:.5 G5:2 | F5:3 D5:1 | "
                     "A4:1.5 D5:.5 A5:2 | G5:1.5 F5:.5 D5:2 | Eb5:1.5 F5:.5 G5:2 | E5:3 C#5:1 | ",
            .clarinet = "p D5:1.5 A4:.5 F4:2 | G4:3 A4:1 | C#5:1.5 A4:.5 E4:2 | F4:3 A4:1 | "
                        "D5:1.5 A4:.5 D4:2 | E4:1.5 F4:.5 A4:2 | G4:1.5 A4:.5 Bb4:2 | G4:3 A4:1 | ",
        },
        // The halls of the castle.
        {
            .bars = 8,
            .violin = "mp A4:2 Bb4:4 A4 G4 F4 E4 D4 C4:2 | D4 C#4 | ",
            .viola = "mp F4:4 | E4 | D4 | C4 | Bb3 | A3 | G3:8 | ",
            .cello = "mp D3:4 | C3 | Bb2 | A2 | G2 | F3 | Eb3 | A2 | ",
        },
        {
            .bars = 4,
            .harp = "mp D3:1 A3 -:2 | -:12 | ",
            .celesta = "-:4 | -:2 p D4:1 A3 | -:8 | ",
            .violin = "mf D4:14 -:2 | ",
            .breeze = "-:2 mf A5:7 -:1 mp D6:6 | ",
        },
        {
            .bars = 8,
            .harp = Figure("p 1:.5 2 3 4 -:2 | / 1:1 2 3+4:2 | ", home),
            .flute = "-:4 | p -:2 G4:1 C5 | E5:3 C5:1 | D5:4 | - | -:2 E4:1 A4 | D5:3 A4:1 | A4:3 -:1 | ",
            .viola = "pp Bb3:8 | A3 | Bb3:4 | A3:12 | ",
        },
    };
    return {
        .name = "loop_suspenso_3_low",
        .tempo = 60,
        .isLoop = true,
        .level = -25,
        .echo = 3.2f,
        .wet = .45f,
        .parts =
            {
                {Harp, .4f, .3f, Whole(verses, &Verse::harp)},
                {Celesta, .52f, -.35f, Whole(verses, &Verse::celesta)},
                {Glass, .17f, .1f, Whole(verses, &Verse::glass)},
                {Flute, .21f, -.2f, Whole(verses, &Verse::flute)},
                {Clarinet, .19f, -.15f, Whole(verses, &Verse::clarinet)},
                {Strings, .1f, -.4f, Whole(verses, &Verse::violin)},
                {Strings, .1f, .4f, Whole(verses, &Verse::viola)},
                {Strings, .12f, 0, Whole(verses, &Verse::cello)},
                {Breeze, .16f, -.2f, Whole(verses, &Verse::breeze)},
            },
    };
}
