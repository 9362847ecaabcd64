/*
 * Feeds settings texts to LoadSettings and compares what SaveSettings writes back, so that short,
 * damaged or foreign input is seen to end as a full line of settings. It also checks how device
 * codes and language names are matched, with English as the fallback.
 */
#include "save/Settings.h"
#include "TestFolder.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Music.h"
#include "model/Texts.h"
#include "runtime/Sound.h"
#include "runtime/Storage.h"
#include "save/Files.h"
#include "text/Languages.h"
#include <gtest/gtest.h>

using namespace Engine;

// What a file says, as the game would write it again.
TEST(Settings, AreReadFromAnyFile)
{
    const TestFolder folder;
    Storage::UseFolder(folder.path);
    InitStorageFolders();
    InitStorageAccess();
    // A flag is off only for the exact word false, so no, FALSE and 0 count as true. The last
    // number is cut to a whole one and held in range: 0.9 gives 0, -1e300 gives -1.
    struct
    {
        const char *file, *settings;
        int language;
    } const cases[] = {{"Ruso;1;false;false;false;2", "Ruso;1;false;false;false;2", 7},
                       {"Spanish;0.5", "Spanish;1;true;true;true;1", 1}, // the volume is not taken over
                       {"frances;1;no;FALSE;0;0.9", "Frances;1;true;true;true;0", 4},
                       {"Chino;1;true;true;true;x", "English;1;true;true;true;1", 2},
                       {";;;;;", "English;1;true;true;true;1", 2},
                       {"English;1;true;true;true;-1e300;more", "English;1;true;true;true;-1", 2},
                       {"", "Italiano;1;true;true;true;1", 6}}; // a first start: the device's
    Main::DeviceLanguage = LanguageOfDevice("it");
    for (const auto &each : cases) {
        WriteTextFile(GameFolder, "settings.txt", each.file);
        LoadSettings();
        SaveSettings();
        EXPECT_EQ(ReadTextFile(GameFolder, "settings.txt"), each.settings) << each.file;
        EXPECT_EQ(curLanguageIndex, each.language) << each.file;
    }

    // The sound is at 0 while paused, yet MasterVolume is what gets written. Italiano is left from
    // the last case above.
    GameState = GAME_STATE_PAUSED; // which has silenced everything
    MasterVolume = 0.5;
    Sound::SetVolume(0);
    SaveSettings();
    EXPECT_EQ(ReadTextFile(GameFolder, "settings.txt"), "Italiano;0.5;true;true;true;1");
}

TEST(Settings, LanguageOfTheDevice)
{
    const std::pair<const char *, const char *> cases[] = {
        {"es", "Spanish"}, {"pt", "Portugues"}, {"de", "Aleman"}, {"ja", "English"}, {"", "English"}};
    for (const auto &[code, name] : cases)
        EXPECT_EQ(LanguageOfDevice(code), name);
    EXPECT_EQ(LanguageCode("Chino"), "zh");
    EXPECT_EQ(LanguageCode("Klingon"), "en");
}
