#pragma once
#include <string>
#include <string_view>

class Clip;
struct Task;

// Event watchers: CHECK_EVENT tasks that belong to no flow. A story flag arms them; from then on every frame asks whether
// their event has happened: someone steps into a zone, a countdown runs out.
namespace Watchers {
bool Process(); // all of them, before the flows of a frame. True: one has fired, and the flows wait for the next frame
void Enlist(Task &watcher);
bool Prepare(Task &watcher);
void EnableEvent(Task &watcher);
void DisableEvent(Task &watcher);

Clip *FindMovieByPath(std::string_view path); // from the root, else from the current room

// --- countdowns (Countdown.cpp)
void StartTimer(Task &watcher); // from its full length
void PauseTimer(Task &watcher);
void ResumeTimer(Task &watcher);
void StopTimer(Task &watcher);
void HideTimer(Task &watcher);
void TickTimer(Task &watcher);
std::string FormatTimer(const Task &watcher); // "01:15"
}
