/*
 * Moves a speaker's eyes, mouth and arms along with recorded lines, and sets the faces of heads.
 * PlayDialog starts the sound and the gestures; from then on repeated calls of Voice::Process
 * drive them. When the sound completes, FinishDialog stops the arms and puts the line into its end
 * delay, after which Dialog::Process calls EndDialog and the voice's task finishes. Lines and
 * gestures reach back through Parent, so clips, channel and arm counters are shared state of the
 * voice.
 */
#include "model/Voice.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Music.h"
#include "model/Registry.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Names.h"
#include "runtime/Sound.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include <algorithm>
#include <utility>

// --- gestures

void Gesture::PickWaitFrames()
{
    // With 10 and 70 and a random number of .5 the wait is 10 + 1 + 35 = 46 calls of Process.
    WaitFrames = MinWaitFrames + 1 + int(System::Random() * MaxWaitFrames);
    CurFrames = 0;
}

void Gesture::Start(Clip *clip, int minWaitFrames, int maxWaitFrames)
{
    mc = clip;
    MinWaitFrames = minWaitFrames;
    MaxWaitFrames = maxWaitFrames;
    State = GESTURE_RUNNING;
    PickWaitFrames();
}

void Gesture::Process()
{
    if (State != GESTURE_RUNNING || !mc)
        return;
    // CurFrames counts up to WaitFrames, where the movement starts, and then stands at WaitFrames
    // + 1 until the clip is back on frame 1.
    if (CurFrames == WaitFrames)
        mc->GoToAndPlay(1);
    else if (CurFrames == WaitFrames + 1) { // it moves
        if (mc->Frame() != 1)
            return;
        mc->Stop();
        EndMovement();
    }
    CurFrames++;
}

// An arm that waits for the other one picks no new wait: it rests until both begin again.
void Gesture::EndMovement()
{
    // Counts the movements of both arms together. The arm that brings the count to
    // SincroBrazoCounter still picks a wait; one that ends after it returns early, so its
    // CurFrames runs past WaitFrames + 1 and it rests until JoinArms sets it back.
    if (IsBrazo) {
        Parent->CurSincroBrazoCounter++;
        Parent->CurBrazoCounter = 0;
        if (Parent->InSincroBrazo)
            return;
        Parent->InSincroBrazo = Parent->CurSincroBrazoCounter == Parent->SincroBrazoCounter;
    }
    PickWaitFrames();
}

// --- lines

Dialog::Dialog(Voice &parent, Word id, const std::vector<double> &timeMarks, bool expression)
    : Object(SavedLetter), Parent(&parent), ID(id), TimeMarks{0}, Expression(expression)
{
    // With the 0 in front, even indexes open the mouth and odd ones close it.
    TimeMarks.insert(TimeMarks.end(), timeMarks.begin(), timeMarks.end());
}

void Dialog::Start()
{
    PointIndex = 0;
    MovieState = 1;
    if (Parent->movBoca)
        Parent->movBoca->GoToAndPlay(1);
}

void Dialog::EndLine()
{
    if (Parent->movBoca)
        Parent->movBoca->GoToAndStop(1);
    State = DIALOG_ENDING;
}

void Dialog::Process()
{
    if (State == DIALOG_ENDING) {
        // A Delay of 0 ends the line at the first call, a Delay of 3 at the fourth.
        if (CurDelay++ >= Delay)
            Parent->EndDialog();
        return;
    }
    if (State != DIALOG_PLAYING || !Parent->movBoca || !Parent->objSound_Ready || !Parent->Channel)
        return;
    const double now = Parent->Channel->Position();
    // The search skips the leading 0, so PointIndex is at least 0, and it needs ascending marks.
    // With marks 0, 400 and 900 at 500 ms it finds 900, PointIndex becomes 1 and the mouth closes.
    const auto next = std::upper_bound(TimeMarks.begin() + 1, TimeMarks.end(), now);
    PointIndex = int(next - TimeMarks.begin()) - 1;
    const int opens = PointIndex % 2 == 0;
    // The clip is touched on a change alone; otherwise an open mouth would jump back to frame 1 at
    // each call.
    if (std::exchange(MovieState, opens) == opens)
        return;
    if (opens)
        Parent->movBoca->GoToAndPlay(1);
    else
        Parent->movBoca->GoToAndStop(1);
}

