#pragma once
#include "model/Word.h"
#include "runtime/Value.h"
#include <vector>

struct SoundChannel;
struct Task;
struct Voice;

// An idle movement of a voice's clip, played again after a while.
struct Gesture : Object
{
    static constexpr char SavedLetter = 'G';
    Gesture() : Object(SavedLetter) {}

    enum States
    {
        GESTURE_RUNNING = 100,
        GESTURE_STOPPED = 101
    };
    int State = GESTURE_STOPPED;
    Voice *Parent = nullptr;
    Clip *mc = nullptr;
    bool IsBrazo = false; // an arm: both arms start together now and then
    int CurFrames = 0, WaitFrames = 0;
    int MinWaitFrames = 20, MaxWaitFrames = 0; // the fixed and the random part of the wait
};

// One recorded line.
struct Dialog : Object
{
    static constexpr char SavedLetter = 'D';
    Dialog() : Object(SavedLetter) {}

    enum States
    {
        DIALOG_PLAYING = 101,
        DIALOG_ENDING = 102,
        DIALOG_IDLE = 103
    };
    int State = DIALOG_IDLE;
    Voice *Parent = nullptr;
    Word ID;
    std::vector<double> TimeMarks; // milliseconds at which the mouth opens and closes
    bool Expression = true;
    int PointIndex = 0;
    int MovieState = 1; // 1: the mouth moves
    int Delay = 0, CurDelay = 0;
};

// The talking of an item: eyes, mouth and arms that follow a recorded line.
struct Voice : Object
{
    static constexpr char SavedLetter = 'V';
    explicit Voice(Word id) : Object(SavedLetter), ID(id) {}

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
    Word movOjos_Target, movBoca_Target, movBDer_Target, movBIzq_Target, movAux_Target; // their paths
    Gesture *GestoOjo = nullptr, *GestoBDer = nullptr, *GestoBIzq = nullptr, *GestoAux = nullptr;
    bool AnimateArms = true;
    int WaitBrazoCounter = 50, CurBrazoCounter = 0;
    int SincroBrazoCounter = 2, CurSincroBrazoCounter = 0;
    bool InSincroBrazo = false;

    std::vector<Dialog *> Dialogs;
    Dialog *CurDialog = nullptr;
    SoundChannel *Channel = nullptr;
    bool PlayingSound = false, objSound_Ready = false, swFrameDelay = false;
    Word CurSound, CurIDSound;
    Value CurSoundPosition = ""; // milliseconds, once a line has played
    Value SoundLastPosition;

    void Process();
    void Pause();
    void Restart();
    void StopDialog(); // the line that is spoken now
};

namespace Engine {
inline std::vector<Voice *> Voices;
inline std::vector<Dialog *> Dialogs;
inline std::vector<Gesture *> Gestures;
void PauseVoices(bool stop);
void RefreshHeadExpressions(); // of all who talk or are here
}
