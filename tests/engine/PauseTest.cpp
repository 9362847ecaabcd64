/*
 * Pauses the whole game in the midst of a scene and checks that it goes on from the same point.
 * The fixture plays up to a room, starts the rabbit's story and keeps pointers to the clips and
 * the countdown, which the tests watch. Losing the focus or Escape asks for a pause, and a frame
 * has to pass before it takes hold; then the stage runs at one frame a second until the player
 * goes on. Two tests use PlayedGame itself, for a pause at the title and one after a saved game is
 * loaded.
 */
#include "engine/Pause.h"
#include "PlayedGame.h"
#include "Tell.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/Music.h"
#include "model/Registries.h"
#include "model/Task.h"
#include "runtime/Sound.h"
#include "tasks/Scheduler.h"

namespace {
// The rabbit comes out of its hole, an animation that the story waits for; then a countdown runs to catch it.
struct Pause : PlayedGame
{
    static constexpr int Escape = 27;
    static inline Clip *rabbit = nullptr, *girl = nullptr;
    static inline const Task *countdown = nullptr;

    Pause()
    {
        Play("CUARTO_HUECO_CONEJO");
        // The room's own opening story has to end first, or curFlowFriend would still belong to it
        // when the rabbit's story starts.
        Until([] { return !Engine::curFlowFriend; });
        const Item &sequences = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO");
        countdown = sequences.GetFriend("TIMER_CONEJO")->EventTask;
        rabbit = Engine::FindItem("CONEJO_GANADORA")->Graph();
        girl = Engine::curScene->Personaje;
        Engine::StartFlow(sequences.GetFriend("DELAY_CUARTO_HUECO_CONEJO_SALE"));
    }

    // All that moves, in the rooms and in the story.
    static std::string Moment()
    {
        // One string holds the frame counter, the countdown, each task's state and the frame of
        // each clip in each room, so a single comparison shows if any of them moved.
        std::string moment = std::to_string(Engine::NewVersion) + " " + std::to_string(countdown->TimerCounter) + ":" +
                             std::to_string(countdown->TimerFrameCounter);
        for (const Task *task : Engine::Tasks)
            moment += char('0' + task->State);
        auto add = [&](const Clip &clip, auto &add) -> void {
            moment += " " + std::to_string(clip.Frame());
            for (const Clip *child : clip.Children())
                add(*child, add);
        };
        for (const Scene *room : Engine::Scenes)
            add(*room->Movie, add);
        return moment;
    }

    static void ExpectToRestWithoutFocus()
    {
        Stage::Send(EventType::Deactivate);
        Wait(1);
        // The snapshot is taken a frame after the focus is lost, as that frame is the one in which
        // the pause begins.
        std::string moment = Moment();
        EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);
        EXPECT_EQ(Sound::Volume(), 0);
        EXPECT_EQ(Engine::SceneMusicChannel, nullptr);
        EXPECT_EQ(Engine::SavedFlowFriend, Engine::curFlowFriend);
        Wait(10);
        EXPECT_EQ(Stage::FrameRate(), 1);
        EXPECT_TRUE(Stage::Root().Child("mcExit")->Visible());
        EXPECT_FALSE(Stage::Root().Listens(EventType::Press));
        Stage::Send(EventType::Activate); // it is the player who goes on
        Wait(10);
        EXPECT_EQ(Moment(), moment);
    }

    static void Continue()
    {
        Stage::Key(EventType::KeyDown, Escape);
        Wait(1);
        EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PLAYING);
        EXPECT_EQ(Stage::FrameRate(), 25);
        EXPECT_EQ(Sound::Volume(), 1);
        EXPECT_NE(Engine::SceneMusicChannel, nullptr);
        EXPECT_FALSE(Stage::Root().Child("mcExit")->Visible());
        EXPECT_TRUE(Stage::Root().Listens(EventType::Press));
    }
};
}

