/*
 * Opens the game on a given storage folder and language, then steps it frame by frame until a
 * condition holds, a room is in play or a button has been tapped. Open has to come before the
 * others. They are static because stage, engine and clock are shared by the whole process; an
 * object adds the folder.
 */
#pragma once
#include "TestFolder.h"
#include "engine/StartUp.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include "runtime/Window.h"
#include <gtest/gtest.h>

// The whole game as a player starts it, but silent and on a clock that counts frames. Its files lie in a folder of the test.
struct Program
{
    TestFolder folder;

    static void Open(const std::string &language, const std::string &storage)
    {
        Storage::UseFolder(storage);
        System::UseLanguage(language);
        System::SetNetwork(true);
        constexpr double someDay = 1.6e12;
        Clock::CountFrames(someDay);
        ASSERT_EQ(Main::Open(Main::SourceFolder, Sound::Device::Silent), "");
    }

    // To its title.
    void Start(const std::string &language = "es") { Start(language, folder.path); }
    static void Start(const std::string &language, const std::string &storage)
    {
        Open(language, storage);
        ReachTitle();
    }
    static void ReachTitle()
    {
        Until([] { return Stage::Root().Frame() == 5; });
    }

    static void Play(const char *room)
    {
        Main::StartRoom = room;
        ReachTitle();
        Stage::Root().GoToAndStop("BeginGame");
        Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    }

    static void Wait(int frames)
    {
        for (; frames > 0; frames--)
            Window::NextFrame();
    }

    // As many frames as it takes.
    static void Until(bool (*holds)())
    {
        // A condition that already holds costs no frame. After 3000 frames or a game over the test
        // fails, but ASSERT leaves this function alone, so the caller still goes on.
        for (int frame = 0; !holds(); frame++) {
            ASSERT_LT(frame, 3000);
            ASSERT_FALSE(Engine::GameOver);
            Wait(1);
        }
    }

    static Clip &At(const std::string &path)
    {
        Clip *clip = Names::eval(&Stage::Root(), path).AsClip();
        return clip ? *clip : throw std::runtime_error("there is no " + path);
    }

    static void Tap(Point at)
    {
        Stage::Press(at);
        Stage::Release(at);
    }
    static void Tap(const std::string &button)
    {
        // The tap goes to a place on the stage, so a clip that covers the button's centre can take
        // it.
        Tap(Geometry::Bounds(At(button), Stage::Top()).Centre());
        Wait(3);
    }

    std::string File(const std::string &name) const { return folder / "brambleton/" + name; }
};
