#pragma once
#include "TestFolder.h"
#include "engine/StartUp.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Names.h"
#include "runtime/Stage.h"
#include "runtime/Storage.h"
#include "runtime/System.h"
#include <gtest/gtest.h>

// The whole game as a player starts it, at its title. Its files lie in a folder of the test.
struct Program
{
    TestFolder folder;

    void Start(const std::string &language = "es") { Start(language, folder.path); }
    static void Start(const std::string &language, const std::string &storage)
    {
        Storage::UseFolder(storage);
        System::UseLanguage(language);
        Clock::CountFrames(0);
        ASSERT_EQ(Main::Open(SOURCE_FOLDER, Sound::Device::Silent), "");
        for (int frame = 0; Stage::Root().Frame() < 5; frame++) {
            ASSERT_LT(frame, 50) << "it does not reach the title";
            Wait(1);
        }
    }

    static void Wait(int frames)
    {
        for (; frames > 0; frames--) {
            Clock::Advance(1000 / Stage::FrameRate());
            System::SendWaiting();
            Stage::AdvanceFrame();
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
        Tap(Geometry::Bounds(At(button), Stage::Top()).Centre());
        Wait(3);
    }

    std::string File(const std::string &name) const { return folder / "brambleton/" + name; }
};
