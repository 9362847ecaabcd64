#pragma once
#include "screens/PopUp.h"
#include <optional>

struct Friend;
struct Item;
struct Task;

// What somebody says in passing: a text beside them for as long as it takes to read. The main flow has one, all free flows
// together have another, and neither ends or replaces the other.
struct SpeechPanel
{
    PopUp &Text;
    Task *PanelTask = nullptr;              // the open one
    double curDelay = 0, curDelayTexto = 0; // frames that it stays, and those that have passed

    void Open(Task &task);
    void Close(bool endFlow = false); // the task ends, and its text goes; nothing is open: nothing happens
    void Clear();                     // the same, and no other text stays in its place either
    const Item *Speaker() const;      // of what can be read now; none: nobody
    bool IsReadSlowly() const;        // it only stays because the player reads longer than most

    static SpeechPanel Main, Beside;
    static SpeechPanel &Of(const Friend &flow);

    static void Read(Task &task, const std::string &value);
    static void Begin(Task &task);
    static void Skip();                       // the begin of a tap: what was read goes
    static void Tick();                       // one more frame has passed
    static void ProcessPanels();              // closes those whose time is over
    static void CloseFor(const Friend *flow); // none: both
};

namespace Engine {
std::optional<double> ComputeTextDelay(std::string_view text); // frames that it takes to read; none for an empty text
Word Alignment(const Task &task, const Item *speaker);         // where in the clip of who speaks
inline bool FastPanel = false;                                 // developers: every tap closes panels
}
