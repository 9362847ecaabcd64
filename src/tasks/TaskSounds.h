#pragma once

struct Task;

// The sounds that SOUND tasks play, through pauses and saved games.
namespace Engine {
void StopTaskSounds();
void PauseTaskSounds();
void ResumeTaskSounds();
void CheckSoundStalled(Task &task); // finishes one whose sound no longer moves
}
