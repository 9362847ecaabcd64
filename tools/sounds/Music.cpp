#include "Notes.h"
#include "Pieces.h"

// Chords from the bass up.
static const std::string Dm = "D3+A3+D4+F4", Gm = "G2+Bb3+D4+G4", A7 = "A2+G3+C#4+E4", Eb = "Eb3+Bb3+Eb4+G4",
                         Bb = "Bb2+Bb3+D4+F4", Gm_Bb = "Bb2+Bb3+D4+G4", F = "F3+A3+C4+F4", Am = "A2+A3+C4+E4",
                         C_E = "E3+G3+C4+E4", F_A = "A2+A3+C4+F4", Dm_A = "A2+A3+D4+F4";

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

// The title: a music box in an empty house. A friend is remembered, somebody knocks, and the box plays on.
static Piece Title()
{
    const std::string friendship =
        "A5:2 G5:1 | G5 E5 C5 | F5:2 E5:1 | E5 C5 A4 | D5:1.5 C5:.5 D5:1 | F5:2 C5:1 | Bb4 D5 G5 | A5 G5 E5 | "
        "A5:2 G5:1 | G5 E5 G5 | A5:2 F5:1 | E5:2 C5:1 | D5 F5 Bb5 | A5:1.5 G5:.5 F5:1 | E5:2 G5:1 | C#5:3 | ";
    const std::string knocking = "D5:.5 - F5 - A5 - | -:1 A5:.5 A5 -:1 | C5:.5 - F5 - A5 - | -:1 G5:.5 G5 -:1 | "
                                 "Bb4:.5 - D5 - G5 - | -:1 E5:.5 E5 -:1 | Eb5:.5 - G5 - Bb5 - | A5:1 E5 C#5 | ";
    const std::string farewell = "A4:1.5 D5:.5 F5:1 | E5:2 D5:1 | Bb4:1.5 D5:.5 G5:1 | F5:2 D5:1 | "
                                 "Eb5:1.5 F5:.5 G5:1 | E5:2 C#5:1 | D5:3 | -:3 | ";

    const auto friendshipChords = [](const std::string &figure) {
        return Figure(figure, {F, C_E, Dm, Am, Bb, F_A, Gm, A7, F, C_E, Dm, Am, Bb, Gm, A7, A7});
    };
    const auto knockingChords = [](const std::string &figure) {
        return Figure(figure, {Dm, "C#3+A3+C#4+F4", "C3+A3+C4+F4", "B2+G3+D4+G4", "Bb2+G3+D4+G4", A7, Eb, A7});
    };
    const auto farewellChords = [](const std::string &figure) { return Figure(figure, {Dm, Dm, Gm, Gm, Eb, A7, Dm, Dm}); };

    const std::string waltz = "1:1 2+3 4 | ", waves = "1:.5 2 3 4 3 2 | ", held = "2+3+4:3 | ";
    return {
        .name = "loop_suspenso_8",
        .tempo = 114,
        .beatsInBar = 3,
        .isLoop = true,
        .level = -20,
        .echo = 2.2f,
        .wet = .45f,
        .parts =
            {
                {MusicBox, .5f, .15f, "mf " + Song + SongEnd + "-:48 | mp " + knocking + "mf " + farewell},
                {Flute, .34f, -.2f, "-:48 | mp " + friendship + "-:24 | p " + farewell},
                {Harp, .36f, -.3f,
                 "mp " + SongChords(waltz) + SongEndChords(waltz) + friendshipChords(waves) + "-:24 | " + farewellChords(waltz)},
                {Pizzicato, .6f, .3f, "-:96 | mf " + knockingChords("1:1 - 3+4 | ") + "-:24 | "},
                {Strings, .1f, 0,
                 "-:24 | p " + SongEndChords(held) + "mp " + friendshipChords(held) + "-:24 | " + farewellChords(held)},
            },
    };
}

