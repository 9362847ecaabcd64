/*
 * Begins and ends one spoken line of the running dialog. Show starts the voice, places the words
 * and poses speaker and listener; End gives both the poses and faces meant for afterwards. Place
 * gathers the style from line, dialog and speaker and hands it to PlaceText; for settings that
 * both can hold, the line comes before the dialog. Show, Place and Text dereference DialogTask, so
 * a dialog has to be running.
 */
#include "screens/DialogLine.h"
#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Resolver.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "screens/Conversation.h"
#include "screens/Listeners.h"
#include "screens/SpeechPanel.h"

using namespace Engine;

// --- the text

PopUp &DialogLine::Text()
{
    return PopUp::Of(DialogTask->ParentFriend->FreeFlow);
}

static Clip *AnchorOf(const Block &line, const Item *speaker)
{
    if (line.Speaker == "MAIN" && DialogTask->DialogPanelMovie)
        return curScene->FindMovie(*DialogTask->DialogPanelMovie);
    // Without an item of that name, the speaker field is resolved as a task argument and the
    // result names a movie in the scene.
    if (!speaker)
        return curScene->FindMovie(ResolveTaskArgument(line.Speaker.Text(), DialogTask).Joined());
    // A speaker without a clip has no figure to point at, so the text goes by the whole scene.
    if (!speaker->mc)
        return curScene->Movie;
    if (Clip *panel = speaker->mc->Child("mcPanel"); panel && line.swUseMcPanel)
        return panel;
    Clip *graph = speaker->mc->Child("mcGraph");
    return graph ? graph : speaker->mc;
}

void DialogLine::Place(const Block &line, std::string_view text, const Item *speaker)
{
    const Task &dialog = *DialogTask;
    // The kind is A for the scene's CurCharacterItem, whatever PanelKind says.
    PlaceText(text, AnchorOf(line, speaker), "DIALOG",
              {.FreeFlow = dialog.ParentFriend->FreeFlow,
               .Kind = speaker && speaker == curScene->CurCharacterItem ? "A" : line.PanelKind.value_or(Word()),
               .Shadow = dialog.swShadowText.value_or(false),
               .FontSize = line.FontSize ? line.FontSize : dialog.FontSize,
               .ExtraWidth = line.ExtraWidth.value_or(dialog.ExtraWidth.value_or(0)),
               .DeltaX = line.DeltaX,
               .DeltaY = line.DeltaY,
               .swUseMcPanel = line.swUseMcPanel,
               .PanelAlign = line.PanelAlign.value_or(Alignment(dialog, speaker)),
               .AdjustPanelPosition = line.AdjustPanelPosition ? line.AdjustPanelPosition : dialog.AdjustPanelPosition,
               .AdjustPanelWidth = line.AdjustPanelWidth,
               .PanelSide = line.PanelSide,
               .DialogSide = dialog.DialogSide});
}

// --- poses and faces

// A new pose has another head, which has to show a locked face too.
void DialogLine::ShowFace(const Item &person, Word face)
{
    if (Clip *head = person.mc->Child("mcCabeza"))
        head->GoToAndStop(person.LockedExpresion.empty() ? face : person.LockedExpresion);
    if (person.MovieCharacter)
        person.MovieCharacter->UpdateConditionalParts();
}

// An empty pose or face leaves that part as it is. For anything but a character the pose is a
// frame label of its own clip, and the face is ignored.
static void PoseSpeaker(Item &speaker, Word pose, Word face)
{
    if (!speaker.mc) // only its voice is heard
        return;
    if (!speaker.IsCharacter) {
        if (!pose.empty()) {
            TakeOverClip(*speaker.mc);
            speaker.mc->GoToAndStop(pose);
        }
        return;
    }
    if (!pose.empty())
        curScene->SetStandFrame(pose, &speaker);
    if (!face.empty())
        DialogLine::ShowFace(speaker, face);
}

// The two missing values differ: no pose keeps the stance, but no face brings back
// NormalExpresion, so a face from an earlier line does not stay on. The clip must exist, as
// ShowFace reads it untested.
static void PoseListener(Item &main, const std::optional<Word> &pose, const std::optional<Word> &face)
{
    if (pose)
        curScene->SetStandFrame(*pose, &main);
    DialogLine::ShowFace(main, face.value_or(main.NormalExpresion));
}

// --- its beginning and end

void DialogLine::Show(Block &line, Item *listener)
{
    Item *speaker = FindItem(line.Speaker.Text(), DialogTask);
    const bool isMain = line.Speaker == "MAIN";
    if (isMain && !speaker)
        return DialogTask->HaltOn("nobody is there to say " + line.Name.Text());
    if (!isMain && DialogTask->swVoicedDialog && speaker && speaker->Voice) {
        line.Voice = speaker->Voice;
        line.Voice->Start();
        line.Voice->PlayDialog(line.VoiceId.empty() ? line.Name : line.VoiceId, 0);
    }
    if (DialogTask->swDialogAtSpeaker)
        Place(line, line.Text, speaker);
    // MAIN is not posed as a speaker here; the Main fields of the line are for the listener.
    if (!isMain && speaker)
        PoseSpeaker(*speaker, line.SpeakerStandFrame, line.SpeakerExpression);
    if (listener)
        PoseListener(*listener, line.MainStandFrame, line.MainExpression);
    Listeners::Hear(line.Listeners);
}

void DialogLine::End(const Block &line, Item *listener)
{
    // The listener comes second, so if both are the same item, its face is the one that remains.
    if (Item *speaker = FindItem(line.Speaker.Text(), DialogTask))
        PoseSpeaker(*speaker, line.SpeakerStandFrameAfter, line.SpeakerExpressionAfter);
    if (!listener)
        return;
    PoseListener(*listener, line.MainStandFrameAfter, line.MainExpressionAfter);
    // Only a face the line names is written to the clip; the fall back to NormalExpresion leaves
    // Expresion as it was.
    if (line.MainExpressionAfter)
        listener->mc->Set("Expresion", line.MainExpressionAfter->Text());
}
