/*
 * Exercises the files of a saved game in a real folder: single texts, the slot bundle with its
 * checksum, the release file, the hints, and the replacement of several files as one step. Tests
 * often write through Storage and read through the save functions, or the other way round, to see
 * both the bytes and their meaning. SaveAfterUpdate leaves such a replacement unfinished at
 * different points and demands that after FinishWriting the texts are either all old or all new.
 * StoragePermitted, NewVersion and the folders are global, so what a test sets outlives it.
 */
#include "save/Files.h"
#include "TestFolder.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/InputRules.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Md5.h"
#include "runtime/Storage.h"
#include "runtime/TestStage.h"
#include "save/Entries.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include "tasks/Scheduler.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/resource.h>

using namespace Engine;

namespace {
struct Files : testing::Test
{
    TestFolder folder;
    Files()
    {
        // The folder must be known before InitStorageFolders sets up what lies in it.
        // StoragePermitted is set for every test, because the first one below turns it off.
        Storage::UseFolder(folder.path);
        InitStorageFolders();
        StoragePermitted = true;
    }
};
}

TEST_F(Files, ComeBackAsTheyWereWritten)
{
    EXPECT_TRUE(WriteTextFile(SlotFolder, "hints_cache.txt", "ñandú;ёжик"));
    EXPECT_EQ(ReadTextFile(SlotFolder, "hints_cache.txt"), "ñandú;ёжик");
    // This marker beside the file says that its text is stored plain and not packed.
    EXPECT_EQ(Storage::Read(folder / "brambleton/Player1/hints_cache_nocomp.txt"), "YES");

    StoragePermitted = false;
    // Without permission a write still reports success but leaves nothing on the disk, and a file
    // that does exist reads as empty.
    EXPECT_TRUE(WriteTextFile(SlotFolder, "slot1.txt", "text"));
    EXPECT_FALSE(Storage::Exists(SlotFolder + "slot1.txt"));
    EXPECT_EQ(ReadTextFile(SlotFolder, "hints_cache.txt"), "");
}

// Earlier releases packed their files; a crash can have cost a plain one its marker. None is ever deleted.
TEST_F(Files, WithoutMarkerAreReadToo)
{
    // The length is given because there is a zero among the bytes, at which the string would
    // otherwise end.
    const std::string packed("\x78\x9c\x0b\x2a\x2d\xce\xb7\x36\xb4\xce\x39\xbc\x36\x2f\x35\x11\x00\x23\xb2\x05\x61", 21);
    const std::pair<std::string, const char *> cases[] = {{packed, "Ruso;1;línea"},
                                                          {"Ruso;1;línea", "Ruso;1;línea"},
                                                          {packed.substr(0, 12), ""}, // neither packed nor text
                                                          {"", ""}};
    for (const auto &[content, text] : cases) {
        // Goes past WriteTextFile, which would put a marker beside the file.
        ASSERT_TRUE(Storage::Write(GameFolder + "settings.txt", content));
        EXPECT_EQ(ReadTextFile(GameFolder, "settings.txt"), text);
        EXPECT_EQ(Storage::Read(GameFolder + "settings.txt"), content);
    }
}

TEST_F(Files, ThatCannotBeReadAreNeverReplaced)
{
    const std::string file = SlotFolder + "slot1.txt", broken = "\x78\x9c, cut off";
    ASSERT_TRUE(Storage::Write(file, broken));
    // A file that cannot be unpacked still counts as a saved game.
    DetectSavedGame();
    EXPECT_TRUE(SavedGameFound);
    testing::internal::CaptureStderr();
    // The first write finds the broken file, moves it aside and says so. The second finds a
    // readable text and replaces it silently, so the message appears just once.
    for (const char *text : {"a new game", "and on"})
        EXPECT_TRUE(WriteTextFile(SlotFolder, "slot1.txt", text));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), file + " can't be used. It is kept as " + file + ".unreadable\n");
    EXPECT_EQ(Storage::Read(file), "and on");
    EXPECT_EQ(Storage::Read(file + ".unreadable"), broken);

    testing::internal::CaptureStderr();
    // The file set aside last gets the name ending in .unreadable, and the one that had it moves
    // on to .unreadable2.
    EXPECT_TRUE(SetAside(file)); // both are kept
    testing::internal::GetCapturedStderr();
    EXPECT_EQ(Storage::Read(file + ".unreadable"), "and on");
    EXPECT_EQ(Storage::Read(file + ".unreadable2"), broken);

    testing::internal::CaptureStderr();
    EXPECT_TRUE(SetAside(SlotFolder + "lost.txt"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), ""); // of a file that is gone nothing is kept
}

