#pragma once
#include "model/Texts.h"
#include "model/Word.h"
#include "runtime/Value.h"
#include <optional>
#include <vector>

struct Item;
struct Task;

// A way of using an item, and what comes of it: a tap, another item used on it, or a sequence that is started by name.
// Running, it is a flow.
struct Friend : Object
{
    static constexpr char SavedLetter = 'F';
    explicit Friend(Word name) : Object(SavedLetter), Name(name) {}

    Word Name; // what it answers: an item's name, "ANY", or a name of its own. In capitals
    ::Item *Item = nullptr;
    Texts Messages{""}, Messages2{""};                // captions: no room gives any
    bool IsSkipIntro = false, NoFriendHandle = false; // it counts as SKIP_INTRO or NOFRIEND_HANDLE, whatever its name

    std::vector<Task *> Tasks;
    Task *StartTask = nullptr;    // first step in the room
    Task *StartInvTask = nullptr; // first step when the item is carried
    bool InvEnabled = true;       // also when that item was chosen first
    Task *EventTask = nullptr;    // its event watcher

    // --- the flow
    int State = 0;         // 1: running
    int conFinalizado = 2; // frames without anything going on; two end it
    bool FreeFlow = false; // runs beside the main flow
    std::optional<long> StartFrame;
    long PassedFrames = 0;
    bool LastWalkTask = false;
    ::Item *TargetItem = nullptr; // what it acts on
    ::Item *DragItem = nullptr;   // what is used on that
    Clip *DragMovie = nullptr;

    // The type words that rooms may write besides the real ones are translated here.
    // The predecessor is a task that must be finished, "START", "START_INV", or empty: started by name only.
    Task *AddTask(Word id, Word type, Word subType, Value value, Word predecessor);

    Task *GetTask(Word id) const; // the first of that name
    bool HasTask(Word type, std::optional<Word> subType = {}) const;
    void RunTask(Word id);
    bool PrepareTasks(); // when all rooms are built; false: the engine was stopped
    void FinishStartedTasks();
    void PauseAnimations(bool stop);
};

namespace Engine {
inline Friend *SkipIntroFriend = nullptr; // leads past the intro
inline Friend *NoFriendHandle = nullptr;  // answers a use of one thing on another that nobody thought of
}
