#pragma once
#include "model/Word.h"
#include "runtime/Value.h"
#include <vector>

struct Item;
struct SoundChannel;
struct Task;
struct Voice;

// An idle movement of a voice's clip, played again after a while: she blinks, an arm swings.
struct Gesture : Object
{
    static constexpr char SavedLetter = 'G';
    Gesture(Voice &parent, bool isArm) : Object(SavedLetter), Parent(&parent), IsBrazo(isArm) {}

    enum States
    {
        GESTURE_RUNNING = 100,
        GESTURE_STOPPED = 101
    };
    int State = GESTURE_STOPPED;
    Voice *Parent;
    Clip *mc = nullptr;
    bool IsBrazo; // an arm: both arms start together now and then
    int CurFrames = 0, WaitFrames = 0;
    int MinWaitFrames = 20, MaxWaitFrames = 0; // the fixed and the random part of the wait

    void Start(Clip *clip, int minWaitFrames, int maxWaitFrames);
    void Stop() { State = GESTURE_STOPPED; }
    void Process();

private:
    void PickWaitFrames();
    void EndMovement();
};

// One recorded line. The sound of "adios" is called "adios.mp3".
struct Dialog : Object
{
    static constexpr char SavedLetter = 'D';
    Dialog(Voice &parent, Word id, const std::vector<double> &timeMarks, bool expression);

    enum States
    {
        DIALOG_PLAYING = 101,
        DIALOG_ENDING = 102,
        DIALOG_IDLE = 103
    };
    int State = DIALOG_IDLE;
    Voice *Parent;
    Word ID;
    std::vector<double> TimeMarks; // milliseconds: at the first the mouth opens, at the next it closes ...
    bool Expression;               // arms move along
    int PointIndex = 0;            // the mark passed last
    int MovieState = 1;            // 1: the mouth moves
    int Delay = 0, CurDelay = 0;

    void Start();
    void EndLine();
    void Process();
};

// The talking of an item: eyes, mouth and arms that follow a recorded line. The present rooms have none: nobody was recorded.
struct Voice : Object
{
    static constexpr char SavedLetter = 'V';
    explicit Voice(Word id);

    enum States
    {
        VOICE_STOPPED = 100,
        VOICE_STARTED = 101
    };
    int State = VOICE_STOPPED;
    Word ID;
    bool AutoStart = true, CheckMovies = true;
    ::Task *Task = nullptr; // finished when a line ends

    Clip *movOjos = nullptr, *movBoca = nullptr, *movBDer = nullptr, *movBIzq = nullptr, *movAux = nullptr;
    Word movOjos_Target, movBoca_Target, movBDer_Target, movBIzq_Target, movAux_Target; // their paths from the root
    Gesture *GestoOjo, *GestoBDer, *GestoBIzq, *GestoAux;
    bool AnimateArms = true;
    // After a few movements the arms wait for each other and go on together.
    int WaitBrazoCounter = 50, CurBrazoCounter = 0;
    int SincroBrazoCounter = 2, CurSincroBrazoCounter = 0;
    bool InSincroBrazo = false;

    std::vector<Dialog *> Dialogs;
    Dialog *CurDialog = nullptr;
    SoundChannel *Channel = nullptr;
    bool PlayingSound = false, objSound_Ready = false, swFrameDelay = false;
    Word CurSound, CurIDSound;
    Value CurSoundPosition = ""; // milliseconds, once a line has played

    // --- what room scripts call
    void SetClips(Word eyes, Word mouth, Word rightArm = {}, Word leftArm = {}, Word other = {});
    void AddDialog(Word id, const std::vector<double> &timeMarks, bool expression = true);

    void Start();
    void Stop();
    void Process();
    Dialog *FindDialog(Word id) const;
    void PlayDialog(Word id, int endDelay);
    void StopDialog(); // breaks off the line that is spoken now
    void EndDialog();  // it is idle again
    void Pause();
    void Restart();

private:
    void ResolveClips();
    void PlaySound(double startMs);
    void StartBlinking();
    void FinishDialog();
    void JoinArms();
};

namespace Engine {
inline std::vector<Voice *> Voices;
inline std::vector<Dialog *> Dialogs;
inline std::vector<Gesture *> Gestures;
void PauseVoices(bool stop);
// What it feels at what is said, or the expression to which it is locked, or that of the clip.
Word FaceOf(const Item &item, const Clip &face);
void RefreshHead(const Item &item, const Clip &face); // shows that
void RefreshHeadExpressions();                        // of all who talk or are here
}
