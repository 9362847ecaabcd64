#include "Program.h"
#include "Tell.h"
#include "engine/Pause.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "runtime/Md5.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include "tasks/Scheduler.h"

// The ways in which a game is saved while it is played.
namespace {
struct Saving : testing::Test, Program
{
    Saving()
    {
        Engine::SliceBudget = 1e9; // a save takes as many frames on any machine
        Start();
        Play("CUARTO_HUECO_CONEJO");
        Until([] { return !Engine::curFlowFriend; });
    }
    bool IsSaved() const { return Storage::Exists(File("Player1/slot1.txt")); }

    static void OpenMenu()
    {
        Tap("mcSetupGame");
        Until([] { return Stage::FrameRate() == 1; });
    }
    static void PressInMenu(const std::string &button)
    {
        Stage::Press(Geometry::Bounds(At("mcExit." + button), Stage::Top()).Centre());
        Stage::Release(Stage::Pointer());
    }
};
}

TEST_F(Saving, ByTheMenuPlayGoesOn)
{
    OpenMenu();
    PressInMenu("mcSave");
    EXPECT_TRUE(At("mcExit.mcSaving").Visible());
    EXPECT_FALSE(At("mcExit.mcSave").Visible()); // nor is anything else to be had before it is done
    EXPECT_FALSE(At("mcExit.mcContinue").Visible());
    Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    EXPECT_TRUE(IsSaved());
    EXPECT_FALSE(At("mcExit").Visible());
}

TEST_F(Saving, OnLeaving)
{
    OpenMenu();
    PressInMenu("mcExit");
    EXPECT_FALSE(System::Quitting());
    Until(System::Quitting);
    EXPECT_EQ(System::ExitCode(), 0);
    EXPECT_TRUE(IsSaved());
}

TEST_F(Saving, OnLeavingIsOffWhenPlayGoesOn)
{
    OpenMenu();
    Stage::Key(EventType::KeyDown, 27);
    PressInMenu("mcExit"); // too late
    Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    Engine::RequestPauseToggle(Engine::PauseFor::Save);
    Wait(50);
    EXPECT_FALSE(System::Quitting());
}

TEST_F(Saving, ThatFailsKeepsThePlayerHereUntilHeInsists)
{
    Engine::GameFolder = "/dev/null/";
    OpenMenu();
    PressInMenu("mcExit");
    Wait(10);
    EXPECT_FALSE(System::Quitting());
    EXPECT_TRUE(At("mcExit.mcContinue").Visible());
    EXPECT_TRUE(At("mcExit.mcNotSaved").Visible());
    PressInMenu("mcExit");
    Until(System::Quitting);
}

// No frame may follow.
TEST_F(Saving, AtOnceWhenTheBrowserIsLeft)
{
    Main::IsAppBuild = false;
    Stage::Send(EventType::Deactivate);
    EXPECT_TRUE(IsSaved());
    EXPECT_TRUE(At("mcExit.mcContinue").Visible());
    EXPECT_FALSE(At("mcExit.mcExit").Visible());
}

TEST_F(Saving, AtOnceWhenTheWindowIsClosed)
{
    const std::string folder = Engine::GameFolder;
    Engine::GameFolder = "/dev/null/";
    EXPECT_FALSE(Stage::Send(EventType::Exiting));
    EXPECT_TRUE(At("mcExit.mcNotSaved").Visible());
    EXPECT_TRUE(Stage::Send(EventType::Exiting)); // the player insists
    Engine::GameFolder = folder;
    EXPECT_TRUE(Stage::Send(EventType::Exiting));
    EXPECT_TRUE(IsSaved());
}

// Bits, cuts, lost blocks and files that have changed places: whatever it is, the title tells.
TEST_F(Saving, LeavesNoDamageUnnoticed)
{
    Stage::Send(EventType::Exiting);
    ASSERT_TRUE(Engine::CanContinueSavedGame());
    const auto damages = {
        +[](std::string &text) { text[text.size() / 2] ^= 4; },
        +[](std::string &text) { text.resize(text.size() * 2 / 3); },
        +[](std::string &text) { text.erase(0, std::min<size_t>(4096, text.size())); },
        +[](std::string &text) {
            std::fill_n(text.begin() + long(text.size()) / 3, std::min<size_t>(512, text.size() / 2), '\0');
        },
        +[](std::string &text) { text = *Storage::Read(Engine::SlotFolder + "scenes_id.txt") + "|"; },
    };
    const auto expect = [&](bool continues, const char *name) {
        const std::string file = Engine::SlotFolder + name, whole = *Storage::Read(file);
        for (size_t i = 0; i < damages.size(); i++) {
            std::string damaged = whole;
            damages.begin()[i](damaged);
            Storage::Write(file, damaged);
            EXPECT_EQ(Engine::CanContinueSavedGame(), continues) << name << ", " << i;
        }
        Storage::Write(file, whole);
    };
    expect(false, "slot1.txt");
    for (const char *name : {"scenes_id.txt", "tasks_id.txt", "class_properties_order.txt"})
        expect(true, name); // the game has them itself

    // One release had them beside the game only.
    const std::string slot = Engine::SlotFolder + "slot1.txt", whole = *Storage::Read(slot), mark = "_$#|_";
    const std::string game = whole.substr(whole.find(mark, 1), whole.find(mark + "scenes_id.txt") - whole.find(mark, 1)) + mark;
    const std::string rooms = *Storage::Read(Engine::SlotFolder + "scenes_id.txt");
    Storage::Write(slot, mark + "checksum.txt_$|#_Player1/scenes_id.txt|" + Md5(rooms + game) + game);
    EXPECT_TRUE(Engine::CanContinueSavedGame());
    expect(false, "scenes_id.txt");

    // A stranger's game leads nowhere else: some files have no end.
    Storage::Write(File("../other.txt"), rooms);
    Storage::Write(slot, mark + "checksum.txt_$|#_../other.txt|" + Md5(rooms + game) + game);
    EXPECT_FALSE(Engine::CanContinueSavedGame());
    Storage::Write(slot, whole);

    // The game can do without these.
    for (const char *name : {"game_version.txt", "Player1/hints_cache.txt"})
        for (const char *damaged : {"", "NEW_VER"}) {
            Storage::Write(File(name), damaged);
            Engine::ReadGameVersion();
            EXPECT_TRUE(Engine::CanContinueSavedGame()) << name << ", " << damaged;
        }

    // An empty file is no game only when the game has emptied it.
    Storage::Write(Engine::SlotFolder + "slot1.txt", "");
    Engine::DetectSavedGame();
    EXPECT_TRUE(Engine::SavedGameFound);
    EXPECT_FALSE(Engine::CanContinueSavedGame());
    Engine::DeleteSavedGame();
    EXPECT_FALSE(Storage::Exists(File("Player1/slot1.txt.unreadable"))); // of nothing nothing is kept
    Engine::DetectSavedGame();
    EXPECT_FALSE(Engine::SavedGameFound);
}

