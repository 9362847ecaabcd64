/*
 * Opens the game with broken files and expects the error text to name the culprit, then follows a
 * good start to the title and into a room. The broken folders are put together from links to the
 * real ones, with a copy where a file is changed. The played tests check the rooms, hints and
 * characters that stand ready once play begins.
 */
#include "PlayedGame.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Registries.h"
#include "model/Texts.h"
#include "runtime/Text.h"

// Mistakes that must show before there is a window: a player would see nothing, or half the game.
TEST(Start, NamesAMissingRoot)
{
    TestFolder folder;
    // With the texts in place and art empty, root.svg is the first thing found missing.
    std::filesystem::create_symlink(Main::SourceFolder + "/texts", folder / "texts");
    Storage::CreateFolder(folder / "art");
    EXPECT_EQ(Main::Open(folder.path, Sound::Device::Silent), folder / "art/screens/root.svg: there is no drawing \"root\"");
}

TEST(Start, NamesAClipThatTheCodeMisses)
{
    TestFolder folder;
    std::filesystem::create_symlink(Main::SourceFolder + "/texts", folder / "texts");
    // Art is copied, not linked, because the edit below writes to root.svg and would change the
    // real drawing through a link.
    std::filesystem::copy(Main::SourceFolder + "/art", folder / "art", std::filesystem::copy_options::recursive);
    const std::string root = folder / "art/screens/root.svg";
    Storage::Write(root, Text::ReplaceAll(*Storage::Read(root), "data-name=\"mcScreen\"", "data-name=\"mcPantalla\""));
    EXPECT_EQ(Main::Open(folder.path, Sound::Device::Silent), root + ": there is no mcScreen on frame BeginGame");
}

TEST(Start, NamesABrokenSound)
{
    TestFolder folder;
    for (const char *good : {"/texts", "/art"})
        std::filesystem::create_symlink(Main::SourceFolder + good, folder.path + good);
    Storage::CreateFolder(folder / "sounds");
    Storage::Write(folder / "sounds/bell.wav", "no sound");
    const std::string mistake = Main::Open(folder.path, Sound::Device::Silent);
    EXPECT_TRUE(Text::Contains(mistake, "sounds/bell.wav")) << mistake;
}

TEST_F(PlayedGame, LeadsFromTheStartToTheTitle)
{
    EXPECT_EQ(Stage::Root().Frame(), 1);
    EXPECT_EQ(Stage::FrameRate(), 25);
    Wait(1);
    for (EventType early : {EventType::Deactivate, EventType::Activate}) // there is no menu yet to be opened
        Stage::Send(early);
    Stage::Key(EventType::KeyDown, 27);
    ReachTitle();
    Wait(10);
    EXPECT_EQ(Stage::Root().Frame(), 5);
    EXPECT_FALSE(Stage::Root().Child("mcExit")->Visible());
    EXPECT_EQ(Main::Language, "Frances");
    EXPECT_TRUE(Engine::Scenes.empty());
}

TEST_F(PlayedGame, BeginsInTheStartRoom)
{
    Play("CUARTO_SALA_PADRES");
    EXPECT_EQ(Engine::Scenes.size(), 49u);
    EXPECT_EQ(Engine::FindScene("CUARTO_LEYENDA")->Index, 1);
    EXPECT_EQ(Engine::FindScene("CUARTO_ARANA")->Index, 49);
    EXPECT_EQ(Engine::Hints.size(), 109u);
    EXPECT_EQ(Engine::curScene->Name, "CUARTO_SALA_PADRES");
    EXPECT_EQ(Engine::curLanguageIndex, 4);
    EXPECT_FALSE(Stage::Root().Child("mcStageLoader")->Visible());
    // Each room is built, but the current one alone may be seen.
    for (const Scene *room : Engine::Scenes)
        EXPECT_EQ(room->Movie->Visible(), room == Engine::curScene) << room->Name.Text();

    // Everyone stands where the story begins, as the story begins.
    const MovieCharacter *girl = Engine::FindMovieCharacter("mcTamsel"), *guard = Engine::FindMovieCharacter("mcArmadura");
    // The room's Personaje and the girl's CurMovie have to be the same clip, not two that look
    // alike.
    EXPECT_EQ(Engine::curScene->Personaje, girl->CurMovie);
    EXPECT_TRUE(girl->CurMovie->Visible());
    EXPECT_EQ(guard->CurrentScene->Name, "CUARTO_ARMADURA");
    EXPECT_EQ(guard->CurMovie->Frame(), guard->CurMovie->GetDrawing()->LabelFrame("Volteado"));
    for (const Item *companion : Engine::Items) // his start room does not exist: the story shows him later
        if (companion->mc && companion->mc->Name() == "mcZorvo") {
            EXPECT_FALSE(companion->mc->Visible()) << companion->ID.Text();
        }

    long before = Engine::NewVersion;
    // One frame of the window must count as one tick of the game, no more and no less.
    Wait(100);
    EXPECT_EQ(Engine::NewVersion, before + 100);
}

TEST_F(PlayedGame, StopsWhenNobodyHasAStartRoom)
{
    // No room has this name, so nobody can start there; the name has to reach stderr.
    Main::StartRoom = "CUARTO_QUE_NO_HAY";
    ReachTitle();
    Stage::Root().GoToAndStop("BeginGame");
    testing::internal::CaptureStderr();
    // Until would fail the test at a game over, which is what is awaited here, so the frames are
    // counted by hand and end at 1000.
    for (int frame = 0; frame < 1000 && !Engine::GameOver; frame++)
        Wait(1);
    EXPECT_TRUE(Engine::GameOver);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("CUARTO_QUE_NO_HAY"), std::string::npos);
}
