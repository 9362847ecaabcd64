#pragma once

// The sounds that SOUND tasks play, through pauses and saved games.
namespace Engine {
void StopTaskSounds();
void PauseTaskSounds();
void ResumeTaskSounds();
}
