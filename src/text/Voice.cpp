/*
 * Pauses or resumes the voices as a group; the other functions only report through
 * System::SayOnce.
 */
#include "text/Voice.h"
#include "runtime/System.h"

void Voice::Process()
{
    System::SayOnce("Voice::Process is not built yet");
}

void Voice::Pause()
{
    System::SayOnce("Voice::Pause is not built yet");
}

void Voice::Restart()
{
    System::SayOnce("Voice::Restart is not built yet");
}

void Voice::StopDialog()
{
    System::SayOnce("Voice::StopDialog is not built yet");
}

void Engine::PauseVoices(bool stop)
{
    for (Voice *voice : Voices)
        if (voice->PlayingSound)
            stop ? voice->Pause() : voice->Restart();
}

void Engine::RefreshHeadExpressions()
{
    System::SayOnce("RefreshHeadExpressions is not built yet");
}
