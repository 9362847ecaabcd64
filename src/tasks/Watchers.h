#pragma once
#include <string>

class Clip;
struct Task;

// Event watchers: CHECK_EVENT tasks that belong to no flow. A story flag arms them; from then on every frame asks whether
// their event has happened: someone steps into a zone, a countdown runs out.
namespace Watchers {
void EnableEvent(Task &watcher);
void DisableEvent(Task &watcher);

bool CheckWatchActions(const Task &watcher);
bool CheckWatchOrientation(const Task &watcher);
void StopFlowsAfterEvent(Task &watcher);
Clip *FindMovieByPath(std::string_view path); // from the root, else from the current room

// They rest while certain flows run, or run beside certain flows only.
bool InSuspendFlows(const Task &watcher);
bool InSuspendItems(const Task &watcher);
bool InRunFlows(const Task &watcher);

// --- countdowns
void ResetTimer(Task &watcher);
void StartTimer(Task &watcher);
void PauseTimer(Task &watcher);
void ResumeTimer(Task &watcher);
void StopTimer(Task &watcher);
void TickTimer(Task &watcher);
std::string FormatTimer(const Task &watcher); // "01:15"
}
