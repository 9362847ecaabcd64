#pragma once
#include "save/Files.h"
#include <string>
#include <string_view>
#include <vector>

// The one saved game: a file of named texts ("Engine.txt", "Items.txt" ...).
namespace Engine {
inline bool SavedGameFound = false;
void DetectSavedGame();
bool IsSavedGameGone();                    // nothing of it is left
bool CanContinueSavedGame();               // it is undamaged, its release is not too old, and the room where she is still exists
std::string InSlot(std::string_view name); // the place of a file that belongs to it
void ClearSlotFile();                      // a finished game cannot be continued
void DeleteSavedGame();                    // one that can't be continued is kept beside the new one

// --- a save gathers the texts and writes them all at once
void ClearSlotBundle();
void SaveObjectFile(std::string_view name, std::string_view text);
bool FinishSave(std::vector<SavedFile> beside = {}); // with the files that belong to it

// --- a load reads them all at once, and asks for each
void ReadSlotBundle();
std::string LoadObjectFile(std::string_view name); // "" when there is none
std::string LoadList(const std::string &name);     // of names: earlier releases only wrote it beside the game
}
