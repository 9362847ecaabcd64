/*
 * Compares an unbroken run of the game with runs that stop at a save and go on in a new process.
 * PlayThrough starts the stories, walks through the moments and leaves a picture of each, and a
 * copy of the whole storage at each save. The main test continues from these copies and compares
 * pictures and saved texts with the unbroken run. Its runs are children of EXPECT_EXIT, so they
 * share no memory: only files and an exit code come back. Frames are values of Engine::NewVersion,
 * which goes on counting after a load. The other tests load a damaged game, one in another room,
 * and one of another release.
 */
#include "Program.h"
#include "Tell.h"
#include "engine/Loader.h"
#include "engine/Pause.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "model/Task.h"
#include "runtime/Painter.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "screens/Bar.h"
#include "screens/Conversation.h"
#include "screens/Title.h"
#include "tasks/Scheduler.h"
#include "text/Translations.h"
#include <fstream>
#include <functional>
#include <map>

// Everything that takes time happens at once; the player stops in the middle, and goes on in a new process. What the game then
// knows and shows must be what it would have been without the break, down to the frame of the last clip.
namespace {
constexpr size_t whenSavedBefore = 34; // a line of Engine.txt

// With a Tap the player presses that clip and nothing is saved. Without one there is a save,
// through the pause or, if InPassing is set, by the game itself while play goes on.
struct Moment
{
    int Frame;
    const char *Tap = nullptr; // none: the player saves, and may stop here
    bool InPassing = false;    // the game does, and nobody notices
};
// Frames must rise, because PlayUntil can only wait forward and PlayFrom skips what is not after
// its beginning. Seven of these are saves, and the main test stops at six of them: after the last
// there is nothing left to compare.
constexpr Moment moments[] = {{15},
                              {20, "mcDialogWindow.mcOption1Button"},
                              {40, nullptr, true},
                              {60},
                              {70, "mcScreen.mcCloseScreen"},
                              {100, nullptr, true},
                              {135},
                              {240, "mcBox2.mcFondo"},
                              {250, nullptr, true},
                              {260}};

void AddConversation()
{
    // The first option leads to QUIEN and from there back to this question, so the conversation is
    // still open after the tap at frame 20. Only the second option ends it, and no moment taps
    // that one.
    Block &question = Engine::DialogRunner->AddBlock("PREGUNTA");
    question.BlockType = "O";
    question.AddOption("¿Quién eres?", "QUIEN");
    question.AddOption("Adiós.", "").EndsDialog = true;
    Block &answer = Engine::DialogRunner->AddBlock("QUIEN"); // she says what was chosen
    answer.Speaker = "MAIN";
    answer.NextBlock = "PREGUNTA";
    answer.ClickSkips = false;
}

// Called in continued runs as well, because a saved flow can go on only if its story exists. The
// order of the result counts: PlayThrough starts the first story as the main flow and the others
// beside it. Many steps end in a flag, so the saved texts show how far a story has come.
std::vector<Friend *> TellStories()
{
    Engine::curScene = Engine::FindScene("CUARTO_HUECO_CONEJO"); // whose short names they use
    Item &item = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO");
    Friend &text = *item.AddFriend("ESCRIBE");
    text.AddTask("ESCRIBE", "XFILESTEXT", "", "Se acabó el tiempo, y nadie lo ha visto pasar", "START")->CharXFileDelay = 2;
    text.PrepareTasks();
    AddConversation();
    return {
        &Tell(item, "CAMINA",
              {WalkTo("mcGuiaHueco", Left), Then(SetFlag("LLEGO")), And(Screen("mcScreen", "Nota")),
               Then(Say("¡Qué oscuro está ahí dentro!")), Then(SetFlag("LO_DIJO")), And(Afterwards("INTRO"))}),
        &Tell(item, "SALE", {Show("CONEJO_GANADORA"), And(Play("CONEJO_GANADORA", "sale")), Then(SetFlag("SALIO"))}),
        &Tell(item, "CHARLA", {Talk("PREGUNTA")}),
        &Tell(item, "APAGA", {Fade("FLECHA_DERECHA", 100, 0, 90), Then(SetFlag("SE_APAGO"))}),
        &Tell(item, "GIRA", {TurnClip("mcMariposa", 90, 90), Then(SetFlag("GIRO"))}),
        &Tell(item, "DESLIZA", {SlideTo("FLECHA_DERECHA", "mcGuiaHueco2", 90), Then(SetFlag("LLEGO_TAMBIEN"))}),
        &Tell(item, "ACERCA", {ZoomSlowly("mcCerca", 90), Then(SetFlag("SE_ACERCO"))}),
        &Tell(item, "ESPERA",
              {WaitForFlag("NUNCA", 90), Then(SetFlag("ESPERO")), Then(Dummy().Wait(20)), Then(SetFlag("ESPERO_MAS"))}),
        &text,
        &Tell(item, "CUENTA", {Dummy().Wait(120), Then(StartCountdown("CONEJO"))}), // at its end all others are broken off
    };
}

// A puzzle keeps its state itself.
int turns = 0;
void AddPuzzle()
{
    // The name turns up again in the saved game as RUEDA_cd.txt. A text that is not a number loads
    // as 0.
    SaveHook &hook = *Engine::RegisterSaveHook("RUEDA");
    hook.Save = [] { return std::to_string(turns); };
    hook.Load = [](const std::string &text) { turns = int(Text::ToNumber(text).value_or(0)); };
}

// A game within the game does so as well.
int score = 0;
void AddMinigame()
{
    // The minigame is known to the Engine only by this clip, so its state passes through the two
    // functions stored under Save and Load. Load gets the saved text as the first entry of its
    // list, and the saved game keeps it as CANICAS_mg.txt.
    Clip &table = *Clip::MakeEmpty();
    table.Set("Save", Value(Value::Function([](const Value::List &) { return Value(std::to_string(score)); })));
    table.Set("Load", Value(Value::Function([](const Value::List &given) {
                  score = int(Text::ToNumber(given[0].Joined()).value_or(0));
                  return Value();
              })));
    Engine::AddMinigame("CANICAS", table);
}

struct SavedGame : testing::Test
{
    TestFolder folder;

