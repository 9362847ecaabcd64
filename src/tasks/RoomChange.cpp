#include "model/Engine.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Scheduler.h"

using namespace Engine;

static double AlphaPerFrame(Word speed)
{
    static constexpr std::pair<std::string_view, double> speeds[] = {
        {"SLOW", 0.05}, {"SUPER_SLOW", 0.02}, {"ULTRA_SLOW", 0.01}, {"FAST", 0.15}, {"SUPER_FAST", 0.25}};
    for (auto [word, alpha] : speeds)
        if (speed == word)
            return alpha;
    return 0.1;
}

static void Show(Clip &room, bool visible)
{
    room.SetVisible(visible);
    room.SetAlpha(visible ? 1 : 0);
}

static void ExchangeRooms()
{
    if (PrevScene && PrevScene != curScene) {
        PrevScene->SaveView();
        Show(*PrevScene->Movie, false);
        if (Clip *animated = PrevScene->Movie->Child(PrevScene->AnimatedMovieName))
            animated->GoToAndStop(1);
    }
    Show(*curScene->Movie, true);
}

void Engine::ShowNewRoom()
{
    ExchangeRooms();
    if (Clip *black = Stage::Root().Child("mcBlackFade"))
        black->SetVisible(false);
    Stage::KeepPicture(); // the story may still place and hide people there
}

// The masks of the second brand frame a room, and go with it.
static void HideFrameMasks()
{
    for (auto [name, shown] :
         {std::pair("mcMarcoQuillmoor1", &QuillmoorSmallMaskVisible), {"mcMarcoQuillmoor2", &QuillmoorLargeMaskVisible}})
        if (Clip *mask = Stage::Root().Child(name)) {
            mask->SetVisible(false);
            *shown = false;
        }
}

// To black over the old room, and from black to the new one. True: it is over.
static bool FadeThroughBlack(Task &task, Clip &black, double step)
{
    if (task.FadePhase == "ON") {
        if (!black.Visible()) {
            Show(*PrevScene->Movie, true);
            Show(*curScene->Movie, false);
            black.SetVisible(true);
            black.SetAlpha(0);
        }
        if (black.Alpha() < 1) {
            black.SetAlpha(black.Alpha() + step);
            return false;
        }
        ExchangeRooms();
        if (task.swHideFrameMasks)
            HideFrameMasks();
        task.FadePhase = "OFF";
    }
    if (task.FadePhase == "OFF" && black.Alpha() > 0) {
        black.SetAlpha(black.Alpha() - step);
        return false;
    }
    return true;
}

// The new room comes through the old one. True: it is over.
static bool CrossFade(double step)
{
    Clip &from = *PrevScene->Movie, &to = *curScene->Movie;
    if (from.Alpha() <= 0)
        return true;
    from.SetAlpha(from.Alpha() - step);
    to.SetAlpha(to.Alpha() + step);
    if (to.Alpha() >= 1) {
        Show(to, true);
        from.SetAlpha(0);
    }
    return false;
}

void Engine::StepRoomChange(Task &task)
{
    if (task.swFade && PrevScene) { // without a fade the rooms were exchanged when it began
        double step = AlphaPerFrame(task.TransitionSpeed);
        Clip *black = Stage::Root().Child("mcBlackFade");
        if (task.TransitionFade ? black && !FadeThroughBlack(task, *black, step) : !CrossFade(step))
            return;
        ShowNewRoom();
    }
    task.Finish();
}