// --- the voice

Voice::Voice(Word id) : Object(SavedLetter), ID(id)
{
    for (auto [gesture, isArm] : {std::pair(&GestoOjo, false), {&GestoBDer, true}, {&GestoBIzq, true}, {&GestoAux, false}})
        *gesture = &Register(Engine::Gestures, *this, isArm);
}

void Voice::SetClips(Word eyes, Word mouth, Word rightArm, Word leftArm, Word other)
{
    movOjos_Target = eyes;
    movBoca_Target = mouth;
    movBDer_Target = rightArm;
    movBIzq_Target = leftArm;
    movAux_Target = other;
    ResolveClips();
    if (AutoStart)
        Start();
}

// What is not drawn where the story is now may be found later.
void Voice::ResolveClips()
{
    // The mouth stands for the whole set: once it is found, no part is looked for again.
    if (movBoca)
        return;
    const auto find = [&](Clip *&part, Word path) {
        if (part)
            return false;
        part = Names::eval(&Stage::Root(), path.Text()).AsClip();
        return part != nullptr;
    };
    const auto findAtRest = [&](Clip *&part, Word path) {
        if (find(part, path) && !CurDialog)
            part->GoToAndStop(1);
    };
    findAtRest(movBoca, movBoca_Target);
    if (find(movOjos, movOjos_Target))
        StartBlinking();
    if (AnimateArms) {
        findAtRest(movBDer, movBDer_Target);
        findAtRest(movBIzq, movBIzq_Target);
    }
    findAtRest(movAux, movAux_Target);
}

void Voice::StartBlinking()
{
    GestoOjo->Start(movOjos, 10, 70);
}

void Voice::Start()
{
    ResolveClips();
    State = VOICE_STARTED;
    StartBlinking();
}

void Voice::Stop()
{
    State = VOICE_STOPPED;
    GestoOjo->Stop();
}

void Voice::AddDialog(Word id, const std::vector<double> &timeMarks, bool expression)
{
    Dialogs.push_back(&Register(Engine::Dialogs, *this, id, timeMarks, expression));
}

Dialog *Voice::FindDialog(Word id) const
{
    const auto line = std::find_if(Dialogs.begin(), Dialogs.end(), [&](const Dialog *each) { return each->ID == id; });
    return line != Dialogs.end() ? *line : nullptr;
}

void Voice::PlayDialog(Word id, int endDelay)
{
    Dialog *line = FindDialog(id);
    // An unknown line leaves the voice as it was, its current line included.
    if (!line)
        return System::SayOnce(ID.Text() + " has no recorded line " + id.Text());
    CurSound = id;
    CurDialog = line;
    CurDialog->State = Dialog::DIALOG_PLAYING;
    CurDialog->Delay = endDelay;
    CurDialog->CurDelay = 0;
    CurBrazoCounter = CurSincroBrazoCounter = 0;
    CurDialog->Start();
    if (CurDialog->Expression) {
        if (AnimateArms) {
            GestoBDer->Start(movBDer, 20, 80);
            GestoBIzq->Start(movBIzq, 25, 70);
        }
        GestoAux->Start(movAux, 40, 40);
    }
    // swFrameDelay makes the next Process of a started voice pass over the line once.
    objSound_Ready = swFrameDelay = true;
    // Without sound the line goes straight to its end delay, which Process counts down in a
    // started voice.
    if (!Sound::HasOutput())
        return FinishDialog();
    CurIDSound = id.Text() + ".mp3";
    PlaySound(0);
}

void Voice::PlaySound(double startMs)
{
    if (Channel) // its end would end the new one
        Channel->Stop();
    Channel = Engine::PlayLibrarySound(CurIDSound, {.startMs = startMs, .isEffect = true});
    PlayingSound = Channel;
    if (Channel)
        Channel->WhenComplete = [this] {
            PlayingSound = false;
            FinishDialog();
        };
}