    static std::vector<Friend *> Open(const std::string &storage, bool continues)
    {
        Engine::SliceBudget = 1e9; // loading takes as many frames each time
        Main::StartRoom = "CUARTO_HUECO_CONEJO";
        Program::Start("es", storage);
        // Must be set before BeginGame, which starts either a new game or the saved one.
        Engine::ContinueRequested = continues;
        Title::BeginGame();
        // The stories look up items and scenes by name, so they can be told only when loading is
        // over.
        Program::Until([] { return Engine::LoadingStage > Engine::LastLoadingStage; });
        // The puzzle, the minigame and the stories are not in the game's own data. Each process
        // has to add them again before it plays on.
        AddPuzzle();
        AddMinigame();
        auto stories = TellStories();
        Engine::curScene = Engine::FindScene(Main::StartRoom);
        return stories;
    }

    static void PlayUntil(long frame)
    {
        // A static can be used in the lambda without a capture. It is assigned on a line of its
        // own because an initialiser would run only in the first call.
        static long wanted;
        wanted = frame;
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING && Engine::NewVersion >= wanted; });
    }

    static void Save(bool inPassing)
    {
        if (inPassing) {
            // Puts the last automatic save so far into the past that the next is due at once. A
            // value above 0 then shows that it has happened.
            Engine::LastKeptTime = -1e9;
            return Program::Until([] { return Engine::LastKeptTime > 0; }); // a frame later: mouths, not saved, have moved
        }
        Engine::RequestPauseToggle(Engine::PauseFor::Save);
        // Both waits are needed: right after the request the game is still playing, and the second
        // wait alone would be over before anything was saved.
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PAUSED; });
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    }

    // Small: an edge that is painted a hair beside its place makes no difference.
    static void Photograph(const std::string &storage)
    {
        // The file holds bare pixels and is named after the current frame. Two runs can be
        // compared only if they take their pictures at the same count.
        const auto &pixels = Painter::Paint(200, 125).pixels;
        std::ofstream(storage + "/" + std::to_string(Engine::NewVersion), std::ios::binary)
            .write(reinterpret_cast<const char *>(pixels.data()), std::streamsize(pixels.size() * sizeof pixels[0]));
    }
    // A pixel is four bytes and counts once, however many of them differ. Bytes of 100 and 116 are
    // still alike, 100 and 117 are not, and up to four unlike pixels are allowed. Pictures of
    // different size start at five and so always fail; a file that is not there reads as empty and
    // fails in the same way.
    static bool LookAlike(const std::string &one, const std::string &other)
    {
        constexpr int shade = 16, mouth = 4; // pixels: whoever speaks begins the line anew
        const std::string a = Content(one), b = Content(other);
        int unlike = a.size() == b.size() ? 0 : mouth + 1;
        for (size_t pixel = 0; pixel + 3 < std::min(a.size(), b.size()); pixel += 4)
            for (size_t at = pixel; at < pixel + 4; at++)
                if (std::abs(uint8_t(a[at]) - uint8_t(b[at])) > shade) {
                    unlike++;
                    break;
                }
        return unlike <= mouth;
    }

    // In a folder "15" lies what there was at frame 15.
    void PlayFrom(int begin, const std::string &storage)
    {
        // A continued run passes the frame where it stopped and takes only the moments after it.
        // The unbroken run passes 0, and it alone makes the copies from which the others start.
        for (const auto [frame, tap, inPassing] : moments) {
            if (frame <= begin)
                continue;
            PlayUntil(frame);
            if (tap)
                Program::Tap(tap);
            else
                Save(inPassing);
            Photograph(storage);
            if (!tap && begin == 0)
                std::filesystem::copy(storage, folder / std::to_string(frame), std::filesystem::copy_options::recursive);
        }
        // Ends the child with 0, or with 1 if an expectation failed. No destructors run, so the
        // folder stays as it is for the parent to compare.
        _exit(HasFailure());
    }

    // All stories from their beginning.
    void PlayThrough()
    {
        const auto stories = Open(folder / "whole", false);
        // Lets the room run for a few frames before she is put in her place and the stories begin.
        PlayUntil(5);
        Engine::curScene->Personaje->SetX(560);
        Engine::curScene->Personaje->SetY(336);
        for (Friend *story : stories)
            Engine::StartFlow(story, {}, nullptr, story != stories.front());
        // Only this run sets these two, before its first save at frame 15. In a continued one both
        // begin at 0, so 3 and 20 in its last save must have come through the Load functions.
        turns = 3;
        score = 20;
        PlayFrom(0, folder / "whole");
    }

    static std::string Content(const std::string &file)
    {
        std::ifstream stream(file, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }

    // The texts of a saved game by their names.
    static std::map<std::string, std::string> TextsIn(const std::string &storage)
    {
        std::map<std::string, std::string> texts;
        // A piece such as "playing.txt_$|#_" gives an empty text under that name; the 5 is the
        // length of the inner separator. What stands before the first "_$#|_" has no inner
        // separator and is passed over.
        for (const std::string &entry : Text::Split(Content(storage + "/brambleton/Player1/slot1.txt"), "_$#|_"))
            if (const size_t end = entry.find("_$|#_"); end != entry.npos)
                texts[entry.substr(0, end)] = entry.substr(end + 5);
        return texts;
    }
};
}

