/*
 * Shows the remarks of tasks as timed texts, in two panels that differ by the kind of flow and
 * each write into their own popup. Begin settles remark, pose and face, then Open works out the
 * speaker, the number of frames and the style and hands the text to PlaceText. Tick counts frames,
 * ProcessPanels closes what has run out, and Skip closes on a tap. PanelTask marks a panel as
 * open, and Close is where it is emptied.
 */
#include "screens/SpeechPanel.h"
#include "interaction/Input.h"
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/Text.h"
#include "screens/Bar.h"
#include "screens/Listeners.h"
#include "screens/TextPlace.h"
#include "tasks/Actions.h"
#include "tasks/Scheduler.h"
#include "text/Remarks.h"
#include <algorithm>
#include <cmath>
#include <utility>

using namespace Engine;

SpeechPanel SpeechPanel::Main{PopUp::Main}, SpeechPanel::Beside{PopUp::Beside};

SpeechPanel &SpeechPanel::Of(const Friend &flow)
{
    return flow.FreeFlow ? Beside : Main;
}

// --- who speaks, and from where

namespace {
struct Speaker
{
    Item *item = nullptr;
    Clip *anchor = nullptr;
    Word kind;
};

// The panel box is preferred to the figure. With neither, orAll decides between the whole clip and
// nothing.
Clip *SpeakingPart(Clip &clip, bool orAll)
{
    for (std::string_view part : {"mcPanel", "mcGraph"})
        if (Clip *found = clip.Child(part))
            return found;
    return orAll ? &clip : nullptr;
}

// The first source that is set wins: a clip's name, then the task's own character, then the
// current character if no item is named, and last the named item. The anchor may come back null;
// Open then uses the scene's clip.
Speaker FindSpeaker(Task &task)
{
    if (!task.MovieName.empty()) // at a guide, whoever says it
        return {nullptr, Actions::FindClip(task.MovieName, task), ""};
    if (Item *item = task.ItemCharacter)
        return {item, item->mc ? SpeakingPart(*item->mc, true) : nullptr, item == curScene->CurCharacterItem ? "A" : ""};
    if (!task.ItemName || task.ItemName->empty())
        return {curScene->CurCharacterItem, curScene->Personaje ? SpeakingPart(*curScene->Personaje, true) : nullptr, "A"};
    Item *item = task.NamedItem();
    return {item, item && item->mc ? SpeakingPart(*item->mc, false) : nullptr, *task.ItemName == "CURRENT_CHARACTER" ? "A" : ""};
}

// A word in place of the number of frames: the text stays until something takes it away.
bool HasTimeLimit(const Task &panel)
{
    return Text::ToNumber(panel.SubType).has_value();
}
}

const Item *SpeechPanel::Speaker() const
{
    if (!PanelTask || !Text.Movie()->Visible())
        return nullptr;
    if (PanelTask->MovieName.empty())
        return FindSpeaker(*PanelTask).item;
    // For a text at a named clip FindSpeaker gives no item, so the one who says it is looked up by
    // name here.
    const Word name = PanelTask->ItemName.value_or("");
    return name.empty() ? curScene->CurCharacterItem : FindItem(name.Text(), PanelTask);
}

Word Engine::Alignment(const Task &task, const Item *speaker)
{
    // An alignment set on the task wins even when it is empty. A person's general one counts only
    // if the item has none.
    if (task.PanelAlign)
        return *task.PanelAlign;
    if (!speaker)
        return {};
    const bool isPerson = speaker->IsCharacter && speaker->MovieCharacter;
    return speaker->PanelAlign.empty() && isPerson ? speaker->MovieCharacter->PanelAlign.value_or("") : speaker->PanelAlign;
}

static double FramesToRead(std::string_view text, int readingTime)
{
    // The text is measured with its variables filled in. Twenty letters at reading time 1 give 50
    // + 28 = 78 frames, at reading time 0 they give 50 + 18 = 68.
    constexpr double least = 50, perLetter[] = {0.9, 1.4, 2.2};
    const std::string shown = ResolveTaskArgument(text).Joined();
    return least + Text::Round(double(Text::Length(shown)) * perLetter[std::clamp(readingTime, 0, 2)]);
}

std::optional<double> Engine::ComputeTextDelay(std::string_view text)
{
    return text.empty() ? std::nullopt : std::optional(FramesToRead(text, ReadingTimeMode));
}

