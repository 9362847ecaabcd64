/*
 * Tests what a room does with its characters, floor and music. SetStandFrame chooses a pose and
 * its mirroring, PlaceCharacter builds a starting position, and ChangeCharacter decides whom the
 * player leads. The music test follows the channel and the remembered sound name, which are shared
 * through Engine, so the order of its steps matters.
 */
#include "TestFolder.h"
#include "Wav.h"
#include "Workshop.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/Main.h"
#include "model/Music.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Storage.h"

using SceneTest = Workshop;

// Gives the name of a label that sits exactly on the current frame, the first if several do.
// Frames between labels give an empty text.
static std::string LabelShown(const Clip &clip)
{
    for (const Drawing::Label &label : clip.Labels())
        if (label.frame == clip.Frame())
            return label.name;
    return {};
}

TEST_F(SceneTest, CharactersStandAsTheirDrawingsAllow)
{
    // The side seen depends on the drawing and the mirror together. A girl drawn to the LEFT and
    // asked for RIGHT must be mirrored; drawn to the RIGHT, she must not be. LATERAL keeps the
    // mirror as it is and reports the side that results: drawn LEFT and mirrored, she looks RIGHT.
    struct
    {
        Item *who; // the girl has one side, the cat two
        const char *drawn, *alias;
        // Goes into NoFrontBackWalk. Without it, turning to the front or back takes the mirror
        // off, as in the "Back" row; with it, the "FRONT" row stays mirrored.
        bool mirrored, keepsMirror;
        const char *facing, *shown;
        bool mirroredAfter;
        const char *looks;
    } cases[] = {
        {girl, "LEFT", "", true, false, "lateral", "Stand_Lateral", true, "RIGHT"},
        {girl, "LEFT", "", false, false, "RIGHT", "Stand_Lateral", true, "RIGHT"},
        {girl, "RIGHT", "", true, false, "RIGHT", "Stand_Lateral", false, "RIGHT"},
        {girl, "RIGHT", "", true, false, "LATERAL", "Stand_Lateral", true, "LEFT"},
        {girl, "LEFT", "", true, false, "Back", "Stand_Back", false, "BACK"},
        {girl, "LEFT", "", true, true, "FRONT", "Stand_Front", true, "FRONT"},
        {girl, "LEFT", "", true, false, "", "Stand_Lateral", true, "as before"},
        {cat, "LEFT", "", false, false, "RIGHT", "Stand_Lateral_D", true, "RIGHT"},
        {cat, "LEFT", "", false, false, "LATERAL", "Stand_Lateral_I", false, "LEFT"},
        {cat, "LEFT", "", true, false, "LATERAL", "Stand_Lateral_D", true, "RIGHT"},
        {cat, "RIGHT", "", false, false, "LEFT", "Stand_Lateral_I", true, "LEFT"},
        {cat, "LEFT", "Botas", false, false, "RIGHT", "Stand_Lateral_D@Botas", true, "RIGHT"},
        {cat, "LEFT", "", true, false, "Piedra", "Piedra", true, "as before"},
        {cat, "LEFT", "", false, false, "piedra", "Stand_Front", false, "as before"}, // no such label: the first frame
    };
    // With two side drawings the label ends in _D or _I for the side shown, and a walk alias is
    // added after it, as in Stand_Lateral_D@Botas.
    cat->MovieCharacter->SingleLateral = false;
    for (const auto &[who, drawn, alias, mirrored, keepsMirror, facing, shown, mirroredAfter, looks] : cases) {
        SCOPED_TRACE(std::string(drawn) + " " + facing + " " + alias);
        MovieCharacter &character = *who->MovieCharacter;
        character.DrawnOrientation = drawn;
        character.WalkAlias = alias;
        character.NoFrontBackWalk = keepsMirror;
        character.LastWalkMode.reset();
        // Half size shows that a turn changes the sign of the scale and leaves its amount alone.
        who->mc->SetScaleX(mirrored ? -.5 : .5);
        // A marker: where the table expects "as before", the call must not have written an
        // orientation.
        who->mc->Set("LastOrientation", "as before");
        taller->SetStandFrame(facing, who);
        EXPECT_EQ(LabelShown(*who->mc), shown);
        EXPECT_EQ(who->mc->ScaleX(), mirroredAfter ? -.5 : .5);
        EXPECT_EQ(who->mc->Get("LastOrientation"), Value(looks));
        // LastWalkMode was cleared above and is set again just when the facing is empty.
        EXPECT_EQ(character.LastWalkMode.has_value(), !*facing);
        EXPECT_FALSE(who->mc->Playing());
    }
}

