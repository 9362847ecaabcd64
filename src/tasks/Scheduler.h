#pragma once
#include "model/Word.h"
#include <string>
#include <string_view>
#include <vector>

struct Friend;
struct Item;
struct MovieCharacter;
struct Task;

// Flows: friends that are running. One main flow keeps the player from tapping; free flows run beside it.
namespace Engine {
inline Friend *curFlowFriend = nullptr; // the main flow
inline std::vector<Friend *> FreeFlows;
inline int nRunningFlows = 0; // in the last pass

// One waits for its time and for the main flow to end.
inline Friend *FriendToLunch = nullptr;
inline double curFramesDelay = 0, TotalFramesDelay = 0;
inline long LastCheckEventDelayFrame = 0;

inline Friend *SavedFlowFriend = nullptr; // noted when the window lost the focus
inline bool TimerRunning = false;         // a countdown was stepped in this pass
inline bool AbortFlowRequested = false;   // developers

void ProcessFlows(); // the pass of every frame

// A second main flow is refused. The entry task: else the friend's own first step, in the room or for what is carried.
void StartFlow(Friend *flow, Word entryTask = {}, Item *target = nullptr, bool free = false);
void LaunchDelayedFriend();

// A flow ends by itself when nothing goes on in it for two frames.
bool IsOver(const Friend &flow);                                // nothing goes on, and nothing is to come
void EndFlow(Friend &flow);                                     // its tasks stay as they are
void StopFlows(Friend *flow = nullptr, bool keepWalks = false); // finishes them and closes what they hold open. None: all flows
void FinishAdTasks();
bool MarkEventWatchers(Word action); // true: a watcher has taken it as its signal

bool IsFreeFlow(const Friend &flow);                  // by name
bool BelongsTo(const Task *task, const Friend *flow); // no task: no; no flow: any will do
bool IsAnyCharacterWalking();
void StopFlowWalks(Friend *flow = nullptr); // none: everybody

// A room change fades from one room to the other, or ends at once.
void StepRoomChange(Task &task);
void ShowNewRoom(); // its end: the room left rests out of sight

// Called when a task gives up, for those who look for mistakes.
inline void (*WhenGivenUp)(const Task &task, const std::string &line) = nullptr;

// --- while a task restricts the player to certain items
inline Task *TaskItemRestriction = nullptr;
inline std::vector<Word> ItemsEnabled; // in capitals; "BOTON_%" stands for all that begin so
void AddEnabledItem(std::string_view name);
void RemoveEnabledItem(std::string_view name);
bool IsItemEnabled(std::string_view name); // is in the list as it stands
bool MatchEnabledItem(std::string_view name);
}
