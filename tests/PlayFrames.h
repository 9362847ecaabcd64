#pragma once
#include "engine/FrameTick.h"
#include "engine/Loader.h"
#include "model/Engine.h"
#include "model/Floors.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/Conversation.h"

// The game's own frames, in a house that a test has built by hand: for them it is all there, and play has begun.
inline void PlayFrames(int count)
{
    if (!Engine::DialogWindow) {
        Engine::DialogWindow = Clip::MakeEmpty();
        for (const char *name : {"mcExit", "mcSetupGame", "mcHintButton", "mcPopUp", "mcPopUp2"}) {
            Clip *over = Clip::MakeEmpty(); // what lies over the room
            over->SetName(name);
            over->SetVisible(false);
            Stage::Root().AddChild(over);
        }
        Engine::LoadingStage = Engine::LastLoadingStage + 1;
        Engine::GameState = Engine::GAME_STATE_PLAYING;
    }
    Engine::MappingScene = int(Engine::Scenes.size());
    for (; count > 0; count--) {
        Stage::AdvanceFrame();
        Engine::RunTick();
    }
}
