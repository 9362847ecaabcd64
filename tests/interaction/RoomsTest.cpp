/*
 * Moves the girl between the yard and the street with SCENE tasks and checks what changes with the
 * room: her place and looks, which room is seen, fades and music. GoTo starts such a task through
 * the fixture's Do, and Frames then lets the change come to its end. The current room is
 * Engine::curScene, and a change under way is held in Engine::SceneChangeTask, so a test has to
 * play frames before it can expect a task to be finished. Each room has its own item for her, and
 * her looks must be carried from one to the other.
 */
#include "Wav.h"
#include "Yard.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Music.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"
#include "runtime/Storage.h"

// An empty entry or position leaves the choice of her place or her look to the task's own
// handling. The task is returned so that a test can follow its State.
static Task &GoTo(Yard &house, const char *subType, const char *room, const char *entry = "", Word position = {})
{
    return house.Do("SCENE", subType, room, [&](Task &task) {
        task.MovieName = entry;
        task.Position = position;
    });
}

TEST_F(Yard, SheEntersWhereTheWayLeadsIn)
{
    cat->mc->SetX(300); // somebody walks: that keeps nobody from leaving
    Friend *stroll = cat->AddFriend("PASEO");
    Task *walk = stroll->AddTask("CAMINA", "WALK", "MOVIE", "", "START");
    walk->CharacterMovieName = "mcGato";
    walk->MovieName = "mcCaja";
    Engine::StartFlow(stroll, {}, nullptr, true);
    Frames(3);
    ASSERT_TRUE(cat->MovieCharacter->swWalking);

    // Counted before she leaves, to show at the end that going out and coming back neither loses
    // nor doubles anybody.
    const int people = yard->nVisibleChars;
    girl->mc->SetAlpha(.5);
    Task &change = GoTo(*this, "CHANGE", "CUARTO_CALLE", "mcFlechaAbajo.mcTarget", "BACK");
    EXPECT_EQ(Engine::curScene, street);
    EXPECT_FALSE(cat->MovieCharacter->swWalking);
    EXPECT_NE(walk->State, Task::Running);
    // In the street she is another item than in the yard. It has to take over her alpha of .5, and
    // her MovieCharacter must point to it from now on.
    const Item &there = *street->CurCharacterItem;
    EXPECT_EQ(PlaceOf(there), (Point{301, 400}));
    EXPECT_EQ(there.mc->Frame(), 99);
    EXPECT_EQ(there.mc->Alpha(), .5);
    EXPECT_EQ(girl->MovieCharacter->CurItem, &there);
    EXPECT_TRUE(street->Movie->Visible() && there.mc->Visible());
    EXPECT_FALSE(yard->Movie->Visible());
    EXPECT_EQ(change.State, Task::Running);
    // The room has changed at once, but the task needs one more frame to finish and to clear
    // SceneChangeTask.
    Frames(1);
    EXPECT_EQ(change.State, Task::Finished);
    EXPECT_FALSE(Engine::SceneChangeTask);
    Frames(3);

    GoTo(*this, "CHANGE_PREVIOUS", "", "mcFlechaDerecha.mcTarget", "LEFT");
    EXPECT_EQ(Engine::curScene, yard);
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
    EXPECT_EQ(girl->mc->Frame(), 98);
    EXPECT_GT(girl->mc->ScaleX(), 0); // as drawn, to the left: into the yard
    EXPECT_EQ(yard->nVisibleChars, people);
}

TEST_F(Yard, AChangeToTheSameRoomOnlyMovesHer)
{
    Task &change = GoTo(*this, "CHANGE", "CUARTO_PATIO", "mcFlechaDerecha.mcTarget");
    // No frame is played here: without another room to show, the task is finished as soon as it
    // has started.
    EXPECT_EQ(change.State, Task::Finished);
    EXPECT_EQ(PlaceOf(*girl), (Point{330, 250}));
    EXPECT_TRUE(yard->Movie->Visible());
}

TEST_F(Yard, ARoomThatDoesNotExistEndsTheStory)
{
    GoTo(*this, "CHANGE", "NADA"); // a variable that nobody has set
    EXPECT_EQ(Engine::curScene, yard);
    EXPECT_FALSE(Engine::curFlowFriend || Engine::SceneChangeTask);
}

TEST_F(Yard, AVariableMayNameTheRoom)
{
    Engine::SetVar("CUAL", "CALLE");
    // The part in angle brackets is replaced by the variable's value, so this reads CUARTO_CALLE.
    GoTo(*this, "CHANGE", "CUARTO_<CUAL>");
    EXPECT_EQ(Engine::curScene, street);
}

TEST_F(Yard, OneRoomFadesIntoTheOther)
{
    Do("SCENE", "CHANGE", "CUARTO_CALLE", [](Task &task) {
        task.swFade = true;
        task.TransitionSpeed = "SUPER_FAST";
    });
    EXPECT_EQ(street->Movie->Alpha(), 0);
    // At this speed alpha changes by .25 a frame. After two frames both rooms are at .5, after
    // four the new one is at 1, and by the fifth the old one is hidden.
    Frames(2);
    EXPECT_EQ(street->Movie->Alpha(), .5);
    EXPECT_EQ(yard->Movie->Alpha(), .5);
    Frames(3);
    EXPECT_EQ(street->Movie->Alpha(), 1);
    EXPECT_FALSE(yard->Movie->Visible());
}

