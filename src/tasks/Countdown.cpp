#include "model/Engine.h"
#include "model/Main.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "screens/SpeechPanel.h"
#include "tasks/Watchers.h"
#include <cstdio>
#include <utility>

static constexpr int FramesOfAUnit = 26; // a little longer than a second

// What shows it, and for testers the frames that are left of the current unit.
static std::pair<Clip *, Clip *> CountClips(const Task &watcher)
{
    return {watcher.mcTimer, Main::TestVersion ? Stage::Root().Child("mcTimerB") : nullptr};
}

static void ShowCount(const Task &watcher)
{
    auto write = [](const Clip *clip, const std::string &text) {
        if (Clip *field = clip ? clip->Child("txtTimer") : nullptr)
            field->SetText(text);
    };
    auto [count, frames] = CountClips(watcher);
    write(count, Watchers::FormatTimer(watcher));
    write(frames, std::to_string(FramesOfAUnit - 1 - watcher.TimerFrameCounter));
}

static void SetShown(const Task &watcher, bool shown)
{
    auto [count, frames] = CountClips(watcher);
    for (Clip *clip : {count, frames})
        if (clip) {
            clip->SetVisible(shown);
            clip->SetAlpha(shown && Main::TestVersion ? .35 : 1); // testers see the room through it
        }
}

// In a developer's own run buttons end, halt and continue the countdown.
static void ShowButtons(Task *watcher, bool reach, bool pause, bool goOn)
{
    if (!Main::isLocal)
        return;
    Engine::TimerTask = watcher;
    for (auto [name, shown] : {std::pair("btnTimerAlcanzar", reach), {"btnTimerPausar", pause}, {"btnTimerContinuar", goOn}})
        Stage::Root().ShowChildren({name}, shown);
}

void Watchers::StartTimer(Task &watcher)
{
    watcher.TimerCounter = watcher.TimerSeconds;
    watcher.TimerFrameCounter = 0;
    watcher.TimerState = "E";
    if (Main::TestVersion && !watcher.mcTimer)
        watcher.mcTimer = Stage::Root().Child("mcTimer");
    ShowCount(watcher);
    SetShown(watcher, true);
    ShowButtons(&watcher, true, true, false);
}

void Watchers::PauseTimer(Task &watcher)
{
    watcher.TimerState = "P";
    ShowButtons(&watcher, true, false, true);
}

void Watchers::ResumeTimer(Task &watcher)
{
    watcher.TimerState = "E";
    ShowButtons(&watcher, true, true, false);
}

void Watchers::StopTimer(Task &watcher)
{
    watcher.TimerState = "S";
    HideTimer(watcher);
}

void Watchers::HideTimer(Task &watcher)
{
    SetShown(watcher, false);
    ShowButtons(nullptr, false, false, false);
}

// It runs on while somebody speaks, but who reads slowly has as much time to act as others.
void Watchers::TickTimer(Task &watcher)
{
    if (watcher.TimerState != "E" || watcher.TimerCounter <= 0 || SpeechPanel::Main.IsReadSlowly())
        return;
    ShowCount(watcher);
    if (++watcher.TimerFrameCounter == FramesOfAUnit) {
        watcher.TimerFrameCounter = 0;
        watcher.TimerCounter--;
    }
}

std::string Watchers::FormatTimer(const Task &watcher)
{
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d", watcher.TimerCounter / 60, watcher.TimerCounter % 60);
    return text;
}
