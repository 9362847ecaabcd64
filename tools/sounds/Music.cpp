#include "Notes.h"
#include "Pieces.h"

// Chords from the bass up.
static const std::string Dm = "D3+A3+D4+F4", Gm = "G2+Bb3+D4+G4", A7 = "A2+G3+C#4+E4", Eb = "Eb3+Bb3+Eb4+G4",
                         Bb = "Bb2+Bb3+D4+F4", Gm_Bb = "Bb2+Bb3+D4+G4", F = "F3+A3+C4+F4", Dm_A = "A2+A3+D4+F4";

// Tamsel's song. The title plays it in a dark minor; the ends of the story, and her flute, in a bright major.
static const std::string Song = "A4:1.5 D5:.5 F5:1 | E5:2 D5:1 | Bb4:1.5 D5:.5 G5:1 | F5:2 D5:1 | "
                                "A4:1.5 D5:.5 A5:1 | G5 F5 D5 | Eb5:1.5 F5:.5 G5:1 | E5:2 C#5:1 | ";
static const std::string SongEnd = "A4:1.5 D5:.5 F5:1 | E5:2 D5:1 | Bb4:1.5 D5:.5 G5:1 | A5 Bb5 G5 | "
                                   "F5:1.5 E5:.5 D5:1 | E5:1.5 F5:.5 C#5:1 | D5:3 | -:3 | ";

static std::string SongChords(const std::string &figure)
{
    return Figure(figure, {Dm, Dm, Gm, Gm, Dm, Gm_Bb, Eb, A7});
}

static std::string SongEndChords(const std::string &figure)
{
    return Figure(figure, {Dm, Dm, Gm, Gm, Dm_A, A7, Dm, Dm});
}

// D minor becomes D major: F, B flat and E flat rise by a half-tone.
static std::string InMajor(const std::string &minor)
{
    std::string major;
    for (char letter : minor)
        if (letter == 'F')
            major += "F#";
        else if (letter != 'b')
            major += letter;
    return major;
}

// One octave lower.
static std::string Lower(std::string notes)
{
    char before = ' ';
    for (char &letter : notes) {
        if (before >= 'A' && before <= 'G' && letter >= '1' && letter <= '9')
            letter--;
        if (letter != '#' && letter != 'b')
            before = letter;
    }
    return notes;
}

// The title, and the spider's trap: a music box beside a clock in an empty house. Somebody is missed, somebody knocks, somebody
// runs. It stays in the minor: who flees from a spider wants no comfort.
static Piece Title()
{
    const std::string missing =
        "G5:2 F5:1 | E5:1.5 G5:.5 Bb5:1 | A5:2 F5:1 | D5:3 | Bb4:1.5 D5:.5 G5:1 | E5:2 C#5:1 | D5:1.5 F5:.5 Bb5:1 | A5:3 | "
        "Bb5:2 A5:1 | G5:1.5 E5:.5 C#5:1 | D5:2 A5:1 | G#5:1.5 F5:.5 D5:1 | A5:2 F5:1 | E5:1.5 F5:.5 G5:1 | "
        "Eb5:1.5 G5:.5 Bb5:1 | A5:2 C#5:1 | ";
    const std::string knocking = "D5:.5 - F5 - A5 - | -:1 A5:.5 A5 -:1 | C#5:.5 - F5 - A5 - | -:1 A5:.5 A5 -:1 | "
                                 "C5:.5 - F5 - A5 - | -:1 Ab5:.5 Ab5 -:1 | Eb5:.5 - G5 - Bb5 - | A5:1 E5 C#5 | ";
    const std::string farewell = "A4:1.5 D5:.5 F5:1 | E5:2 D5:1 | Bb4:1.5 D5:.5 G5:1 | F5:2 D5:1 | "
                                 "Eb5:1.5 F5:.5 G5:1 | E5:2 C#5:1 | D5:3 | -:3 | ";

    const std::string dim = "C#3+G3+Bb3+E4", dimToA = "G#2+F3+B3+D4";
    const auto songChords = [](const std::string &figure) { return SongChords(figure) + SongEndChords(figure); };
    const auto missingChords = [&](const std::string &figure) {
        return Figure(figure, {Gm, dim, Dm, Dm_A, Gm, A7, Bb, A7, Gm, dim, Dm, dimToA, Dm_A, A7, Eb, A7});
    };
    const auto knockingChords = [](const std::string &figure) {
        return Figure(figure, {Dm, Dm, "C#3+A3+C#4+F4", "C#3+A3+C#4+F4", "C3+A3+D4+F4", "B2+Ab3+D4+F4", Eb, A7});
    };
    const auto farewellChords = [](const std::string &figure) { return Figure(figure, {Dm, Dm, Gm, Gm, Eb, A7, Dm, Dm}); };

    const std::string waltz = "1:1 2+3 4 | ", waves = "1:.5 2 3 4 3 2 | ", running = "4:.5 3 2 3 4 3 | ", held = "2+3+4:3 | ";
    const std::string rest8 = "-:24 | ", rest16 = rest8 + rest8;
    const std::string clock = Times(4, "A6:1 D6 A6 | D6 A6 D6 | "), knocks = Times(3, "-:3 | -:1 F4:.5 F4 -:1 | ") + "-:6 | ";
    // The drum has a pitch as well: it beats the bass of each chord.
    const std::string heart = "1:.5 1 -:2 | / -:3 | ", steps = "1:1 - 1:.5 1 | / 1:1 - - | ";
    return {
        .name = "loop_suspenso_8",
        .tempo = 120,
        .beatsInBar = 3,
        .isLoop = true,
        .level = -20,
        .echo = 2.2f,
        .wet = .45f,
        .parts =
            {
                {MusicBox, .5f, .15f,
                 "mf " + Song + SongEnd + rest16 + "mp " + knocking + "pp " + songChords(running) + "mf " + farewell},
                {Flute, .3f, -.2f, rest16 + "mp " + missing + rest8 + rest16 + "p " + farewell},
                {Clarinet, .34f, .2f, rest16 + rest16 + rest8 + "mf " + Lower(Song + SongEnd) + rest8},
                {Harp, .36f, -.3f,
                 "mp " + songChords(waltz) + missingChords(waves) + rest8 + songChords(waltz) + farewellChords(waltz)},
                {Pizzicato, .6f, .3f,
                 rest16 + rest16 + "mf " + knockingChords("1:1 - 3+4 | ") + songChords("1:1 - 1 | ") + rest8},
                {Strings, .1f, 0,
                 rest8 + "p " + SongEndChords(held) + "mp " + missingChords(held) + rest8 + songChords("2+3:3 | ") +
                     farewellChords(held)},
                {Latch, .4f, -.4f, "p " + clock + clock + rest16 + clock + rest16 + clock},
                {Drum, .7f, .1f,
                 "p " + songChords(heart) + rest16 + "mf " + knocks + "mp " + songChords(steps) + "p " + farewellChords(heart)},
            },
    };
}

