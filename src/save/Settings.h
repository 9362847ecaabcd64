#pragma once

// The folders of the game's files, and the player's settings in them.
namespace Engine {
void InitStorageFolders();
void InitStorageAccess(); // is there a saved game? Then the settings, and with them the language
void SaveSettings();
}
