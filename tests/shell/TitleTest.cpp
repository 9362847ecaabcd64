/*
 * Leads the title screen by taps and checks where that ends and what is stored. The starting point
 * is often laid on disk before the program starts: a saved game and its release, the settings or a
 * lock. A table of ways runs through one parametrised test that tells the page by the frames of
 * the clips. The tests after it look at languages, the browser build, the options menu, a second
 * copy of the game, a place where nothing can be written, and the final screen.
 */
#include "Program.h"
#include "TestBrowser.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Texts.h"
#include "runtime/Sound.h"
#include "save/SaveState.h"
#include "shell/Links.h"
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/file.h>
#include <unistd.h>

namespace {
// From the title by taps, to a page of it or into the game.
struct Way
{
    const char *name;
    const char *saved;   // the saved game; "": none
    const char *release; // that saved it
    std::vector<const char *> taps;
    const char *end;
    const char *left; // of the saved game

    friend std::ostream &operator<<(std::ostream &out, const Way &way) { return out << way.name; }
};

struct Title : testing::TestWithParam<Way>
{
    Program program;

    // Frame 7 of the root is the game itself. Before that the page is named by the label that
    // stands on the title's current frame; a frame without a label gives "?", which equals no
    // expected end and so fails.
    static std::string WhereWeAre()
    {
        const Clip &root = Stage::Root();
        if (root.Frame() == 7)
            return Engine::NewGameChosen ? "game new" : "game continued";
        const Clip &title = *root.Child("mcPresentation");
        for (const auto &label : title.Labels())
            if (label.frame == title.Frame())
                return label.name;
        return "?";
    }
};
}

TEST_P(Title, LeadsByTaps)
{
    const Way &way = GetParam();
    // The files must be complete before Start. Each stream is a temporary, closed and flushed at
    // the end of its statement. A way without a saved game still writes an empty slot1.txt, which
    // is why an empty text is expected afterwards and not a missing file.
    std::filesystem::create_directories(program.File("Player1"));
    std::ofstream(program.File("Player1/slot1.txt")) << way.saved;
    std::ofstream(program.File("game_version.txt")) << way.release;
    std::ofstream(program.File("Player1/class_properties_order.txt")) << "ENGINE@curScene#ITEM@Tipo#";
    // The saved game names its room by its place in this list: %1 is CUARTO_COCO, %2 is
    // CUARTO_DE_ANTES, which the game doesn't have.
    std::ofstream(program.File("Player1/scenes_id.txt")) << "CUARTO_COCO|CUARTO_DE_ANTES";
    for (const char *list : {"items", "friends", "tasks"})
        std::ofstream(program.File("Player1/" + std::string(list) + "_id.txt")) << "A";
    program.Start();
    for (const char *button : way.taps)
        Program::Tap(std::string("mcPresentation.") + button);
    EXPECT_EQ(WhereWeAre(), way.end);
    EXPECT_EQ(Storage::Read(program.File("Player1/slot1.txt")), way.left);
    // A new game empties the slot but keeps its text beside it, so the copy has to equal what was
    // saved, also where that is empty.
    if (WhereWeAre() == "game new") {
        EXPECT_EQ(Storage::Read(program.File("Player1/slot1.txt.unreadable")), way.saved);
    }
}

static constexpr const char *game = "_$#|_Engine.txt_$|#_E_%1\r\n_$#|_Items.txt_$|#_I_$#|_";
// Cut off within the name of the second part, so the closing mark is missing as well.
static constexpr const char *halfAGame = "_$#|_Engine.txt_$|#_E_%1\r\n_$#|_Ite";
static constexpr const char *roomIsGone = "_$#|_Engine.txt_$|#_E_%2\r\n_$#|_Items.txt_$|#_I_$#|_";
// Read a row like this: TooOld finds a whole game saved by 1.0.1, the tap on play leads to
// Incompatible, and the slot is left as it was. Of the saved games only those are emptied whose
// way goes on from there or says yes to giving the game up.
static const Way ways[] = {
    {"Play", "", "", {"btnMainJugar"}, "Instructions", ""},
    {"Begin", "", "", {"btnMainJugar", "btnVolverIntro"}, "game new", ""},
    {"Continue", game, "NEW_VERSION|1.0.8|1.0.8", {"btnMainJugar"}, "game continued", game},
    {"AskBeforeANewGame", game, "", {"btnMainNuevoJuego"}, "Confirmacion", game},
    {"KeepTheGame", game, "", {"btnMainNuevoJuego", "mcConfirmacionNO"}, "Intro", game},
    {"GiveTheGameUp", game, "", {"btnMainNuevoJuego", "mcConfirmacionSI"}, "Instructions", ""},
    {"TooOld", game, "1.0.1", {"btnMainJugar"}, "Incompatible", game},
    {"ReplaceTooOld", game, "1.0.1", {"btnMainJugar", "btnIncompatibleMainContinuar"}, "game new", ""},
    {"Damaged", halfAGame, "NEW_VERSION|1.0.8|1.0.8", {"btnMainJugar"}, "Incompatible", halfAGame},
    {"NotEvenText", "x\x9c, cut off", "", {"btnMainJugar"}, "Incompatible", "x\x9c, cut off"},
    {"ReplaceDamaged", halfAGame, "", {"btnMainNuevoJuego", "mcConfirmacionSI", "btnVolverIntro"}, "game new", ""},
    {"RoomIsGone", roomIsGone, "NEW_VERSION|1.0.8|1.0.8", {"btnMainJugar"}, "Incompatible", roomIsGone},
    {"Languages", "", "", {"mcIdiomas"}, "Language", ""},
    {"LinksStay", "", "", {"mcSiteButton", "mcRateIntro", "mcMoreGames"}, "Intro", ""},
};
// The names become parts of the test names, so each must be unique and hold nothing but letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(Ways, Title, testing::ValuesIn(ways), [](const auto &each) { return std::string(each.param.name); });