bool SpeechPanel::IsReadSlowly() const
{
    // Forty letters at reading time 2 stay for 50 + 88 = 138 frames, against 106 at the normal
    // one, so this is true from frame 106 on. Texts with a fixed duration or no time limit do not
    // count.
    constexpr int normal = 1;
    return PanelTask && ReadingTimeMode > normal && HasTimeLimit(*PanelTask) && PanelTask->PanelDuration == 0 &&
           curDelayTexto >= FramesToRead(PanelTask->PanelText, normal);
}

// --- its life

void SpeechPanel::Read(Task &task, const std::string &value)
{
    // A word gives 0, just as the number 0 does. Open takes 0 as a wish for the reading time, and
    // HasTimeLimit tells the two apart later.
    task.PanelDuration = Text::ToNumber(task.SubType).value_or(0);
    task.UnblockMouseOnStart = true;
    task.AddMessage(value);
}

// The next remark of a pool takes the place of a text, face and pose of its own.
static void TakeRemark(Task &task, MessageGroup &pool)
{
    const Message remark = pool.GetMessage();
    task.PanelText = remark.Text;
    task.Expresion = remark.Expresion;
    task.Position = remark.Position;
}

// Whoever answers a tap turns to what it was about. What she carries or stands before she tells the player, not the wall.
static void TurnToSubject(const Task &remark)
{
    constexpr int atOnce = 4; // frames. Later it is the story that has placed her
    constexpr double aside = 30;
    const Friend &flow = *remark.ParentFriend;
    const Item *thing = flow.TargetItem;
    Item *her = curScene->CurCharacterItem;
    const bool hers = !remark.ItemCharacter && remark.MovieName.empty() && remark.ItemName.value_or("").empty();
    const bool isHere = thing && (thing->InInventory || (thing->Graph() && thing->Scene == curScene));
    if (!hers || !her || !isHere || flow.PassedFrames > atOnce)
        return;
    const auto stands = [&](std::string_view pose) { return her->mc->GetDrawing()->LabelFrame(pose) == her->mc->Frame(); };
    // What is carried has no side, so it counts as straight ahead: at most she turns from the wall
    // to the front.
    const double away = thing->InInventory ? 0 : VisibleBounds(*thing->Graph()).Centre().x - VisibleBounds(*her->mc).Centre().x;
    if (std::abs(away) > aside && (stands("Stand_Front") || stands("Stand_Lateral") || stands("Stand_Back")))
        curScene->SetStandFrame(away < 0 ? "LEFT" : "RIGHT", her);
    else if (stands("Stand_Back"))
        curScene->SetStandFrame("FRONT", her);
}

void SpeechPanel::Begin(Task &task)
{
    // CANCEL closes the panel for its own kind of flow, CANCEL_FREE the one beside, and any other
    // word that begins this way the main one.
    if (task.SubType.Text().starts_with("CANCEL")) {
        bool beside = task.SubType == "CANCEL" ? task.ParentFriend->FreeFlow : task.SubType == "CANCEL_FREE";
        (beside ? Beside : Main).Close();
        return task.Finish();
    }
    // This comes before the pose and the face are applied, because the remark overwrites both.
    if (task.VoiceName) {
        MessageGroup *pool = FindMessageGroup(*task.VoiceName);
        if (!pool)
            return task.GiveUp("there are no remarks called " + task.VoiceName->Text());
        TakeRemark(task, *pool);
    }
    if (!task.Position.empty()) {
        Item *speaker = task.ItemCharacter;
        (speaker ? speaker->Scene : curScene)->SetStandFrame(task.Position, speaker, false, "Stand", &task);
    } else if (!task.PanelText.empty())
        TurnToSubject(task);
    task.ApplyExpression();
    Listeners::Hear(task.Listeners);
    Of(*task.ParentFriend).Open(task);
    // The task is done at once while its text stays. The word is no number, so ProcessPanels sets
    // it no limit.
    if (task.SubType == "ASINCRONO")
        task.Finish();
}