TEST_F(Files, TellWhichReleaseSaved)
{
    // A bare release, as in "1.0.2", is taken both as the one that saved and as the one the game
    // began in, and is incompatible. Behind NEW_VERSION stands the saving release, then the one of
    // the beginning; if that is absent, the first counts for both. Other forms leave both empty.
    struct
    {
        const char *file, *savedBy, *begunIn;
        bool incompatible;
    } const cases[] = {{"", "", "", false},
                       {"1.0.2", "1.0.2", "1.0.2", true},
                       {"NEW_VERSION|1.0.7", "1.0.7", "1.0.7", false},
                       {"NEW_VERSION|1.0.8|1.0.3", "1.0.8", "1.0.3", false},
                       {"NEW_VER", "", "", false},
                       {"a|b|c|d", "", "", false}};
    for (const auto &each : cases) {
        WriteTextFile(GameFolder, "game_version.txt", each.file);
        // Some cases set nothing, and what the case before had left would then be taken for their
        // result.
        LastSavedRelease = StartRelease = "";
        IncompatibleSave = false;
        ReadGameVersion();
        EXPECT_EQ(LastSavedRelease, each.savedBy) << each.file;
        EXPECT_EQ(StartRelease, each.begunIn) << each.file;
        EXPECT_EQ(IncompatibleSave, each.incompatible) << each.file;
    }
    // The last case has left StartRelease empty. An unknown beginning gives 9999, more than the
    // 1003 of release 1.0.3.
    EXPECT_EQ(StartReleaseNumber(), 9999);
    StartRelease = "1.0.3";
    EXPECT_EQ(StartReleaseNumber(), 1003);
    EXPECT_EQ(WriteGameVersion().Text, "NEW_VERSION|1.0.8|1.0.3");
}

TEST_F(Files, HintsPutInByALaterReleaseCountAsDone)
{
    for (const char *hint : {"A", "B", "D"})
        AddHint(hint);
    EXPECT_TRUE(WriteTogether({WriteHintsCache()}));
    Hints.clear();
    for (const char *hint : {"A", "B", "C", "D", "E"})
        AddHint(hint);
    LoadHintsCache();
    // C stands between hints that were saved, so it counts as done. E comes after the last saved
    // one and stays open.
    EXPECT_EQ(Actions, std::vector<Word>{"C"});
}

TEST_F(Files, KeepWhatAStoryHasWrittenInARoom)
{
    TestStage stage{"", R"(<g data-name="mcCuartoSala"><text data-name="txtPuntos" data-box="0 0 50 20">0</text></g>)"};
    MakePlaceholders();
    Clip &sign = *AddScene("CUARTO_SALA", &At("mcCuartoSala"), "")->Movie->Child("txtPuntos");
    Task &writes = *DummyFriend->AddTask("ANOTA", "DYNAMIC_TEXT", "SET", "Main.Root.mcCuartoSala.txtPuntos", "");
    writes.TextValue = "12";
    writes.Start();
    EXPECT_EQ(sign.FieldText(), "12");

    StartSlice();
    SaveSceneDynVars();
    EXPECT_TRUE(FinishSave(SavedNames::Write()));
    // Puts back the text that the clip was made with, so the 12 below can only come from the
    // files.
    sign.SetText("0");
    ReadSlotBundle();
    SavedNames::Read();
    RestoreSceneDynVars();
    EXPECT_EQ(sign.FieldText(), "12");
}

// Its main story is no longer told, one beside it goes on.
TEST_F(Files, LeaveTheBarToThePlayerWhenNoMainFlowRuns)
{
    MakePlaceholders();
    FreeFlows = {DummyFriend};
    MouseBlocked = true;
    RestoreInput();
    EXPECT_FALSE(MouseBlocked);
}