TEST_F(SavedGame, GoesOnAsIfNothingHadHappened)
{
    const auto goOn = [&](int stoppedAt, bool inPassing) {
        const std::string storage = folder / std::to_string(stoppedAt);
        Open(storage, true);
        Engine::SliceBudget = -1; // one thing a frame makes no difference
        PlayUntil(stoppedAt);
        // True counts as one frame. In the unbroken run the picture of a save in passing was taken
        // a frame after the saved state, so this run has to catch up.
        Program::Wait(inPassing);
        // Has the same name as a picture that may have come with the copy and replaces it, so that
        // the restored game is compared and not the copy.
        Photograph(storage);
        PlayFrom(stoppedAt, storage);
    };
    EXPECT_EXIT(PlayThrough(), testing::ExitedWithCode(0), "");
    const auto whole = TextsIn(folder / "whole");
    // Without texts the loops below would compare nothing and the test would pass.
    ASSERT_GT(whole.size(), 20u);
    EXPECT_EQ(whole.at("RUEDA_cd.txt"), "3");
    EXPECT_EQ(whole.at("CANICAS_mg.txt"), "20");
    for (const auto [frame, tap, inPassing] : moments) {
        // Nothing is saved at a tap, so there is no folder to start from.
        if (tap || frame == std::end(moments)[-1].Frame)
            continue;
        EXPECT_EXIT(goOn(frame, inPassing), testing::ExitedWithCode(0), "");
        const std::string storage = folder / std::to_string(frame);
        // Only the pictures are plain files here; the saved game lies in a folder and is compared
        // by its texts. Pictures from before the stop came with the copy and match of themselves.
        for (const auto &file : std::filesystem::directory_iterator(folder / "whole"))
            if (const std::string picture = file.path().filename(); file.is_regular_file()) {
                EXPECT_TRUE(LookAlike(file.path(), storage + "/" + picture)) << picture << ", stopped at frame " << frame;
            }
        const auto broken = TextsIn(storage);
        for (const auto &[name, text] : whole) {
            // The sum changes with the one line that may differ, so it cannot be compared.
            if (name == "checksum.txt")
                continue;
            // A text that the continued run did not save makes at() throw. The line counts must
            // agree before the loop may use one index for both.
            const auto expected = Text::Split(text, "\r\n"), found = Text::Split(broken.at(name), "\r\n");
            ASSERT_EQ(found.size(), expected.size()) << name << ", stopped at frame " << frame;
            for (size_t line = 0; line < expected.size(); line++)
                EXPECT_TRUE(found[line] == expected[line] || (name == "Engine.txt" && line == whenSavedBefore))
                    << name << ":" << line + 1 << ", stopped at frame " << frame << "\n"
                    << expected[line] << "\n"
                    << found[line];
        }
    }
}