// The song in major, with a middle part of its own: for all who are together again.
static const std::string Reunion = InMajor(Song + SongEnd) +
                                   "B4:1.5 D5:.5 G5:1 | A5:2 G5:1 | F#5:1.5 E5:.5 C#5:1 | D5:3 | "
                                   "B4:1.5 D5:.5 G5:1 | B5:2 A5:1 | A5 G5 E5 | E5:2 C#5:1 | " +
                                   InMajor(SongEnd);

static std::string ReunionChords(const std::string &figure)
{
    const std::string G = "G2+B3+D4+G4", A = "A2+A3+C#4+E4", Fsm = "F#2+A3+C#4+F#4", Bm = "B2+B3+D4+F#4", Em = "E3+B3+E4+G4";
    return InMajor(SongChords(figure) + SongEndChords(figure)) + Figure(figure, {G, A, Fsm, Bm, G, Em, A, A7}) +
           InMajor(SongEndChords(figure));
}

static Piece Together()
{
    return {
        .name = "loop_relax_2",
        .tempo = 96,
        .beatsInBar = 3,
        .isLoop = true,
        .level = -23,
        .echo = 1.6f,
        .wet = .4f,
        .parts =
            {
                {Flute, .36f, .15f, "mp " + Reunion},
                {Guitar, .36f, -.25f, "mp " + ReunionChords("1:.5 2 3 4 3 2 | ")},
                {Strings, .08f, 0, "p " + ReunionChords("2+3+4:3 | ")},
            },
    };
}

static Piece TheEnd()
{
    return {
        .name = "gana_sc",
        .tempo = 150,
        .beatsInBar = 3,
        .isLoop = true,
        .level = -21,
        .echo = 1.4f,
        .wet = .35f,
        .parts =
            {
                {MusicBox, .4f, .25f, "mf " + Reunion + "p " + ReunionChords("4:.5 3 2 3 4 3 | ")},
                {Clarinet, .25f, -.1f, "mp " + Reunion + "p " + ReunionChords("3:3 | ")},
                {Flute, .36f, .1f, "-:96 | mp " + Reunion},
                {Guitar, .3f, -.3f, "mp " + Times(2, ReunionChords("- 2+3+4 2+3+4 | "))},
                {Pizzicato, .4f, .1f, "mf " + Times(2, ReunionChords("1:1 - - | "))},
            },
    };
}

std::vector<Piece> Music()
{
    return {Title(), Day(), Night(), Together(), TheEnd()};
}