void Voice::Process()
{
    // Pause empties Channel but leaves PlayingSound set, so the position it saved is not
    // overwritten here.
    if (PlayingSound && Channel)
        CurSoundPosition = Channel->Position();
    if (State != VOICE_STARTED)
        return;
    ResolveClips();
    if (!std::exchange(swFrameDelay, false) && CurDialog)
        CurDialog->Process();
    GestoOjo->Process();
    if (AnimateArms) {
        GestoBDer->Process();
        GestoBIzq->Process();
    }
    GestoAux->Process();
    JoinArms();
}

void Voice::JoinArms()
{
    if (!movBDer || !movBIzq || !CurDialog || !InSincroBrazo || movBDer->Frame() != 1 || movBIzq->Frame() != 1)
        return;
    // With WaitBrazoCounter at 50 the count is 50 after 25 calls, and the 26th lets the arms go.
    if (++CurBrazoCounter < WaitBrazoCounter) {
        CurBrazoCounter++; // twice a frame: the arms rest for half of it
        return;
    }
    InSincroBrazo = false;
    // From -2 the joint movement of both arms brings the count to 0, and two more movements bring
    // it to 2, when they wait for each other again.
    CurSincroBrazoCounter = -2;
    CurBrazoCounter = 0;
    // CurFrames equal to WaitFrames makes both arms start at their next Process.
    for (Gesture *arm : {GestoBDer, GestoBIzq})
        arm->CurFrames = arm->WaitFrames;
}

// The sound is over, or there is none; the line still has its end delay.
void Voice::FinishDialog()
{
    Channel = nullptr;
    objSound_Ready = false;
    CurSound = "";
    if (CurDialog)
        CurDialog->EndLine();
    GestoAux->Stop();
    if (AnimateArms) {
        GestoBDer->Stop();
        GestoBIzq->Stop();
    }
}

void Voice::StopDialog()
{
    if (!CurDialog)
        return;
    if (Channel)
        Channel->Stop();
    PlayingSound = false;
    // EndDialog follows at once, so the end delay that FinishDialog begins is cut off.
    FinishDialog();
    EndDialog();
}

void Voice::EndDialog()
{
    // Needs a current line. CurDialog is emptied before the task finishes, so a line begun from
    // there would not be wiped out.
    std::exchange(CurDialog, nullptr)->State = Dialog::DIALOG_IDLE;
    if (Task)
        Task->Finish();
}

// PlayingSound stays set: so the voice is found again.
void Voice::Pause()
{
    if (movBoca)
        movBoca->Stop();
    if (Channel) {
        CurSoundPosition = Channel->Position();
        Channel->Stop();
        Channel = nullptr;
    }
}

void Voice::Restart()
{
    if (movBoca && CurDialog && CurDialog->MovieState)
        movBoca->Play();
    PlaySound(CurSoundPosition.Number() ? *CurSoundPosition.Number() : 0);
}

void Engine::PauseVoices(bool stop)
{
    for (Voice *voice : Voices)
        if (voice->PlayingSound)
            stop ? voice->Pause() : voice->Restart();
}

// --- heads

Word Engine::FaceOf(const Item &item, const Clip &face)
{
    for (Word stronger : {item.Feels(), item.LockedExpresion})
        if (!stronger.empty())
            return stronger;
    return face.Get("Expresion").Joined();
}

void Engine::RefreshHead(const Item &item, const Clip &face)
{
    if (Clip *head = face.Child("mcCabeza"))
        head->GoToAndStop(FaceOf(item, face));
}

static void RefreshHeadsIn(const Scene &scene, bool onlyWhoIsHere)
{
    for (const Item *item : scene.Characters)
        if (item->mc && item->MovieCharacter && (!onlyWhoIsHere || item->MovieCharacter->CurrentScene == &scene) &&
            (!Engine::DialogTask || !item->Feels().empty())) // a conversation shows the faces of its lines
            Engine::RefreshHead(*item, *item->mc);
}

// A pose brings its own head, which begins with its first face.
void Engine::RefreshHeadExpressions()
{
    for (const Item *item : TalkingItems)
        if (const Clip *graph = item->Graph())
            RefreshHead(*item, *graph);
    RefreshHeadsIn(*curScene, true);
    // The scene that fades takes its characters even when their CurrentScene is already another
    // one.
    if (PrevScene && PrevScene != curScene && PrevScene->Movie->Alpha() > 0) // it fades
        RefreshHeadsIn(*PrevScene, false);
}