TEST_F(SceneTest, AFrozenCharacterKeepsItsPoseAndALockedFaceItsLook)
{
    Clip &head = *girl->mc->Child("mcCabeza");
    girl->mc->Set("Expresion", "Triste");
    taller->SetStandFrame("BACK", girl);
    EXPECT_EQ(LabelShown(head), "Triste");
    // Freezing holds the body in Stand_Back until the third argument forces the change. The locked
    // expression then wins over the "Triste" set on the clip.
    girl->Frozen = true;
    girl->LockedExpresion = "Normal";
    taller->SetStandFrame("FRONT", girl);
    EXPECT_EQ(LabelShown(*girl->mc), "Stand_Back");
    taller->SetStandFrame("FRONT", girl, true);
    EXPECT_EQ(LabelShown(*girl->mc), "Stand_Front");
    EXPECT_EQ(LabelShown(head), "Normal");
    EXPECT_FALSE(Engine::GameOver);
    // Without an item the call falls back on the character led in this room. There is none, which
    // ends the game.
    taller->SetStandFrame("FRONT"); // nobody leads here
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(SceneTest, ACharacterStartsWhereAndAsItIsTold)
{
    girl->StartScene = girl->StartCharacter = true;
    // The empty pose gives Stand_Front, and NEGATIVE mirrors the clip. The later call without an
    // orientation turns her back to a positive scale.
    taller->PlaceCharacter("TAMSEL", "Triste", "", taller->Movie->Child("mcSilla"), "NEGATIVE");
    EXPECT_EQ(girl->mc->X(), 0);
    EXPECT_LT(girl->mc->ScaleX(), 0);
    EXPECT_EQ(LabelShown(*girl->mc), "Stand_Front");
    EXPECT_FALSE(girl->MapBase);
    EXPECT_EQ(girl->Graph()->Child("mcGraphJuego")->Alpha(), 0);
    taller->PlaceCharacter("TAMSEL", "Triste", "BACK");
    EXPECT_GT(girl->mc->ScaleX(), 0);
    taller->PlaceCharacter("GATO", "Normal", "BACK");
    EXPECT_FALSE(cat->mc->Visible()); // it starts elsewhere

    // Placing a character hides mcGraphJuego through its alpha, so a graph without that child ends
    // the game.
    girl->Graph()->RemoveChild(girl->Graph()->Child("mcGraphJuego"));
    taller->PlaceCharacter("TAMSEL", "Triste", "BACK");
    EXPECT_TRUE(Engine::GameOver);
}

TEST_F(SceneTest, ThePlayerLeadsOneCharacterInARoom)
{
    Engine::MoveCharacterToScene("mcTamsel", taller);
    taller->ChangeCharacter("TAMSEL", true);
    EXPECT_EQ(taller->Personaje, girl->mc);
    EXPECT_TRUE(girl->ActiveCharacter);
    // An unknown name leaves the present leader in charge.
    taller->ChangeCharacter("NADIE", true);
    EXPECT_EQ(taller->CurCharacterItem, girl);

    // With true the cat takes the lead but its CurrentScene stays empty; with false it is also
    // moved into the room.
    taller->ChangeCharacter("GATO", true);
    EXPECT_FALSE(girl->ActiveCharacter);
    EXPECT_TRUE(girl->mc->Visible()); // she stays beside it
    EXPECT_EQ(cat->MovieCharacter->CurrentScene, nullptr);
    taller->ChangeCharacter("GATO", false); // now it comes along
    EXPECT_EQ(cat->MovieCharacter->CurrentScene, taller);

    cat->MovieCharacter->InventoryBlocked = true;
    cat->MovieCharacter->EnabledInventoryItems = "CUBO";
    taller->ChangeCharacter("GATO", true);
    EXPECT_FALSE(Engine::Rules.InventoryBlocked);
    // The character's inventory limits reach Engine::Rules in this mode; the same change of
    // character before it left them alone.
    Engine::MouseStateCharacterMode = true;
    taller->ChangeCharacter("GATO", true);
    EXPECT_TRUE(Engine::Rules.InventoryBlocked);
    EXPECT_EQ(Engine::Rules.EnabledInventoryItems, "CUBO");

    Engine::curScene = sala;
    // The cat now belongs to another room, so clearing this room's leader must also hide the clip
    // it leaves here.
    cat->MovieCharacter->CurrentScene = sala;
    taller->ClearCurrentCharacter();
    EXPECT_FALSE(cat->mc->Visible());
    EXPECT_EQ(taller->CurCharacter, std::nullopt);
    // With nobody leading any more, a second call must do no harm.
    taller->ClearCurrentCharacter();
}

TEST_F(SceneTest, TheFloorLiesBelowAllThings)
{
    Clip *range = taller->Movie->Child("mcWalkRange"), *blocker = taller->Movie->Child("mcBlockWalk3");
    // The second round shows that the order is stable: once the range lies directly above the
    // blocker, moving it again changes nothing.
    for (int times = 0; times < 2; times++) {
        taller->MoveWalkRangeBelowItems();
        EXPECT_EQ(taller->Movie->IndexOf(range), taller->Movie->IndexOf(blocker) + 1);
    }
    EXPECT_FALSE(taller->CheckDuplicateShapes());
}

TEST_F(SceneTest, RoomsChangeTheirMusicOnlyWhenItIsAnother)
{
    TestFolder sounds;
    Storage::Write(sounds / "lluvia.wav", Wav(1000, 22050, {1000}));
    Storage::Write(sounds / "viento.wav", Wav(1000, 22050, {1000}));
    Clock::CountFrames(0);
    ASSERT_EQ(Sound::Open(sounds.path, Sound::Device::Silent), "");

    taller->PlaySceneMusic();
    EXPECT_EQ(Engine::PrevAmbSound, "");
    taller->AmbientalSound = "lluvia";
    taller->AmbientalVolume = .5;
    taller->PlaySceneMusic();
    // The channel tells whether the music went on or began anew. Asking for the same sound keeps
    // this pointer, and the third argument forces a new channel.
    SoundChannel *rain = Engine::SceneMusicChannel;
    ASSERT_TRUE(rain);
    EXPECT_EQ(rain->Volume(), .5);
    taller->PlaySceneMusic();
    EXPECT_EQ(Engine::SceneMusicChannel, rain);
    taller->PlaySceneMusic({}, false, true); // from its beginning
    EXPECT_NE(Engine::SceneMusicChannel, rain);
    // The second argument also makes the sound the room's own, so AmbientalSound changes with it.
    taller->PlaySceneMusic("viento", true);
    EXPECT_EQ(taller->AmbientalSound, "viento");

    // While this is set, a request for other music is passed over: the wind plays on and stays the
    // remembered name. It is cleared again because it is shared state.
    Main::KeepSceneMusic = true;
    SoundChannel *wind = Engine::SceneMusicChannel;
    taller->PlaySceneMusic("lluvia");
    EXPECT_EQ(Engine::SceneMusicChannel, wind);
    EXPECT_EQ(Engine::PrevAmbSound, "viento"); // a pause goes on with it
    Main::KeepSceneMusic = false;

    jardin->StopSceneMusic(); // it is not the current room
    EXPECT_TRUE(Engine::SceneMusicChannel);
    taller->StopSceneMusic();
    EXPECT_FALSE(Engine::SceneMusicChannel);
    // With ambient music off no channel is opened, but the name is still remembered.
    Engine::swAmbientMusic = false;
    taller->PlaySceneMusic("lluvia");
    EXPECT_FALSE(Engine::SceneMusicChannel);
    EXPECT_EQ(Engine::PrevAmbSound, "lluvia");
    Sound::Close();
}
