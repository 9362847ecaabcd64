#include "Program.h"
#include "engine/Loader.h"
#include "engine/Pause.h"
#include "screens/Bar.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "rooms/Room.h"
#include "runtime/Text.h"
#include "save/SaveState.h"
#include "screens/Title.h"
#include "tasks/Scheduler.h"
#include "tasks/Task.h"
#include <fstream>
#include <map>

// Everything that takes time happens at once; the player stops in the middle, and goes on in a new process. What the game then
// knows and shows must be what it would have been without the break, down to the frame of the last clip.
namespace {
constexpr int end = 160;
constexpr size_t whenSavedBefore = 34; // a line of Engine.txt

Friend &Tell(const char *name, std::initializer_list<Steps> lines)
{
    Friend &way = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO")->AddFriend(name);
    Story{way} = lines;
    way.PrepareTasks();
    return way;
}

std::vector<Friend *> TellStories()
{
    Engine::curScene = Engine::FindScene("CUARTO_HUECO_CONEJO"); // whose short names they use
    Friend &text = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO")->AddFriend("ESCRIBE");
    text.AddTask("ESCRIBE", "XFILESTEXT", "", "Se acabó el tiempo, y nadie lo ha visto pasar", "START")->CharXFileDelay = 2;
    text.PrepareTasks();
    return {
        &Tell("CAMINA", {WalkTo("mcGuiaHueco", Left), Then(SetFlag("LLEGO")), And(Afterwards("INTRO"))}),
        &Tell("SALE", {Show("CONEJO_GANADORA"), And(Play("CONEJO_GANADORA", "sale")), Then(SetFlag("SALIO"))}),
        &Tell("CUENTA", {StartCountdown("CONEJO")}),
        &Tell("APAGA", {Fade("FLECHA_DERECHA", 100, 0, 90), Then(SetFlag("SE_APAGO"))}),
        &Tell("GIRA", {TurnClip("mcMariposa", 90, 90), Then(SetFlag("GIRO"))}),
        &Tell("DESLIZA", {SlideTo("FLECHA_DERECHA", "mcGuiaHueco2", 90), Then(SetFlag("LLEGO_TAMBIEN"))}),
        &Tell("ACERCA", {ZoomSlowly("mcCerca", 90), Then(SetFlag("SE_ACERCO"))}),
        &Tell("ESPERA", {WaitForFlag("NUNCA", 90), Then(SetFlag("ESPERO")), Then(Dummy().Wait(20)), Then(SetFlag("ESPERO_MAS"))}),
        &text,
    };
}

// A puzzle keeps its state itself.
int turns = 0;
void AddPuzzle()
{
    SaveHook &hook = *Engine::RegisterSaveHook("RUEDA");
    hook.Save = [] { return std::to_string(turns); };
    hook.Load = [](const std::string &text) { turns = std::stoi(text); };
}

struct SavedGame : testing::Test
{
    TestFolder folder;

    static std::vector<Friend *> Open(const std::string &storage, bool continues)
    {
        Engine::SliceBudget = 1e9; // loading takes as many frames each time
        Main::StartRoom = "CUARTO_HUECO_CONEJO";
        Program::Start("es", storage);
        Engine::ContinueRequested = continues;
        Title::BeginGame();
        Program::Until([] { return Engine::LoadingStage > Engine::LastLoadingStage; });
        AddPuzzle();
        auto stories = TellStories();
        Engine::curScene = Engine::FindScene(Main::StartRoom);
        return stories;
    }

    static void PlayUntil(long frame)
    {
        static long wanted;
        wanted = frame;
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING && Engine::NewVersion >= wanted; });
    }

    static void Save()
    {
        Engine::RequestPauseToggle(Engine::PauseFor::Save);
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PAUSED; });
        Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    }

    // The texts of a saved game by their names.
    static std::map<std::string, std::string> TextsIn(const std::string &storage)
    {
        std::ifstream file(storage + "/brambleton/Player1/slot1.txt", std::ios::binary);
        const std::string slot{std::istreambuf_iterator<char>(file), {}};
        std::map<std::string, std::string> texts;
        for (const std::string &entry : Text::Split(slot, "_$#|_"))
            if (const size_t end = entry.find("_$|#_"); end != entry.npos)
                texts[entry.substr(0, end)] = entry.substr(end + 5);
        return texts;
    }
};
}

