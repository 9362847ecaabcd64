#pragma once
#include "model/Word.h"

// Pausing and resuming, by the player or because the window lost the focus; and the end of play.
namespace Engine {
inline bool AppActive = true; // the program has the focus
inline bool PauseRequested = false;
inline int PauseRequestStep = 0; // while loading
inline bool swPausing = false, swResuming = false;
inline int PauseStage = 0;
inline bool PausingEventsPending = false;
inline bool PauseByDeactivation = false; // without exit menu and hint
inline bool DeactivatedPausePending = false;
inline bool HintMode = false; // asked for by the hint button, not by the options button
inline bool TestPaused = false;
inline bool IsHintButtonVisible = false; // noted by the pause for the resume

void PauseGame();
void RestartGame();

// The end of the story: the score, and the final screen, a frame of the root.
void FinishGame(Word endLabel, Word endScene, bool stopAllSounds);
}
