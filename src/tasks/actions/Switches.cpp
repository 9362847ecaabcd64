/*
 * Carries out small story commands that switch one thing in the engine or on the screen: masks,
 * buttons, texts, timers, the frame rate, the rule by which a room sorts its things. Most do their
 * work and finish within the same call. Pausing and waiting for a flag set the task to Stepped
 * instead, and their step methods finish it once the condition is met. An unknown subtype mostly
 * changes nothing, and the story goes on.
 */
#include "engine/Pause.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Flags.h"
#include "model/FrameRate.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include "screens/Developers.h"
#include "screens/Hints.h"
#include "shell/Links.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "text/Remarks.h"

static void Show(std::string_view rootClip, bool shown)
{
    Stage::Root().ShowChildren({rootClip}, shown);
}

void Actions::DoSortRule(Task &task)
{
    std::string room = task.Resolve(task.SceneName);
    std::string name = task.Resolve(task.SortRuleName);
    // A missing room and a missing rule end in the same halt.
    const Scene *scene = Engine::FindScene(room);
    SortRule *rule = scene ? scene->GetSortRule(name) : nullptr;
    if (!rule)
        return task.HaltOn("there is no sort rule " + name + " in " + room);
    if (task.SubType == "PROCESS")
        rule->Process();
    else if (task.val == Value("ENABLED")) {
        // The rule claims its items before it is processed. PROCESS runs it without asking here
        // whether it is enabled.
        rule->Enabled = true;
        rule->ClaimItems();
        rule->Process();
    } else if (task.val == Value("DISABLED"))
        rule->Enabled = false;
    task.Finish();
}

// It ends when the game goes on.
void Actions::DoPauseGame(Task &task)
{
    task.State = Task::Stepped;
    Engine::PauseGame(Engine::PauseFor::Story);
}

void Actions::StepPauseGame(Task &task)
{
    if (Engine::GameState == Engine::GAME_STATE_PLAYING)
        task.Finish();
}

void Actions::DoFrameRate(Task &task)
{
    // Text that is no number counts as 0, and a rate of 0 or less leaves the present one in force.
    double rate = Text::ToNumber(task.val.Joined()).value_or(0);
    if (rate > 0) {
        Developers::ShowRate(rate);
        Engine::SetFrameRate(rate);
    }
    task.Finish();
}

// As if the player had come that far.
void Actions::DoAddPreviousHintActions(Task &task)
{
    // With last at 4 the flags of Hints[0], Hints[1] and Hints[2] are added, but not that of
    // Hints[3]. With 1 or less none is added.
    int last = Engine::FindHint(task.val.Joined());
    for (int i = 0; i + 1 < last; i++)
        Engine::AddAction(Engine::Hints[i].Flag);
    task.Finish();
}

void Actions::DoFrameMask(Task &task)
{
    // HIDE_ALL leaves both of these false, so the same two calls hide both masks. SMALL and LARGE
    // show one and hide the other.
    bool small = task.SubType == "SMALL", large = task.SubType == "LARGE";
    if (small || large || task.SubType == "HIDE_ALL") {
        Show("mcMarcoQuillmoor1", Engine::QuillmoorSmallMaskVisible = small);
        Show("mcMarcoQuillmoor2", Engine::QuillmoorLargeMaskVisible = large);
    }
    task.Finish();
}

void Actions::DoSetupButton(Task &task)
{
    // Only a fully hidden or fully shown button is switched; one at an alpha of 0.5 stays as it
    // is.
    if (Clip *button = Stage::Root().Child("mcSetupGame")) {
        if (task.SubType == "SHOW" && button->Alpha() == 0)
            button->SetAlpha(1);
        else if (task.SubType == "HIDE" && button->Alpha() == 1)
            button->SetAlpha(0);
    }
    task.Finish();
}

void Actions::DoHintButton(Task &task)
{
    // Hiding works in any case. Without adverts a SHOW is passed over, and the remembered
    // visibility stays too.
    bool show = task.SubType == "SHOW";
    if (!show || Main::AdsEnabled) // hints are paid for with adverts
        Show("mcHintButton", HintPanels::IsHintButtonVisible = show);
    task.Finish();
}

void Actions::DoLinkYoutube(Task &task)
{
    std::string value = task.val.Joined();
    // While the timer runs or free flows exist no address is opened, but the task still ends.
    if (!Engine::TimerRunning && Engine::FreeFlows.empty())
        System::OpenAddress(task.SubType == "URL" ? value : Engine::VideoSite + "/user/" + value, "_blank");
    task.Finish();
}

void Actions::DoWaitForAction(Task &task)
{
    // Counted from zero again, so a task that is run a second time waits its full time.
    task.CurWaitForActionFrames = 0;
    task.State = Task::Stepped;
}

void Actions::StepWaitForAction(Task &task)
{
    // The flag's name is resolved anew at every step, so a variable in it may change meanwhile.
    // With TimeoutFrames at 3 the counter is compared as 0, 1, 2 and 3, and the fourth step ends
    // the wait; with 0 it waits until the flag is set.
    bool isSet = Engine::HasAction(Engine::ResolveTaskArgument(task.val, &task).Joined());
    if (isSet || (task.TimeoutFrames > 0 && task.CurWaitForActionFrames++ >= task.TimeoutFrames))
        task.Finish();
}

void Actions::DoDynamicText(Task &task)
{
    Clip *field = Engine::ResolveTaskArgument(task.val, &task).AsClip();
    if (!field || !field->TextField())
        return task.GiveUp("there is no text field " + task.val.Joined());
    std::string text = Engine::ResolveTaskArgument(task.TextValue.value_or(""), &task).Joined();
    if (task.SubType == "CONCAT")
        field->AppendText(text);
    else if (task.SubType == "SET" || task.SubType == "CLEAR")
        field->SetText(task.SubType == "SET" ? text : "");
    field->Parent()->Set(field->Name(), field->FieldText()); // for saved games
    task.Finish();
}

void Actions::DoTestMode(Task &task)
{
    DesignView::SetActive(task.val.IsTrue());
    task.Finish();
}

void Actions::DoScoreTimer(Task &task)
{
    if (task.SubType == "START" || task.SubType == "STOP")
        Engine::ProcessScoreTimer = task.SubType == "START";
    task.Finish();
}

void Actions::DoPool(Task &task)
{
    // The counter starts afresh with every task of this kind, whatever its subtype.
    Engine::ComboCounter.Reset();
    if (task.SubType == "STATE")
        Engine::swCountFailedCombos = task.val.IsTrue();
    else if (task.SubType == "COUNTER_STATE")
        Engine::swComboMessages = task.val.IsTrue();
    task.Finish();
}
