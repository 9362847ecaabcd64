#include "runtime/Stage.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include <algorithm>
#include <array>
#include <utility>

namespace {
struct Listener
{
    Clip *clip;
    Clip::Handler handler;
    bool operator==(const Listener &) const = default;
};
std::array<std::vector<Listener>, size_t(EventType::Exiting) + 1> listeners; // by type, in the order in which they came

std::vector<Listener> &Listeners(EventType type)
{
    return listeners[size_t(type)];
}

void Call(const Listener &listener, Event &event)
{
    event.target = listener.clip;
    System::Guard([&] { listener.handler(event); }, [&] { return "Event handler of " + listener.clip->Name(); });
}

// To the handlers that were there when it began and still are: each may add and remove others.
void SendTo(const Clip *clip, Event &event)
{
    const auto &all = Listeners(event.type);
    for (const Listener &listener : std::vector(all)) {
        bool wanted = clip ? listener.clip == clip : listener.clip->IsWithin(Stage::Top());
        if (wanted && !event.stopped && std::find(all.begin(), all.end(), listener) != all.end())
            Call(listener, event);
    }
}

double frameRate = 25;
int framesUnseen = 0; // this one and those to come
Point pointer;
bool hovers = true;
bool isPressed = false;
bool redraw = false;
}

void Clip::Listen(EventType type, Handler handler)
{
    auto &all = Listeners(type);
    if (std::find(all.begin(), all.end(), Listener{this, handler}) == all.end())
        all.push_back({this, handler});
    listens = true;
}

void Clip::Unlisten(EventType type, Handler handler)
{
    std::erase(Listeners(type), Listener{this, handler});
}

void Clip::UnlistenAll()
{
    for (auto &all : listeners)
        std::erase_if(all, [this](const Listener &listener) { return listener.clip == this; });
    listens = false;
}

bool Clip::Listens(EventType type) const
{
    const auto &all = Listeners(type);
    return listens && std::any_of(all.begin(), all.end(), [this](const Listener &listener) { return listener.clip == this; });
}

namespace Stage {
namespace {
std::unique_ptr<Clip> top, root;
}

void Start(void (*initStage)())
{
    listeners = {};
    Clip::Newcomers newcomers;
    top.reset(new Clip(Clip::Kind::Container, nullptr));
    root.reset(new Clip(Clip::Kind::Clip, &Drawings::Root()));
    root->SetName("root1");
    top->Begin(newcomers);
    root->Begin(newcomers);
    top->AddChild(root.get());
    if (initStage)
        initStage();
    top->Greet(newcomers);
}

Clip &Top()
{
    return *top;
}

Clip &Root()
{
    return *root;
}

double FrameRate()
{
    return frameRate;
}

void SetFrameRate(double rate)
{
    if (rate >= 1 && rate <= 350)
        frameRate = rate;
}

void AdvanceFrame()
{
    Clip::FreeDiscarded();
    framesUnseen = std::max(framesUnseen - 1, 0);
    redraw = true;
    Clip::Advance(*top);
    for (EventType type : {EventType::EnterFrame, EventType::ExitFrame}) {
        Event event{type};
        SendTo(nullptr, event);
    }
}

void KeepPicture(int frames)
{
    framesUnseen = frames;
}

bool KeepsPicture()
{
    return framesUnseen > 0;
}

Point Pointer()
{
    return pointer;
}

bool PointerHovers()
{
    return hovers;
}

void MovePointer(Point at)
{
    pointer = at;
    hovers = true;
}

bool IsPressed()
{
    return isPressed;
}

void Press(Point at)
{
    MovePointer(at);
    isPressed = true;
    Event event{EventType::Press};
    SendTo(root.get(), event);
}

void Release(Point at, bool byFinger)
{
    pointer = at;
    hovers = !byFinger;
    isPressed = false;
    Event event{EventType::Release};
    SendTo(root.get(), event);
}

bool Key(EventType type, int keyCode)
{
    Event event{type};
    event.keyCode = keyCode;
    SendTo(top.get(), event);
    return !event.prevented;
}

bool Send(EventType type)
{
    Event event{type};
    SendTo(top.get(), event);
    return !event.prevented;
}

void AskForRedraw()
{
    redraw = true;
}

bool TakeRedrawRequest()
{
    return std::exchange(redraw, false) && !KeepsPicture();
}
}
