/*
 * Shows the button that skips the intro and, when it is tapped, stops the running flows and starts
 * SkipIntroFriend instead; SkipIntroVisible remembers the state for Restore.
 */
#include "screens/SkipIntro.h"
#include "interaction/Buttons.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "tasks/Scheduler.h"

using namespace Engine;

void SkipIntro::Show(bool visible)
{
    SkipIntroVisible = visible;
    ProcessScoreTimer = !visible;
    Stage::Root().ShowChildren({"mcSkipIntroText"}, visible);
    Stage::Root().ShowChildren({"txtVersion"}, !visible);
}

static void Skip()
{
    SkipIntro::Show(false);
    FriendToLunch = nullptr; // the next scene of the intro
    StopFlows();
    StartFlow(SkipIntroFriend);
}

bool SkipIntro::Press()
{
    return GameState == GAME_STATE_PLAYING && PressButton(Stage::Root(), {{"mcSkipIntroText", Skip}});
}

void SkipIntro::Restore()
{
    // When it was hidden nothing is touched, so ProcessScoreTimer keeps its value.
    if (SkipIntroVisible)
        Show(true);
}
