#pragma once
#include "TestFolder.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "engine/StartUp.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include <gtest/gtest.h>

// The whole program, from its start on, with a silent sound device and a clock that counts frames.
struct PlayedGame : testing::Test
{
    TestFolder files;

    PlayedGame()
    {
        Storage::UseFolder(files.path);
        Clock::CountFrames(1.6e12);
        System::UseLanguage("fr");
        EXPECT_EQ(Main::Open(Main::SourceFolder, Sound::Device::Silent), "");
    }

    static void Frames(int count)
    {
        while (count-- > 0) {
            Clock::Advance(1000 / Stage::FrameRate());
            Sound::SendCompletions();
            System::SendWaiting();
            Stage::AdvanceFrame();
        }
    }

    // As many frames as it takes.
    static void Until(bool (*holds)())
    {
        for (int frame = 0; !holds(); frame++) {
            ASSERT_LT(frame, 3000);
            ASSERT_FALSE(Engine::GameOver);
            Frames(1);
        }
    }

    static void Play(const char *room)
    {
        Main::StartRoom = room;
        Until([] { return Stage::Root().Frame() == 5; });
        Stage::Root().GoToAndStop("BeginGame");
        Until([] { return Engine::GameState == Engine::GAME_STATE_PLAYING; });
    }
};