TEST_F(Yard, OneRoomFadesToBlackAndTheOtherOutOfIt)
{
    // The fade uses a clip of this name under the root, so the test has to supply one. It starts
    // hidden, and the fade must leave it hidden again.
    Clip &black = *Clip::MakeEmpty();
    black.SetName("mcBlackFade");
    black.SetVisible(false);
    Stage::Root().AddChild(&black);
    Friend *beside = cat->AddFriend("AL_LADO");
    Task &fade = *beside->AddTask("FUNDE", "SCENE", "CHANGE", "CUARTO_CALLE", "START");
    fade.swFade = fade.TransitionFade = true;
    fade.TransitionSpeed = "SUPER_FAST";
    beside->PrepareTasks();

    Engine::StartFlow(beside, {}, nullptr, true);
    // Four steps of .25 bring the black up to 1 while the yard is still the one behind it. The
    // rooms change places in the fifth frame, when the black has already gone back to .75, so the
    // change itself is not seen.
    Frames(4);
    EXPECT_EQ(black.Alpha(), 1);
    EXPECT_TRUE(yard->Movie->Visible() && !street->Movie->Visible());
    Frames(1);
    EXPECT_EQ(black.Alpha(), .75);
    EXPECT_TRUE(!yard->Movie->Visible() && street->Movie->Visible());
    Frames(4);
    EXPECT_FALSE(black.Visible());
    EXPECT_EQ(fade.State, Task::Finished);
    GoTo(*this, "CHANGE_PREVIOUS", "");
    Frames(3);

    Engine::StartFlow(beside, {}, nullptr, true);
    // Two frames in, the black is only half way up and the yard still shows. A change to the yard
    // itself now has to take the black away and keep the street hidden.
    Frames(2);
    GoTo(*this, "CHANGE", "CUARTO_PATIO"); // meanwhile she turns back
    Frames(2);
    EXPECT_FALSE(black.Visible());
    EXPECT_TRUE(yard->Movie->Visible() && !street->Movie->Visible());
}

TEST_F(Yard, AStoryThatBeginsAnewInItsOwnFadeEndsIt)
{
    Friend *beside = cat->AddFriend("AL_LADO");
    beside->AddTask("FUNDE", "SCENE", "CHANGE", "CUARTO_CALLE", "START")->swFade = true;
    beside->PrepareTasks();
    // The second start comes three frames after the first, from the same task. Afterwards the
    // street must be fully there and the yard gone, with no half-faded room left over.
    for (int time = 0; time < 2; time++) {
        Engine::StartFlow(beside, {}, nullptr, true);
        Frames(3);
    }
    EXPECT_EQ(street->Movie->Alpha(), 1);
    EXPECT_FALSE(yard->Movie->Visible());
}

TEST_F(Yard, MusicThatTwoRoomsShareGoesOn)
{
    TestFolder folder;
    for (const char *name : {"viento.wav", "lluvia.wav"})
        Storage::Write(folder / name, Wav(1000, 22050, {1000}));
    Clock::CountFrames(0);
    // Open answers with an empty string when it succeeds. The rest is worthless without sound,
    // hence the ASSERT.
    ASSERT_EQ(Sound::Open(folder.path, Sound::Device::Silent), "");
    yard->AmbientalSound = street->AmbientalSound = "viento";
    yard->PlaySceneMusic();
    // Kept only to compare addresses: the same channel means that the music went on without a new
    // start. It is not used otherwise, since the channel may be gone later.
    const SoundChannel *wind = Engine::SceneMusicChannel;
    ASSERT_TRUE(wind);
    GoTo(*this, "CHANGE", "CUARTO_CALLE");
    EXPECT_EQ(Engine::SceneMusicChannel, wind);
    Frames(5);

    // She is in the street while the yard gets another sound. Only the yard's AmbientalSound
    // changes now, and the channel changes when she goes there.
    Do("SCENE", "CHANGE_MUSIC", "CUARTO_PATIO", [](Task &task) { task.SoundName = "lluvia"; });
    EXPECT_EQ(Engine::SceneMusicChannel, wind); // it will be heard there
    EXPECT_EQ(yard->AmbientalSound, "lluvia");
    Frames(5);
    GoTo(*this, "CHANGE", "CUARTO_PATIO");
    EXPECT_NE(Engine::SceneMusicChannel, wind);
    Frames(5);
    Do("SCENE", "STOP_MUSIC", "");
    EXPECT_FALSE(Engine::SceneMusicChannel);
    Frames(5);
    Do("SCENE", "RESUME_MUSIC", "");
    EXPECT_TRUE(Engine::SceneMusicChannel);
}