// The house and the gardens by day: a guitar on a warm afternoon, and now and then a thought.
static Piece Day()
{
    const std::string F = "F2+C3+A3+C4", Dm7 = "D3+A3+C4+F4", Bb9 = "Bb2+F3+C4+D4", C = "C3+G3+C4+E4", Gm7 = "G2+D3+Bb3+F4",
                      F_A = "A2+F3+A3+C4", Eb9 = "Eb3+Bb3+F4+G4", C4 = "C3+G3+Bb3+F4", Am = "A2+E3+C4+E4";
    const std::string picking = "1:.5 3 4 3 2 3 4 3 | ", resting = "1:.5 2 3 4 3:1 2 | ";
    return {
        .name = "loop_suspense_relax_3",
        .tempo = 74,
        .isLoop = true,
        .level = -22,
        .echo = 1.4f,
        .wet = .35f,
        .parts =
            {
                {Guitar, .42f, -.25f,
                 "p " + Figure(picking, {F, Dm7, Bb9, C, F, Dm7, Gm7, C}) +
                     Figure(picking, {Bb9, F_A, Gm7, F, Bb9, F_A, Eb9, C}) +
                     Figure(resting, {Dm7, Am, Bb9, F, Gm7, Dm7, Eb9, C4})},
                {Vibraphone, .46f, .3f,
                 "mp C5:1.5 F5:.5 A5:2 | G5:3 F5:1 | D5:1.5 F5:.5 Bb5:2 | A5:1 G5:3 | "
                 "C5:1.5 F5:.5 C6:2 | A5 F5 | Bb5:1 A5 G5 D5 | E5:2 - | "
                 "-:32 | "
                 "p -:2 A5:1 D6 | C6:2 - | - F5:1 Bb5 | A5:2 - | - D5:1 G5 | F5:2 - | - G5:1 Bb5 | C6:2 G5 | "},
                {Clarinet, .19f, .05f,
                 "-:32 | "
                 "mp D5:3 C5:1 | C5 A4:3 | Bb4 A4:1 | A4 F4 C5:2 | D5:3 F5:1 | C5 A4:3 | G4:2 Bb4:1 Eb5 | D5 C5:3 | "
                 "-:32 | "},
                {Strings, .07f, 0,
                 "-:32 | p " + Figure("2+3+4:4 | ", {Bb9, F_A, Gm7, F, Bb9, F_A, Eb9, C, Dm7, Am, Bb9, F, Gm7, Dm7, Eb9, C4})},
            },
    };
}

// The other world: much room, little sound. The song is there, but slow as moonlight, and drops fall into its pauses.
static Piece Night()
{
    const auto chords = [](const std::string &figure) {
        return Figure(figure, {"D3+A3+E4+F4", "Bb2+F3+D4+A4", "G2+D3+Bb3+F4", "Eb3+Bb3+G4+D5", "C3+G3+Eb4+Bb4", "Ab2+Eb3+C4+G4",
                               "D3+A3+E4+F4", "Bb2+F3+Db4+F4", "Eb3+Bb3+G4+D5", "A2+E3+D4+E4"});
    };
    return {
        .name = "loop_suspenso_3_low",
        .tempo = 60,
        .isLoop = true,
        .level = -23,
        .echo = 3.6f,
        .wet = .7f,
        .parts =
            {
                {Glass, .3f, .1f,
                 "mp A4:3 D5:1 | F5:2 E5 | D5:4 | - | Bb4:3 D5:1 | G5:2 F5 | D5:4 | - | "
                 "Eb5:3 D5:1 | C5:2 G4 | C5:4 | - | A4:3 D5:1 | A5:3 F5:1 | F5:2 Db5 | Bb4:4 | "
                 "G4:2 Bb4:1 D5 | F5:2 D5 | E5:4 | - | "},
                {Celesta, .45f, -.35f,
                 "p -:12 | -:1.5 F5:.5 A5:1 E5 | -:12 | -:1.5 G5:.5 Bb5:1 A5 | -:12 | -:1.5 C5:.5 Eb5:1 D5 | "
                 "-:12 | -:1.5 Db5:.5 F5:1 C5 | -:12 | -:1.5 A4:.5 D5:1 C#5 | "},
                {Harp, .4f, .3f, chords("mp 1:.5 2 3 4 -:2 | pp -:2 3:1 2 | ")},
                {Strings, .08f, 0, "p " + chords("1+2:8 | ")},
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
                {MusicBox, .4f, .25f, "mf " + Reunion},
                {Clarinet, .25f, -.1f, "mp " + Reunion},
                {Guitar, .3f, -.3f, "mp " + ReunionChords("- 2+3+4 2+3+4 | ")},
                {Pizzicato, .4f, .1f, "mf " + ReunionChords("1:1 - - | ")},
            },
    };
}

std::vector<Piece> Music()
{
    return {Title(), Day(), Night(), Together(), TheEnd()};
}
