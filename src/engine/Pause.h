#pragma once

// Pausing and resuming, by the player or because the window lost the focus. Both are asked for at any time,
// and carried out over the next frames.
namespace Engine {
inline bool PauseRequested = false;
inline int PauseRequestStep = 0; // while loading
inline bool swPausing = false, swResuming = false;
inline int PauseStage = 0;
inline bool PauseByDeactivation = false; // without exit menu and hint
inline bool DeactivatedPausePending = false;
inline bool HintMode = false;            // asked for by the hint button, not by the options button
inline bool IsHintButtonVisible = false; // noted by the pause for the resume

void RequestPauseToggle();
void ApplyDeactivationPause();   // asks again when the first request came at a bad moment
bool ProcessPauseState();        // in play. True: this frame belongs to the pause
void AddLoadingFrameListeners(); // at the title and while loading
void RemoveLoadingFrameListeners();

void PressHintButton();
void PressSetupButton();

void PauseGame();
void RestartGame();
void ReopenExitMenu(); // when the game was saved from it
}
