#pragma once
#include "runtime/Geometry.h"
#include <cstdint>

class Clip;

enum class EventType : uint8_t
{
    EnterFrame,
    ExitFrame,
    Press, // main button or touch, on the root
    Release,
    KeyDown,
    KeyUp,
    Activate, // window focus, on the stage
    Deactivate,
    Exiting // the window is being closed
};

struct Event
{
    EventType type;
    Clip *target = nullptr;
    int keyCode = 0;
    bool prevented = false; // the default action does not follow
    bool stopped = false;   // no further handler is called
};

// The root, the displayed frame and the input. Input, timers, sounds and services come between frames, one after another.
namespace Stage {
constexpr double Width = 800, Height = 500;

// Makes the root clip from the drawings and places it; then initStage runs, then the scripts of its first frame.
void Start(void (*initStage)() = nullptr);
Clip &Top(); // above the root; keys and application events arrive here
Clip &Root();

double FrameRate();
void SetFrameRate(double rate); // 1 to 350, at once; anything else changes nothing

// One displayed frame: playing clips advance and their scripts run, then enter-frame, then exit-frame.
void AdvanceFrame();

// Something is only half told on this frame, such as a change of room: the picture before it stays. A later call counts anew.
void KeepPicture(int frames = 1);
bool KeepsPicture();

Point Pointer();      // on the stage; the last touch stays
bool PointerHovers(); // a finger that has been lifted doesn't
bool IsPressed();
void Press(Point at);
void Release(Point at, bool byFinger = false);
void MovePointer(Point at);
// Keys and application events, to the stage. False when a handler prevented the default action.
bool Key(EventType type, int keyCode);
bool Send(EventType type);

void AskForRedraw(); // the picture is shown right after this event, without a frame passing
bool TakeRedrawRequest();
}