void SpeechPanel::Open(Task &task)
{
    // The former task has to be finished before PanelTask is overwritten, as the panel knows it by
    // that pointer alone.
    if (PanelTask)
        PanelTask->Finish();
    PanelTask = &task;
    const std::string text = ResolveTaskArgument(task.PanelText, &task).Joined();
    // A duration of its own goes before the reading time, and an empty text gets no frames at all.
    curDelay = text.empty() ? 0 : task.PanelDuration != 0 ? task.PanelDuration : ComputeTextDelay(text).value_or(0);
    curDelayTexto = 0;

    auto [speaker, anchor, kind] = FindSpeaker(task);
    if (task.PanelKind)
        kind = *task.PanelKind;
    if (!anchor)
        anchor = curScene->Movie;
    // Such a text is placed as a caption with the default style, so kind, alignment and shifts of
    // the task play no part.
    if (task.swInventoryCaption) {
        Text.ForceHide(); // a caption waits behind a panel's text
        return PlaceText(text, anchor, "INV", {.FreeFlow = task.ParentFriend->FreeFlow});
    }
    const TextStyle style{.FreeFlow = task.ParentFriend->FreeFlow,
                          .Kind = kind,
                          .Shadow = task.swShadowText.value_or(false),
                          .Rounded = kind == "A" || task.swRoundedPanel || task.ItemCharacter,
                          .FontSize = task.FontSize,
                          .ExtraWidth = task.ExtraWidth.value_or(0),
                          .DeltaX = task.DeltaX,
                          .DeltaY = task.DeltaY,
                          .swUseMcPanel = task.swUseSpeakerPanel,
                          .swAnchorPanel = task.swAnchorPanel,
                          .PanelAlign = Alignment(task, speaker),
                          .AdjustPanelPosition = task.AdjustPanelPosition,
                          .AdjustPanelWidth = task.AdjustPanelWidth,
                          .PanelSide = task.PanelSide,
                          .swCentrePanel = task.swCentrePanel.value_or(::Main::Quillmoor)};
    PlaceText(text, anchor, "PANEL", style);
}

void SpeechPanel::Close(bool endFlow)
{
    // Emptied before Finish is called, so that anything which closes this panel meanwhile finds
    // nothing open and returns.
    Task *panel = std::exchange(PanelTask, nullptr);
    if (!panel)
        return;
    panel->Finish();
    Text.ForceHide();
    if (endFlow)
        EndFlow(*panel->ParentFriend);
}

void SpeechPanel::Clear()
{
    // Close leaves the popup alone when no task is open, so a text from another source still has
    // to be hidden.
    Close();
    Text.ForceHide();
}

void SpeechPanel::CloseFor(const Friend *flow)
{
    for (SpeechPanel *panel : {&Main, &Beside})
        if (BelongsTo(panel->PanelTask, flow))
            panel->Close();
}

void SpeechPanel::Tick()
{
    // The count stops at curDelay, so a text without a time limit does not count on for as long as
    // it stands.
    for (SpeechPanel *panel : {&Main, &Beside})
        if (panel->PanelTask && panel->curDelayTexto < panel->curDelay)
            panel->curDelayTexto++;
}

// Testers see how much longer the one beside stays.
static void ShowFramesLeft(const SpeechPanel &panel)
{
    if (!::Main::TestVersion || &panel != &SpeechPanel::Beside)
        return;
    Clip &timer = *Stage::Root().Child("mcTimerB");
    timer.Child("txtTimer")->SetText(Text::FromNumber(panel.curDelay - panel.curDelayTexto - 1));
    timer.SetVisible(true);
}

void SpeechPanel::ProcessPanels()
{
    // Both panels count at the same time, but leaving the loop here holds back the second. With 80
    // frames for the main text and 60 for the one beside, both close at 80. A main text without a
    // limit is passed over and holds nothing back.
    for (SpeechPanel *panel : {&Main, &Beside}) {
        if (!panel->PanelTask || !HasTimeLimit(*panel->PanelTask))
            continue;
        if (panel->curDelayTexto < panel->curDelay) // the one beside waits for the main one
            return ShowFramesLeft(*panel);
        panel->Close();
    }
}

// --- the begin of a tap

// A flow's first frames are too short to have been read.
static bool CanSkip(const Task *panel, const Friend *flow)
{
    return panel && flow && flow->PassedFrames > 2 && !panel->BlockSkip && SkipsLine(panel->ClickSkips);
}

void SpeechPanel::Skip()
{
    // The main panel is judged by the age of the current flow, the one beside by the age of the
    // flow its task belongs to.
    if (CanSkip(Main.PanelTask, curFlowFriend)) {
        Main.Close(Main.PanelTask->swClickEndsFlow);
        IgnoreMouseUp = Inventario::BoxUnderPointer() < 0; // else the same tap would send her somewhere
    }
    // A tap on a box of the bar leaves this text open, unless an item is being dragged.
    if (Task *panel = Beside.PanelTask;
        panel && CanSkip(panel, panel->ParentFriend) && (Inventario::ItemDragged || Inventario::BoxUnderPointer() < 0))
        Beside.Close(panel->swClickEndsFlow);
}