TEST(TitleScreen, ShowsOnlyWhatCanBeChosen)
{
    Program program;
    program.Start("fr");
    EXPECT_FALSE(Program::At("mcPresentation.btnMainNuevoJuego").Visible());
    EXPECT_FALSE(Program::At("mcPresentation.mcTextoBotonContinuarJuego").Visible());
    EXPECT_EQ(Program::At("mcPresentation.mcTextoBotonJugar").Frame(), 4);

    Program::Tap("mcPresentation.mcIdiomas");
    EXPECT_EQ(Program::At("mcPresentation.mcLanguages").Frame(), 4);
    // Collects every visible button in the order of the children, so one too many fails the test
    // as much as one missing.
    std::string shown;
    for (const Clip *child : Stage::Root().Child("mcPresentation")->Children())
        if (child->Name().starts_with("btn") && child->Visible())
            shown += child->Name().substr(3) + ' ';
    EXPECT_EQ(shown, "Spanish English Portugues Frances Aleman Italiano Ruso ");
}

// Every drawn text takes the new language: on the page that comes back and in the menu, which has stood there all the time.
TEST(TitleScreen, ChangesTheLanguage)
{
    Program program;
    program.Start();
    Program::Tap("mcPresentation.mcIdiomas");
    Program::Tap("mcPresentation.btnRuso");
    EXPECT_EQ(Main::Language, "Ruso");
    EXPECT_EQ(Storage::Read(program.File("settings.txt")), "Ruso;1;true;true;true;1");
    for (const char *text : {"mcPresentation.mcTextoBotonJugar", "mcPresentation.mcIdiomas", "mcExit.mcContinue.mcTexto",
                             "mcExit.mcSetupTitle", "mcExit.mcPrivacyButton.mcPrivacidadTexto"})
        EXPECT_EQ(Program::At(text).Frame(), 7) << text;
}

// Each start is a process of its own and ends with the number of its language.
TEST(TitleScreen, KeepsTheLanguage)
{
    Program program;
    // EXPECT_EXIT runs this in a child process, and _exit leaves it without destructors or exit
    // handlers. The choice must therefore have been stored at the tap, not at the end.
    const auto start = [&](const char *chosen) {
        program.Start("de");
        if (chosen) {
            Program::Tap("mcPresentation.mcIdiomas");
            Program::Tap(std::string("mcPresentation.") + chosen);
        }
        _exit(Engine::curLanguageIndex);
    };
    EXPECT_EXIT(start(nullptr), testing::ExitedWithCode(5), "");
    EXPECT_EXIT(start("btnPortugues"), testing::ExitedWithCode(3), "");
    // The system still says "de", which alone would give 5; the stored choice wins with 3.
    EXPECT_EXIT(start(nullptr), testing::ExitedWithCode(3), "");
}

// It knows nobody's language, so it asks; and there is nothing to rate or to leave.
TEST(TitleScreen, InABrowser)
{
    const TestBrowser browser;
    Program program;
    // Set before Start, since the kind of build decides which page comes first: 4, the languages,
    // although the system says "fr".
    Main::IsAppBuild = false;
    Engine::SiteHost = "example.org";
    Engine::GamePage = "example.org/tale";
    program.Start("fr");
    EXPECT_EQ(Program::At("mcPresentation").Frame(), 4);
    Program::Tap("mcPresentation.btnAleman");
    EXPECT_EQ(browser.Given(), "1\nhttps://example.org/tale_de.html\n");
    EXPECT_EQ(Storage::Read(program.File("settings.txt")), "Aleman;1;true;true;true;1"); // with which that page begins
    EXPECT_EQ(Program::At("mcPresentation").Frame(), 1);
    EXPECT_FALSE(Program::At("mcPresentation.mcRateIntro").Visible());
    Stage::Root().GoToAndStop("Ganaste", "Scene 2");
    EXPECT_FALSE(Program::At("mcExit").Visible());
    EXPECT_FALSE(Program::At("mcRate").Visible());
    EXPECT_TRUE(Program::At("mcMoreGames").Visible()); // on the maker's site
}