TEST_F(Pause, KeepsAnimationsWhereTheyAre)
{
    Until([] { return rabbit->Playing(); });
    ASSERT_TRUE(girl->GoToAndPlay("Walk_Front")); // not for the story
    Wait(3);
    ExpectToRestWithoutFocus();
    int rabbitsFrame = rabbit->Frame(), girlsFrame = girl->Frame();
    Continue();
    EXPECT_EQ(rabbit->Frame(), rabbitsFrame);
    EXPECT_EQ(girl->Frame(), girlsFrame);
    // The frame in Continue moved neither clip; from here each frame moves both by one.
    Wait(2);
    EXPECT_EQ(rabbit->Frame(), rabbitsFrame + 2);
    EXPECT_EQ(girl->Frame(), girlsFrame + 2);
    Until([] { return countdown->TimerState == "E"; }); // the story has gone on
}

TEST_F(Pause, TellsTheDrawingWhenItIsOver)
{
    static int calls = 0;
    // The function is put on the root by name, where the game finds it; the pause itself must not
    // call it, the return to play does so once.
    Stage::Root().Set("AfterRestartGame", Value::Function([](const Value::List &) { return Value(++calls); }));
    ExpectToRestWithoutFocus();
    EXPECT_EQ(calls, 0);
    Continue();
    EXPECT_EQ(calls, 1);
}

TEST_F(Pause, StopsCountdowns)
{
    Until([] { return countdown->TimerState == "E"; });
    Wait(5);
    ExpectToRestWithoutFocus();
    int counter = countdown->TimerFrameCounter;
    Continue();
    // "E" marks a countdown that runs, so three frames of play add exactly three to the counter.
    Wait(3);
    EXPECT_EQ(countdown->TimerFrameCounter, counter + 3);
}

// She walks and speaks, a sound is heard, the rabbit comes out and its countdown runs: a pause costs each one frame, its own.
TEST_F(Pause, LeavesTheirTimeToAllThatGoesOn)
{
    Until([] { return countdown->TimerState == "E"; });
    // The countdown that the rabbit's story started has to run out, so that it does not mix with
    // the one started below.
    Until([] { return countdown->TimerCounter == 0 && !Engine::curFlowFriend; });
    Item &item = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO");
    Friend *const stories[] = {
        &Tell(item, "CAMINA", {WalkTo("mcGuiaHueco", Left), Then(SetFlag("LLEGO"))}),
        &Tell(item, "HABLA", {Say("¡Qué conejo tan rápido!"), Then(SetFlag("DIJO")), And(StartCountdown("CONEJO"))}),
        &Tell(item, "SUENA", {PlaySoundToEnd("telefono_suena_bajo"), Then(SetFlag("SONO"))}),
        &Tell(item, "SALE", {::Play("CONEJO_GANADORA", "sale"), Then(SetFlag("SALIO"))}),
    };
    const std::vector<std::string> flags{"LLEGO", "DIJO", "SONO", "SALIO"};
    const auto play = [&](bool stops) {
        girl->SetX(600);
        girl->SetY(336);
        for (const std::string &flag : flags)
            Engine::RemoveAction(flag);
        for (Friend *story : stories)
            Engine::StartFlow(story, {}, nullptr, story != stories[0]);
        // NewVersion stands still in a pause, so the 20 frames spent there are not counted and
        // both runs can be compared.
        const long start = Engine::NewVersion;
        std::vector<long> frames(flags.size() + 1);
        for (int frame = 0; frame < 300; frame++) {
            if (stops && frame == 10) {
                Stage::Key(EventType::KeyDown, Escape);
                Wait(20);
                Continue();
            }
            Wait(1);
            // Each entry follows the clock for as long as its flag is missing, and so ends on the
            // last frame before the story set it. The countdown's entry ends on the last frame on
            // which it still had time left.
            for (size_t i = 0; i < flags.size(); i++)
                if (!Engine::HasAction(flags[i]))
                    frames[i] = Engine::NewVersion - start;
            if (countdown->TimerCounter > 0)
                frames.back() = Engine::NewVersion - start;
        }
        return frames;
    };
    const auto unbroken = play(false), broken = play(true);
    for (size_t i = 0; i < unbroken.size(); i++)
        EXPECT_NEAR(double(broken[i]), double(unbroken[i]), 1) << i;
}

