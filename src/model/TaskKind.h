#pragma once
#include "model/Word.h"
#include <string>
#include <string_view>
#include <unordered_map>

class Clip;
struct Task;

// All that the engine knows of a kind of step. Each has its row in tasks/Dispatcher.cpp, and its functions in tasks/actions
// or beside its screen. What a row leaves out does nothing, or is not so.
struct TaskKind
{
    // --- its life
    void (*Begin)(Task &) = nullptr;  // ends it, has it stepped, or leaves it running until something else ends it
    void (*Step)(Task &) = nullptr;   // in every frame in which it is Task::Stepped
    void (*Follow)(Task &) = nullptr; // in every frame in which it is Task::Running: something else moves it on
    void (*End)(Task &) = nullptr;    // closes what it has opened

    // --- before that
    void (*Read)(Task &, const std::string &value) = nullptr; // what a room script gives it, besides what all tasks take
    void (*Enlist)(Task &) = nullptr;                         // for those who ask for all of its kind in a room, or in the game
    bool (*Prepare)(Task &) = nullptr;                        // when all rooms are built; false: the engine was stopped

    // --- what others ask
    std::string Task::*Text = nullptr; // what the player reads, in one language
    Clip *Task::*Played = nullptr;     // whose animation it begins, and stops at the end
    bool ChangesItem = false;          // the looks or the place of its Item
    bool ChangesFloor = false;         // its item closes other cells when it ends
    bool PosesFirst = false;           // its Position is taken when it begins, not when it ends
    bool NamesAim = false;             // ItemName says where it leads to, not who acts
    bool OnlySpeaks = false;           // it moves nothing, and who speaks may be nowhere
    bool OnlyDecides = false;          // what comes next
    bool CallsByName = false;          // that is how others follow it: not as their predecessor
    bool WaitsForAdvert = false;       // a loaded game goes on without
    bool Watches = false;              // it is no part of its flow, but begins it
    bool TakesTime = false;            // always: others only when their story says so

    static const TaskKind &Of(Word type); // one without Begin: there is no such kind
};
extern const std::unordered_map<std::string_view, TaskKind> TaskKinds;