TEST(TitleScreen, OptionsMenu)
{
    Program program;
    program.Start();
    const Clip &menu = Program::At("mcExit");
    Program::Tap("mcSetupGame");
    EXPECT_TRUE(menu.Visible());
    EXPECT_EQ(Stage::FrameRate(), 1);
    for (const char *hidden : {"mcSave", "mcPrivacyOptionsButton", "mcSaving"})
        EXPECT_FALSE(menu.Child(hidden)->Visible()) << hidden;

    // Clears a request left over from opening the menu, so the one found below comes from the
    // three taps.
    Stage::TakeRedrawRequest();
    for (const char *button : {"mcEfectoSonido", "mcSonidoAmbiental", "mcLongTimeCheck"})
        Program::Tap(std::string("mcExit.") + button);
    EXPECT_TRUE(Stage::TakeRedrawRequest()); // its next frame is a second away
    // The first two taps turned the third and fourth fields to false, and the last one made the
    // final number 2.
    EXPECT_EQ(Storage::Read(program.File("settings.txt")), "Spanish;1;false;false;true;2");
    EXPECT_EQ(menu.Child("mcSonidoAmbiental")->Frame(), 1);
    EXPECT_EQ(menu.Child("mcNormalTimeCheck")->Frame(), 1);
    EXPECT_EQ(menu.Child("mcLongTimeCheck")->Frame(), 2);

    Program::Tap("mcPresentation.btnMainJugar"); // lies beneath it
    EXPECT_EQ(Program::At("mcPresentation").Frame(), 1);

    Program::Tap("mcExit.mcContinue");
    EXPECT_FALSE(menu.Visible());
    EXPECT_EQ(Stage::FrameRate(), 25);
    Program::Tap("mcSetupGame");
    EXPECT_FALSE(System::Quitting());
    Program::Tap("mcExit.mcExit");
    EXPECT_TRUE(System::Quitting());
}

TEST(TitleScreen, SaysThatTheGameIsAlreadyOpen)
{
    Program program;
    std::filesystem::create_directories(program.File(""));
    std::ofstream(program.File("settings.txt")) << "Ruso;1;true;true;true;1";
    // A lock by flock belongs to the opened file and not to the process, so this descriptor shuts
    // the game out although both live in one process.
    const int other = open(program.File("open").c_str(), O_CREAT | O_RDWR, 0644);
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    program.Start();
    EXPECT_EQ(Program::At("mcPresentation").Frame(), 7);
    EXPECT_EQ(Main::Language, "Ruso");
    // Fails only if the write reports success and the file is there as well.
    EXPECT_FALSE(Engine::WriteTextFile(Engine::GameFolder, "x.txt", "x") && Storage::Exists(program.File("x.txt")));
    Program::Tap("mcPresentation.btnCerrar");
    EXPECT_TRUE(System::Quitting());
    close(other);
}

// One can play; it is said that nothing is kept, and not over and over.
TEST(TitleScreen, WithoutRoomForItsFiles)
{
    testing::internal::CaptureStderr();
    // /dev/null is no folder, so nothing can be created under it, neither the settings at the
    // change of language nor a saved game.
    Program::Start("es", "/dev/null");
    Program::Tap("mcPresentation.mcIdiomas");
    Program::Tap("mcPresentation.btnEnglish");
    Program::Tap("mcPresentation.btnMainJugar");
    Program::Tap("mcPresentation.btnVolverIntro");
    EXPECT_EQ(Stage::Root().Frame(), 7);
    const std::string said = testing::internal::GetCapturedStderr();
    const std::string line = "Nothing can be saved in /dev/null/brambleton/\n";
    const size_t found = said.find(line);
    EXPECT_NE(found, said.npos) << said;
    // This search begins one character past the first find, so it can only meet a repeat.
    EXPECT_EQ(said.find(line, found + 1), said.npos) << said;
}

// Its mcExit is another one than the menu's.
TEST(FinalScreen, AnswersToTaps)
{
    Program program;
    program.Start();
    Stage::Root().GoToAndStop("Ganaste", "Scene 2");
    Program::Tap("btnAudio");
    EXPECT_EQ(Sound::Volume(), 0);
    EXPECT_EQ(Program::At("btnAudio").Frame(), 2);
    // Here one tap quits, with no menu to open first.
    Program::Tap("mcExit");
    EXPECT_TRUE(System::Quitting());
}
