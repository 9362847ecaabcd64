#pragma once
#include "save/Files.h"
#include <string>
#include <vector>

class Clip;

// Saving and loading, a slice of each frame at a time.
//
// The record of a class may name fields that no longer mean anything here (DragBlocked, TunedSorted, the engine's own copies
// of a character's walk ...). They are written with the constant that they always held, and what is read there is dropped.
namespace Engine {
inline long NewVersionSaved = 0; // NewVersion at the last save

inline bool AutoSaveAllowed = true;                           // on this platform
inline double LastSaveTime = 0;                               // that the player knew of; milliseconds, as Clock::Elapsed has them
inline double LastKeptTime = 0;                               // the same of any
inline double AutoSaveInterval = 12 * 60, AutoSaveGrace = 60; // seconds
inline bool ForceAutoSaveAd = false; // now, without a word; then the advert that is waited for is looked for anew

// --- loading
inline bool swLoadingGame = false; // drawn clips leave stories and flags alone
inline bool ContinueRequested = false, NewGameChosen = false;
inline bool IncompatibleSave = false; // the saved game is of a release whose games cannot be read

// --- storage
inline bool StorageReady = false, StoragePermitted = false;
inline std::string SlotFolderName = "Player1";
inline std::string StartRelease;     // in which the running game was begun
inline std::string LastSavedRelease; // which wrote the saved game
double StartReleaseNumber();         // a.b.c as a * 1000 + b * 100 + c; 9999 when it is not known
double LastSavedReleaseNumber();
void ReadGameVersion(); // the two releases, and whether the saved game can be continued
SavedFile WriteGameVersion();

SavedFile WriteHintsCache();
void LoadHintsCache(); // when the story's flags are loaded

enum class Progress
{
    Working,
    Done,
    Failed
};
Progress SaveGame();            // is called again, frame by frame, until it has ended; then a call begins anew
bool RehearseSave();            // writes nothing. The first one takes much longer than others: nobody notices it while loading
void GatherGame();              // the game as it is in this frame,
void WriteGatheredGame();       // which is written before the next one, if there is any: half of the work in each
inline bool SaveFailed = false; // the last one that the player knew of: there is no room, or no right to write
Progress LoadGame();

// --- masks that the story has put on clips
struct MaskedClip
{
    Clip *masked, *mask;
    bool operator==(const MaskedClip &) const = default;
};
inline std::vector<MaskedClip> Masks; // in the order in which they were
}
