#include "save/Files.h"
#include "TestFolder.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "runtime/Storage.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;

namespace {
struct Files : testing::Test
{
    TestFolder folder;
    Files()
    {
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
    EXPECT_EQ(Storage::Read(folder / "brambleton/Player1/hints_cache_nocomp.txt"), "YES");

    StoragePermitted = false;
    EXPECT_TRUE(WriteTextFile(SlotFolder, "slot1.txt", "text"));
    EXPECT_FALSE(Storage::Exists(SlotFolder + "slot1.txt"));
    EXPECT_EQ(ReadTextFile(SlotFolder, "hints_cache.txt"), "");
}

// Earlier releases packed their files; a crash can have cost a plain one its marker. None is ever deleted.
TEST_F(Files, WithoutMarkerAreReadToo)
{
    const std::string packed = "\x78\x9c\x0b\x2a\x2d\xce\xb7\x36\xb4\xce\x39\xbc\x36\x2f\x35\x11\x00\x23\xb2\x05\x61";
    const std::string packedWithZero("\x78\x9c\x0b\x2a\x2d\xce\xb7\x36\xb4\xce\x39\xbc\x36\x2f\x35\x11\x00\x23\xb2\x05\x61", 21);
    const std::pair<std::string, const char *> cases[] = {{packedWithZero, "Ruso;1;línea"},
                                                          {"Ruso;1;línea", "Ruso;1;línea"},
                                                          {packed.substr(0, 12), ""}, // neither packed nor text
                                                          {"", ""}};
    for (const auto &[content, text] : cases) {
        ASSERT_TRUE(Storage::Write(GameFolder + "settings.txt", content));
        EXPECT_EQ(ReadTextFile(GameFolder, "settings.txt"), text);
        EXPECT_EQ(Storage::Read(GameFolder + "settings.txt"), content);
    }
}

TEST_F(Files, ThatCannotBeReadAreNeverReplaced)
{
    const std::string file = SlotFolder + "slot1.txt", broken = "\x78\x9c, cut off";
    ASSERT_TRUE(Storage::Write(file, broken));
    DetectSavedGame();
    EXPECT_FALSE(SavedGameFound);
    testing::internal::CaptureStderr();
    for (const char *text : {"a new game", "and on"})
        EXPECT_TRUE(WriteTextFile(SlotFolder, "slot1.txt", text));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), file + " can't be read. It is kept as " + file + ".unreadable\n");
    EXPECT_EQ(Storage::Read(file), "and on");
    EXPECT_EQ(Storage::Read(file + ".unreadable"), broken);
}

TEST_F(Files, TellWhichReleaseSaved)
{
    struct
    {
        const char *file, *savedBy, *begunIn;
        bool incompatible;
    } const cases[] = {{"", "", "", false},
                       {"1.0.2", "1.0.2", "1.0.2", true},
                       {"NEW_VERSION|1.0.7", "1.0.7", "1.0.7", false},
                       {"NEW_VERSION|1.0.8|1.0.3", "1.0.8", "1.0.3", false},
                       {"a|b|c|d", "", "", false}};
    for (const auto &each : cases) {
        WriteTextFile(GameFolder, "game_version.txt", each.file);
        LastSavedRelease = StartRelease = "";
        IncompatibleSave = false;
        ReadGameVersion();
        EXPECT_EQ(LastSavedRelease, each.savedBy) << each.file;
        EXPECT_EQ(StartRelease, each.begunIn) << each.file;
        EXPECT_EQ(IncompatibleSave, each.incompatible) << each.file;
    }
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
    EXPECT_EQ(Actions, std::vector<Word>{"C"});
}

TEST_F(Files, ASavedGameIsOneFileOfTexts)
{
    ClearSlotBundle();
    SaveObjectFile("Engine.txt", "S|1");
    SaveObjectFile("playing.txt", "");
    SaveObjectFile("Items.txt", "ñ\r\n");
    NewVersion = 7;
    EXPECT_TRUE(FinishSave());
    EXPECT_EQ(NewVersionSaved, 7);
    EXPECT_EQ(Storage::Read(SlotFolder + "slot1.txt"),
              "_$#|_Engine.txt_$|#_S|1_$#|_playing.txt_$|#__$#|_Items.txt_$|#_ñ\r\n_$#|_");

    ReadSlotBundle();
    EXPECT_EQ(LoadObjectFile("Items.txt"), "ñ\r\n");
    EXPECT_EQ(LoadObjectFile("playing.txt"), "");
    EXPECT_EQ(LoadObjectFile("engine.txt"), "");

    NewVersion = 8;
    GameFolder = "/dev/null/";
    EXPECT_FALSE(FinishSave());
    EXPECT_EQ(NewVersionSaved, 7); // the next request saves again
}

// Killed on its first save after an update, the game must not read the old texts with the new names.
TEST_F(Files, ThatBelongTogetherChangeTogether)
{
    const std::vector<SavedFile> old{{InSlot("items_id.txt"), "A|B"}, {InSlot("slot1.txt"), "old"}};
    const std::string places = "Player1/items_id.txt\n5\nC|A|BPlayer1/slot1.txt\n3\nnew";
    const std::pair<std::string, const char *> leftByACrash[] = {
        {"", "A|B old"}, {places, "C|A|B new"}, {places.substr(0, 40), "A|B old"}, {"../x\n1\nx", "A|B old"}};
    for (const auto &[unfinished, found] : leftByACrash) {
        ASSERT_TRUE(WriteTogether(old));
        EXPECT_FALSE(Storage::Exists(GameFolder + "unfinished.txt"));
        WriteTextFile(GameFolder, "unfinished.txt", unfinished);
        FinishWriting();
        EXPECT_EQ(ReadTextFile(SlotFolder, "items_id.txt") + " " + ReadTextFile(SlotFolder, "slot1.txt"), found);
    }
    WriteTextFile(GameFolder, "unfinished.txt", places);
    DeleteSavedGame();
    FinishWriting();
    EXPECT_EQ(ReadTextFile(SlotFolder, "slot1.txt"), ""); // it does not come back
}
