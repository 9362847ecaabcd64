#pragma once
#include <vector>

struct Task;

// The sounds that SOUND tasks play, through pauses and saved games.
namespace Engine {
inline std::vector<Task *> SoundTasks; // every task of that type

void StopTaskSounds();
void PauseTaskSounds();
void ResumeTaskSounds();
void CheckSoundStalled(Task &task); // finishes one whose sound no longer moves
}