TEST_F(Files, ASavedGameIsOneFileOfTexts)
{
    // SaveObjectFile gathers texts until FinishSave, so one left from before would end up in this
    // file.
    ClearSlotBundle();
    SaveObjectFile("Engine.txt", "S|1");
    SaveObjectFile("playing.txt", "");
    SaveObjectFile("Items.txt", "ñ\r\n");
    NewVersion = 7;
    EXPECT_TRUE(FinishSave());
    EXPECT_EQ(NewVersionSaved, 7);
    // An entry is a name, "_$|#_" and a text, with "_$#|_" before and behind it. The sum covers
    // everything after itself, including the separator that ends its own entry.
    const std::string texts = "_$#|_Engine.txt_$|#_S|1_$#|_playing.txt_$|#__$#|_Items.txt_$|#_ñ\r\n_$#|_";
    EXPECT_EQ(Storage::Read(SlotFolder + "slot1.txt"), "_$#|_checksum.txt_$|#_" + Md5(texts) + texts);

    ReadSlotBundle();
    EXPECT_EQ(LoadObjectFile("Items.txt"), "ñ\r\n");
    EXPECT_EQ(LoadObjectFile("playing.txt"), "");
    // Names are told apart by case, and an unknown one gives the same empty text as an entry saved
    // empty.
    EXPECT_EQ(LoadObjectFile("engine.txt"), "");

    NewVersion = 8;
    // A device is not a folder, so no file can be made under this path, whatever rights the user
    // has.
    GameFolder = "/dev/null/";
    EXPECT_FALSE(FinishSave());
    EXPECT_EQ(NewVersionSaved, 7); // the next request saves again
}

// On its first save after an update, the game must not leave the old texts with the new names.
struct SaveAfterUpdate : Files
{
    const std::vector<SavedFile> old{{InSlot("items_id.txt"), "A|B"}, {InSlot("slot1.txt"), "the old game"}},
        fresh{{InSlot("items_id.txt"), "C|A|B"}, {InSlot("slot1.txt"), "the new game, a little longer"}};

    static std::string WhatIsThere()
    {
        return ReadTextFile(SlotFolder, "items_id.txt") + " " + ReadTextFile(SlotFolder, "slot1.txt");
    }
};

TEST_F(SaveAfterUpdate, OnADiskThatFillsUp)
{
    // By default this signal ends the process when a file outgrows its limit. Ignored, it lets the
    // write fail with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    bool written = false;
    // The limit grows by one byte a round, so writing breaks off at one length after another until
    // both new files fit.
    for (rlim_t room = 0; !written; room++) { // for each file
        ASSERT_LT(room, 100u);
        ASSERT_TRUE(WriteTogether(old));
        rlimit limit{};
        getrlimit(RLIMIT_FSIZE, &limit);
        const rlimit full{room, limit.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        written = WriteTogether(fresh);
        // Only the soft limit was lowered, so it can be raised again. That must happen before
        // FinishWriting, which may have to write too.
        setrlimit(RLIMIT_FSIZE, &limit);
        FinishWriting();
        EXPECT_EQ(WhatIsThere(), written ? "C|A|B the new game, a little longer" : "A|B the old game") << room;
    }
}

TEST_F(SaveAfterUpdate, ThatIsKilled)
{
    const std::string list = GameFolder + "complete.txt", places = "Player1/items_id.txt\nPlayer1/slot1.txt\n../x\n";
    // Leaves the folder as a process killed after so many renames would. With renamed at 1,
    // items_id.txt is new already and the other text waits in slot1.txt.new. The list complete.txt
    // says that all new texts were written in full; without it the .new files must not be used.
    const auto leave = [&](size_t renamed, bool complete) {
        ASSERT_TRUE(WriteTogether(old));
        for (size_t i = 0; i < fresh.size(); i++)
            Storage::Write(GameFolder + fresh[i].Place + (i < renamed ? "" : ".new"), fresh[i].Text);
        if (complete)
            Storage::Write(list, places);
        FinishWriting();
        EXPECT_FALSE(Storage::Exists(list));
    };
    leave(0, false);
    EXPECT_EQ(WhatIsThere(), "A|B the old game");
    for (size_t renamed = 0; renamed <= fresh.size(); renamed++) {
        leave(renamed, true);
        EXPECT_EQ(WhatIsThere(), "C|A|B the new game, a little longer") << renamed;
    }
}

TEST_F(SaveAfterUpdate, WhoseNamesCannotChangeYet)
{
    for (const SavedFile &file : fresh)
        Storage::Write(GameFolder + file.Place + ".new", file.Text);
    Storage::Write(GameFolder + "complete.txt", "Player1/items_id.txt\nPlayer1/slot1.txt\n");
    const std::string inTheWay = SlotFolder + "slot1.txt";
    // A file cannot be renamed onto a directory. The failed attempt has to keep the list and the
    // waiting text, or the second could not finish the job.
    std::filesystem::create_directory(inTheWay);
    EXPECT_FALSE(FinishWriting());
    std::filesystem::remove(inTheWay);
    EXPECT_TRUE(FinishWriting());
    EXPECT_EQ(WhatIsThere(), "C|A|B the new game, a little longer");
}
