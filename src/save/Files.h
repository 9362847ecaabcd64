#pragma once
#include <string>
#include <string_view>
#include <vector>

// The text files that the game keeps between two runs. Their folders lie one inside the other.
namespace Engine {
inline std::string GameFolder; // settings, release and log
inline std::string SlotFolder; // the saved game
void InitStorageFolders();
void InitStorageAccess(); // from here on files are read and written. Looks for a saved game and reads the player's settings

// Leaves the whole new file or the old one. One that couldn't be read is set aside, not replaced. True while files may not be
// written: then there is nothing that could fail.
bool WriteTextFile(const std::string &folder, const std::string &name, std::string_view text);
std::string ReadTextFile(const std::string &folder, const std::string &name); // "" when there is none

// --- files that belong together: after a crash all of them are new, or all are as before
struct SavedFile
{
    std::string Place, Text; // below the game's folder
};
bool WriteTogether(std::vector<SavedFile> files);
void FinishWriting(); // when the program starts, before any of them is read
bool ForgetUnfinishedFiles();
}
