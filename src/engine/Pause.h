#pragma once

// Why the game stands still, and what follows. The pause alone decides it: others ask, and say what they want.
// What is asked for is carried out over the next frames; while a pause begins or the game is saved, nobody gets another one.
namespace Engine {
enum class PauseFor
{
    Menu,   // the player's, or nobody is there: the options menu is open
    Hint,   // the lantern's panels are
    Save,   // by itself: the player only reads that it happens
    Advert, // it covers the whole program, which goes on when it closes
    Story   // a task has stopped the game; nothing opens
};
bool IsPausedFor(PauseFor reason); // false in play
bool IsPauseEnding();              // with the next frame
bool IsSaving();                   // or about to

void RequestPauseToggle(PauseFor reason = PauseFor::Menu); // in play it asks for a pause, in a pause for play
void PressPauseButton(PauseFor reason);                    // the same, and it begins with the tap
void PauseWithoutFocus();                                  // as soon as that is possible

enum class AfterSave
{
    GoOn,
    Menu, // is open again
    Quit
};
void SaveAtOnce();                                              // without focus: no frame may follow
void SaveInPause(AfterSave next, void (*openPage)() = nullptr); // which opens when the menu is back

// --- the frames
bool ProcessPauseState();        // in play. True: this frame belongs to the pause
void AddLoadingFrameListeners(); // at the title and while loading
void RemoveLoadingFrameListeners();

void PauseGame(PauseFor reason); // at once
void RestartGame();
}