TEST_F(SavedGame, GoesOnAsIfNothingHadHappened)
{
    const std::vector<int> breaks{15, 40, 100};
    const auto playThrough = [&] {
        const auto stories = Open(folder / "whole", false);
        PlayUntil(5);
        Engine::curScene->Personaje->SetX(376);
        Engine::curScene->Personaje->SetY(336);
        for (Friend *story : stories)
            Engine::StartFlow(story, {}, nullptr, story != stories.front());
        turns = 3;
        for (const int frame : breaks) {
            PlayUntil(frame);
            Save();
            std::filesystem::copy(folder / "whole", folder / std::to_string(frame), std::filesystem::copy_options::recursive);
        }
        PlayUntil(end);
        Save();
        _exit(HasFailure());
    };
    const auto goOn = [&](int stoppedAt) {
        Open(folder / std::to_string(stoppedAt), true);
        Engine::SliceBudget = -1; // one thing a frame makes no difference
        for (const int frame : breaks)
            if (frame > stoppedAt) {
                PlayUntil(frame);
                Save();
            }
        PlayUntil(end);
        Save();
        _exit(HasFailure());
    };
    EXPECT_EXIT(playThrough(), testing::ExitedWithCode(0), "");
    const auto whole = TextsIn(folder / "whole");
    ASSERT_GT(whole.size(), 20u);
    EXPECT_EQ(whole.at("RUEDA_cd.txt"), "3");
    for (const int frame : breaks) {
        EXPECT_EXIT(goOn(frame), testing::ExitedWithCode(0), "");
        const auto broken = TextsIn(folder / std::to_string(frame));
        for (const auto &[name, text] : whole) {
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

// OldGame was written by hand. Its release had other rooms, things, steps and fields before those of today, and a smaller floor.
TEST_F(SavedGame, OfAnotherReleaseGoesOn)
{
    std::filesystem::copy(Main::SourceFolder + "/tests/save/OldGame", folder / "brambleton",
                          std::filesystem::copy_options::recursive);
    Program::Start("es", folder.path);
    Program::Tap("mcPresentation.btnMainJugar");
    Program::Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });

    using namespace Engine;
    EXPECT_EQ(curScene->Name, "CUARTO_HUECO_CONEJO");
    EXPECT_EQ(NewVersion, 4711);
    EXPECT_EQ(Actions, (std::vector<Word>{"HINT_MIRO_HUECO_CONEJO", "TOCO_LA_FLAUTA"}));
    EXPECT_EQ(GetVar("COLOR"), "azul");
    const Item &flute = *FindItem("FLAUTA"), &rabbit = *FindItem("CONEJO_GANADORA"), &girl = *curScene->CurCharacterItem;
    EXPECT_TRUE(flute.InInventory);
    EXPECT_EQ(flute.curGraphFrame, Value("Huecos"));
    EXPECT_EQ(Inventario::Items, std::vector{FindItem("FLAUTA")});
    EXPECT_EQ(girl.ID, "TAMSEL_CUARTO_HUECO_CONEJO");
    EXPECT_EQ(girl.mc->X(), 376);
    EXPECT_EQ(rabbit.mc->Get("Recuerdo"), Value("lunes"));
    EXPECT_TRUE(rabbit.mc->Visible());
    EXPECT_FALSE(curScene->IsCellBlocked({girl.mc->X(), girl.mc->Y()}));

    Program::Until([] { return !FindItem("CONEJO_GANADORA")->mc->Visible(); }); // its countdown runs out
}