// In the first frame ways out shine through the night, and she still takes the news badly.
TEST_F(SavedGame, LooksAsItDid)
{
    const std::string before = folder / "before", after = folder / "after";
    const auto stop = [&] {
        Program::Start("es", before);
        Program::Play("CUARTO_ARBOL_PUERTA");
        // She may be moved or spoken for as long as the opening flow runs, so the mood is set only
        // when it is over.
        Program::Until([] { return !Engine::curFlowFriend; });
        Engine::curScene->CurCharacterItem->Feel("Triste");
        Program::Wait(1);
        Save(false);
        Photograph(before);
        _exit(HasFailure());
    };
    const auto goOn = [&] {
        Program::Start("es", after);
        Engine::ContinueRequested = true;
        Title::BeginGame();
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
        Photograph(after);
        EXPECT_EQ(Engine::curScene->CurCharacterItem->Feels(), "Triste"); // too small for the picture
        _exit(HasFailure());
    };
    std::filesystem::create_directory(after);
    EXPECT_EXIT(stop(), testing::ExitedWithCode(0), "");
    // Only the saved game goes over, not the picture, so the one in the second folder can only be
    // made by the continued run.
    std::filesystem::copy(before + "/brambleton", after + "/brambleton", std::filesystem::copy_options::recursive);
    EXPECT_EXIT(goOn(), testing::ExitedWithCode(0), "");
    for (const auto &file : std::filesystem::directory_iterator(before))
        if (file.is_regular_file()) {
            // The pictures are found by frame number. If the continued run took its own at another
            // count, this one would be missing and count as unlike.
            EXPECT_TRUE(LookAlike(file.path(), after + "/" + file.path().filename().string()));
        }
}

// Of what was going on, nothing may be left in this release; and a damaged number may say anything.
TEST_F(SavedGame, GoesOnWithoutWhatIsGone)
{
    EXPECT_EXIT(PlayThrough(), testing::ExitedWithCode(0), "");
    // Puts another name wherever this one stands in the saved file, so flows and clips that were
    // under way refer to something else. The checksum is not worked out again.
    const auto lose = [](const char *name) { return [=](std::string &text) { text = Text::ReplaceAll(text, name, "PUENTE"); }; };
    const auto spoil = [](size_t step) {
        return [=](std::string &texts) {
            const char *const numbers[] = {"-5", "1e300", "NaN", "99999", "0"};
            // From the name Items.txt on, it skips step characters, takes the next digit from 1 to
            // 9 and replaces it with one of the five numbers in turn: the first becomes -5, the
            // second 1e300, and the sixth -5 again.
            for (size_t at = texts.find("Items.txt"), i = 0; (at = texts.find_first_of("123456789", at + step)) != texts.npos;
                 i++)
                texts.replace(at, 1, numbers[i % std::size(numbers)]);
        };
    };
    const std::function<void(std::string &)> cases[] = {lose("FLECHA_DERECHA"), lose("mcMariposa"), spoil(97)};
    // The program is loaded once, in the parent. Each child begins as a copy of it and plays on
    // with the file as it was damaged just before.
    Open(folder / "15", true);
    const std::string file = folder / "15/brambleton/Player1/slot1.txt", whole = Content(file);
    for (const auto &damage : cases) {
        std::string damaged = whole;
        damage(damaged);
        // If a name were no longer in the saved game, nothing would be damaged and the case would
        // test nothing.
        ASSERT_NE(damaged, whole);
        std::ofstream(file, std::ios::binary) << damaged;
        const auto goOn = [] {
            // Going on from frame 15 to 60 includes loading the game and the steps after it; a
            // crash on the way would show in the exit code.
            PlayUntil(60);
            _exit(HasFailure());
        };
        EXPECT_EXIT(goOn(), testing::ExitedWithCode(0), "") << &damage - cases;
        std::ofstream(file, std::ios::binary) << whole;
    }
}

