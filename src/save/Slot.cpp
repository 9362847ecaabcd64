#include "save/Files.h"
#include "save/SaveState.h"

// The one saved game. It is emptied, never removed: an empty file is none.
static constexpr const char *SlotFile = "slot1.txt";

void Engine::DetectSavedGame()
{
    SavedGameFound = !ReadTextFile(SlotFolder, SlotFile).empty();
}

void Engine::ClearSlotFile()
{
    WriteTextFile(SlotFolder, SlotFile, "");
}

void Engine::DeleteSavedGame()
{
    ClearSlotFile();
    SavedGameFound = false;
}