TEST_F(Pause, HoldsTheStoryThatHasAskedForIt)
{
    Friend &story = *Engine::FindItem("DELAY_CUARTO_HUECO_CONEJO")->AddFriend("PAUSA");
    // The last argument names the task to wait for: EMPIEZA comes first, then PAUSA, then SIGUE.
    // SIGUIO can therefore appear only once the pause is over.
    story.AddTask("EMPIEZA", "DUMMY", "", "", "START");
    story.AddTask("PAUSA", "PAUSE_GAME", "", "", "EMPIEZA");
    story.AddTask("SIGUE", "ACTION", "ADD", "SIGUIO", "PAUSA");
    story.PrepareTasks();
    Engine::StartFlow(&story, {}, nullptr, true);
    Wait(10);
    EXPECT_FALSE(Engine::HasAction("SIGUIO"));
    Continue();
    Wait(2);
    EXPECT_TRUE(Engine::HasAction("SIGUIO"));
}

TEST_F(Pause, IsNotUndoneByASecondRequestWhileItBegins)
{
    Stage::Key(EventType::KeyDown, Escape);
    Wait(1);
    // This request must not count like a second Escape, which would go on with the game.
    Stage::Send(EventType::Deactivate);
    Wait(10);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);
    EXPECT_TRUE(Stage::Root().Child("mcExit")->Visible());
}

TEST_F(Pause, GoesOnForNobodyWhoHasLeftAgain)
{
    Stage::Key(EventType::KeyDown, Escape);
    Wait(10);
    Stage::Key(EventType::KeyDown, Escape);
    // Both arrive before the next frame: Escape asks to go on, the lost focus to stay, and the
    // focus wins.
    Stage::Send(EventType::Deactivate);
    Wait(10);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);
    EXPECT_EQ(Stage::FrameRate(), 1);
}

TEST_F(Pause, GoesOnAfterASaveThatWasAskedForAfterALookElsewhere)
{
    Stage::Key(EventType::KeyDown, Escape);
    Wait(10);
    Stage::Send(EventType::Deactivate);
    Stage::Send(EventType::Activate);
    Tap("mcExit.mcSave");
    Wait(30);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PLAYING);
}

TEST_F(Pause, FollowsAHeldBackKeyWhenItIsReleased)
{
    Stage::Key(EventType::KeyDown, Escape);
    Wait(10);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);
    Clock::Advance(500);
    // The first press after 500 ms is obeyed. The one 30 ms later is held back and the stage fades
    // to .5 until the key comes up, which then pauses the game again.
    Stage::Key(EventType::KeyDown, Escape);
    Clock::Advance(30);
    Stage::Key(EventType::KeyDown, Escape);
    EXPECT_EQ(Stage::Root().Alpha(), .5);
    Wait(3);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PLAYING);
    Stage::Key(EventType::KeyUp, Escape);
    EXPECT_EQ(Stage::Root().Alpha(), 1);
    Wait(10);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);

    Stage::Key(EventType::KeyDown, Escape);
    Clock::Advance(30);
    Stage::Key(EventType::KeyDown, Escape);
    Stage::Send(EventType::Deactivate); // released elsewhere
    EXPECT_EQ(Stage::Root().Alpha(), 1);
}

TEST_F(PlayedGame, PausesAtTheTitleToo)
{
    ReachTitle();
    const Clip &menu = *Stage::Root().Child("mcExit");
    Stage::Key(EventType::KeyDown, Pause::Escape);
    Wait(1);
    EXPECT_TRUE(menu.Visible());
    Wait(1);
    EXPECT_EQ(Stage::FrameRate(), 1);
    // After a second the key counts as a new press and is not held back.
    Clock::Advance(1000);
    Stage::Key(EventType::KeyDown, Pause::Escape);
    EXPECT_EQ(Stage::FrameRate(), 25); // the player does not wait for the next slow frame
    Wait(1);
    EXPECT_FALSE(menu.Visible());
}

TEST_F(PlayedGame, RestsWhenThePlayerLeavesJustBeforeItGoesOn)
{
    std::filesystem::copy(Main::SourceFolder + "/tests/save/OldGame", folder / "brambleton",
                          std::filesystem::copy_options::recursive);
    ReachTitle();
    Tap("mcPresentation.btnMainJugar");
    // A loaded game passes through the paused state before it plays, so the focus is lost at the
    // last moment before play.
    Until([] { return Engine::GameState == Engine::GAME_STATE_PAUSED; }); // it is loaded
    Stage::Send(EventType::Deactivate);
    Wait(10);
    EXPECT_EQ(Engine::GameState, Engine::GAME_STATE_PAUSED);
}