// OldGame was written by hand. Its release had other rooms, things, steps and fields before those of today, and a smaller floor.
TEST_F(SavedGame, OfAnotherReleaseGoesOn)
{
    std::filesystem::copy(Main::SourceFolder + "/tests/save/OldGame", folder / "brambleton",
                          std::filesystem::copy_options::recursive);
    Program::Start("es", folder.path);
    // Takes the way of a player, through the button on the title, instead of setting
    // ContinueRequested as the other tests do.
    Program::Tap("mcPresentation.btnMainJugar");
    Program::Until([] { return Engine::LoadingStage > Engine::LastLoadingStage; });
    // Must come after loading, when the item exists, and before play begins. The old game knows no
    // voice for the rabbit, and restoring it must not take this one away.
    Engine::FindItemByID("CONEJO_GANADORA")->CreateVoice("CONEJO");
    Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });

    using namespace Engine;
    EXPECT_EQ(curScene->Name, "CUARTO_HUECO_CONEJO");
    EXPECT_EQ(NewVersion, 4711);
    EXPECT_EQ(Actions, (std::vector<Word>{"HINT_MIRO_HUECO_CONEJO", "TOCO_LA_FLAUTA"}));
    EXPECT_EQ(GetVar("COLOR"), "azul");
    const Item &flute = *FindItem("FLAUTA"), &rabbit = *FindItem("CONEJO_GANADORA"), &girl = *curScene->CurCharacterItem;
    EXPECT_TRUE(flute.InInventory);
    EXPECT_EQ(flute.curGraphFrame, Value("Huecos"));
    // The text must be today's translation in the language chosen at the start, not the one that
    // was saved.
    EXPECT_EQ(flute.Messages, *Translations::Find("Una flauta", "CUARTO_FACHADA_ABUELA")) << "then it was a pipe in English";
    EXPECT_EQ(Inventario::Items, std::vector{FindItem("FLAUTA")});
    EXPECT_EQ(girl.ID, "TAMSEL_CUARTO_HUECO_CONEJO");
    EXPECT_EQ(girl.mc->X(), 376);
    EXPECT_EQ(rabbit.mc->Get("Recuerdo"), Value("lunes"));
    EXPECT_TRUE(rabbit.mc->Visible());
    EXPECT_TRUE(rabbit.HasMouseEvents) << "then it was mere scenery";
    EXPECT_TRUE(rabbit.Voice) << "then nobody was recorded";
    // She keeps her saved place, and today's floor must leave that cell free, or she could be
    // stuck.
    EXPECT_FALSE(curScene->IsCellBlocked({girl.mc->X(), girl.mc->Y()}));
    EXPECT_FALSE(MouseBlocked) << "what she was about to do then is no longer told";
    EXPECT_FALSE(FindItem("TRONCO_POZO")->HasMouseEvents) << "then it answered";
    EXPECT_EQ(FindItem("GATO_INV")->Caption(), "El gato de Zorvo") << "then it had no name";
    EXPECT_TRUE(FindItem("TRONCO_POZO")->BaseBlocked) << "then the stool stood beside it";

    // The countdown must have been restored and still be running, since nothing else in this test
    // hides the rabbit.
    Program::Until([] { return !FindItem("CONEJO_GANADORA")->mc->Visible(); }); // its countdown runs out
}
