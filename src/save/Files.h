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
inline bool IsAlreadyOpen = false; // another window has these files

// Leaves the whole new file or the old one. True while files may not be written: then there is nothing that could fail.
bool WriteTextFile(const std::string &folder, const std::string &name, std::string_view text);
std::string ReadTextFile(const std::string &folder, const std::string &name); // "" when there is none

// There, but of no use when it was read last: the disk or the rights to it may be at fault, and another day or another program
// may still read it. Whoever writes a new one sets it aside.
bool IsUnreadable(const std::string &file);
bool SetAside(const std::string &file); // it is kept as "slot1.txt.unreadable"

// --- files that belong together: all of them are new, or all are as before, whatever happens meanwhile
struct SavedFile
{
    std::string Place, Text; // below the game's folder
};
bool WriteTogether(std::vector<SavedFile> files);
bool FinishWriting(); // when the program starts, before any of them is read
}
