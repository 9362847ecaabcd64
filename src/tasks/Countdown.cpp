#include "engine/Engine.h"
#include "engine/Main.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Task.h"
#include "tasks/Watchers.h"
#include <cstdio>

static constexpr int FramesOfAUnit = 26; // a little longer than a second

static void ShowText(Clip *clip, const std::string &text)
{
    if (!clip)
        return;
    clip->SetVisible(true);
    if (Clip *field = clip->Child("txtTimer"))
        field->SetText(text);
}

// Testers see the frames of the current unit too.
static void ShowCount(const Task &watcher)
{
    ShowText(watcher.mcTimer, Watchers::FormatTimer(watcher));
    if (Main::TestVersion)
        ShowText(Stage::Root().Child("mcTimerB"), std::to_string(FramesOfAUnit - 1 - watcher.TimerFrameCounter));
}

// In a developer's own run buttons end, halt and continue the countdown.
static void ShowButtons(Task *watcher, bool reach, bool pause, bool goOn)
{
    if (!Main::isLocal)
        return;
    Engine::TimerTask = watcher;
    for (auto [name, shown] : {std::pair("btnTimerAlcanzar", reach), {"btnTimerPausar", pause}, {"btnTimerContinuar", goOn}})
        if (Clip *button = Stage::Root().Child(name))
            button->SetVisible(shown);
}

void Watchers::ResetTimer(Task &watcher)
{
    watcher.TimerCounter = watcher.TimerSeconds;
    watcher.TimerFrameCounter = 0;
    watcher.TimerState = "S";
}

void Watchers::StartTimer(Task &watcher)
{
    ResetTimer(watcher);
    watcher.TimerState = "E";
    if (Main::TestVersion && !watcher.mcTimer)
        watcher.mcTimer = Stage::Root().Child("mcTimer");
    ShowCount(watcher);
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
    for (Clip *clip : {watcher.mcTimer, Main::TestVersion ? Stage::Root().Child("mcTimerB") : nullptr})
        if (clip)
            clip->SetVisible(false);
    ShowButtons(nullptr, false, false, false);
}

void Watchers::TickTimer(Task &watcher)
{
    if (watcher.TimerState != "E" || watcher.TimerCounter <= 0)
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
