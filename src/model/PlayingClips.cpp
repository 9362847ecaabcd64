/*
 * Notes which clips in the rooms are playing and on which frame, so that they can be stopped and
 * set going again. Collecting must come before stopping, since a stopped clip is no longer picked
 * up. It also records how the timer panels and their buttons look.
 */
#include "model/PlayingClips.h"
#include "model/Engine.h"
#include "model/MovieCharacter.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"

static void Collect(Clip &clip)
{
    for (Clip *child : clip.Children()) {
        // A clip of one frame has nothing to go on with, but its children are searched all the
        // same.
        if (child->Playing() && child->FrameCount() > 1)
            Engine::PlayingClips.push_back({child, child->Frame()});
        Collect(*child);
    }
}

void Engine::CollectAllPlayingClips()
{
    PlayingClips.clear();
    for (const Scene *scene : Scenes)
        Collect(*scene->Movie);
}

void Engine::StopPlayingClips()
{
    for (const PlayingClip &playing : PlayingClips)
        playing.clip->Stop();
}

void Engine::ReplayPlayingClips()
{
    for (const PlayingClip &playing : PlayingClips)
        playing.clip->GoToAndPlay(playing.frame);
}

void Engine::ReplayWalks()
{
    // These go on from the frame they stand on, as none was noted for them.
    for (const MovieCharacter *character : MovieCharacters)
        if (character->swWalking && character->CurMovie)
            character->CurMovie->Play();
}

void Engine::CaptureTimerPanels()
{
    auto capture = [](std::string_view name, TimerPanelState &state) {
        const Clip *timer = Stage::Root().Child(name);
        const Clip *text = timer ? timer->Child("txtTimer") : nullptr;
        // If the panel or its text field is missing, the state captured before stays.
        if (text)
            state = {timer->Visible(), timer->Alpha(), text->FieldText()};
    };
    capture("mcTimer", mcTimer);
    capture("mcTimer2", mcTimer2);
    capture("mcTimerB", mcTimerB);

    btnContinuarVisible = Stage::Root().Shows("btnTimerContinuar");
    btnAlcanzarVisible = Stage::Root().Shows("btnTimerAlcanzar");
    btnPausarVisible = Stage::Root().Shows("btnTimerPausar");
}