TEST_F(Saving, BeforeAPageOpensLeavesTheMenuOpen)
{
    static bool opened = false;
    OpenMenu();
    Engine::SaveInPause(Engine::AfterSave::Menu, [] { opened = true; });
    EXPECT_FALSE(opened);
    Until([] { return opened; });
    EXPECT_TRUE(IsSaved());
    EXPECT_TRUE(At("mcExit.mcContinue").Visible());
    EXPECT_EQ(Stage::FrameRate(), 1);
}

// Every twelve minutes. A story puts it off for one more, a countdown and what runs beside the story as long as they last.
TEST_F(Saving, ByItself)
{
    Item &stories = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO");
    Friend *wait = &Tell(stories, "ESPERA", {WaitForFlag("NUNCA", 0)});
    Friend *count = &Tell(stories, "CUENTA", {StartCountdown("CONEJO")});
    const struct
    {
        const char *what;
        Friend *story;
        bool beside;
        int notAfter, after; // seconds; 0: never
    } cases[] = {{"nothing", nullptr, false, 718, 721},
                 {"a story", wait, false, 778, 781},
                 {"something beside the story", wait, true, 2000, 0},
                 {"a countdown", count, false, 2000, 0}};
    for (const auto &each : cases) {
        Engine::LastSaveTime = Clock::Elapsed();
        Engine::StartFlow(each.story, {}, nullptr, each.beside);
        Wait(5);
        Engine::LastSaveTime = Clock::Elapsed() - each.notAfter * 1000;
        Wait(2);
        EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PLAYING) << each.what;
        if (each.after) {
            Engine::LastSaveTime = Clock::Elapsed() - each.after * 1000;
            Wait(2);
            EXPECT_TRUE(Engine::IsPausedFor(Engine::PauseFor::Save)) << each.what;
            Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
            EXPECT_TRUE(IsSaved());
        }
        Engine::StopFlows();
    }
}

// Whatever ends the program without a warning costs no more than two minutes, and half a minute more while a story is told.
// Nobody notices it, and what is announced comes as ever.
TEST_F(Saving, InPassing)
{
    using namespace Engine;
    Item &stories = *FindItem("DELAY_CUARTO_HUECO_CONEJO");
    Friend *wait = &Tell(stories, "ESPERA", {WaitForFlag("NUNCA", 0)}),
           *count = &Tell(stories, "CUENTA", {StartCountdown("CONEJO")});
    const struct
    {
        const char *what;
        Friend *story;
        int notAfter, after; // seconds
    } cases[] = {{"nothing", nullptr, 118, 121}, {"a story", wait, 148, 151}, {"a countdown", count, 148, 151}};
    const double announced = LastSaveTime;
    for (const auto &each : cases) {
        LastKeptTime = Clock::Elapsed();
        StartFlow(each.story);
        Wait(5);
        LastKeptTime = Clock::Elapsed() - each.notAfter * 1000;
        const long before = NewVersionSaved;
        Wait(2);
        EXPECT_EQ(NewVersionSaved, before) << each.what;
        LastKeptTime = Clock::Elapsed() - each.after * 1000;
        const auto *music = SceneMusicChannel;
        Wait(2);
        EXPECT_EQ(NewVersionSaved, NewVersion - 1) << each.what; // it is written before the next frame
        EXPECT_EQ(GameState, GAME_STATE_PLAYING) << each.what;
        EXPECT_EQ(SceneMusicChannel, music) << each.what;
        StopFlows();
        Wait(2);
    }
    EXPECT_TRUE(IsSaved());
    EXPECT_EQ(LastSaveTime, announced);

    const auto isKept = [] {
        LastKeptTime = Clock::Elapsed() - 1000 * 1000;
        const long before = NewVersionSaved;
        Wait(2);
        return NewVersionSaved != before;
    };
    swAutoSave = false; // the player wants none
    EXPECT_FALSE(isKept());
    swAutoSave = true;
    GameFolder = "/dev/null/";
    EXPECT_FALSE(isKept());
    EXPECT_FALSE(Stage::Send(EventType::Exiting)); // the player hears of it in time
}
