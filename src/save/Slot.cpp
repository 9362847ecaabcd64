#include "save/Slot.h"
#include "engine/Engine.h"
#include "runtime/Clock.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include "save/SaveState.h"
#include <utility>

// It is emptied, never removed: an empty file is none.
static constexpr const char *SlotFile = "slot1.txt";

static constexpr std::string_view entryMarker = "_$#|_", nameMarker = "_$|#_"; // before each entry and at the end; after its name

static std::string bundle;                                       // as it is written or was read
static std::vector<std::pair<std::string, std::string>> entries; // of the one read last: name and text

void Engine::DetectSavedGame()
{
    SavedGameFound = !ReadTextFile(SlotFolder, SlotFile).empty();
}

bool Engine::CanContinueSavedGame()
{
    ReadSlotBundle();
    return !IncompatibleSave && bundle.ends_with(entryMarker) && !LoadObjectFile("Engine.txt").empty() &&
           !LoadObjectFile("Items.txt").empty();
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

// --- writing

void Engine::ClearSlotBundle()
{
    bundle.clear();
}

void Engine::SaveObjectFile(std::string_view name, std::string_view text)
{
    for (const std::string_view part : {entryMarker, name, nameMarker, text})
        bundle += part;
}

bool Engine::FinishSave()
{
    bundle += entryMarker;
    const bool written = WriteTextFile(SlotFolder, SlotFile, bundle);
    if (written) // else the next request tries again
        NewVersionSaved = NewVersion;
    LastSaveTime = Clock::Now();
    return written;
}

// --- reading

void Engine::ReadSlotBundle()
{
    bundle = ReadTextFile(SlotFolder, SlotFile);
    entries.clear();
    for (const std::string &entry : Text::Split(bundle, entryMarker))
        if (const size_t end = entry.find(nameMarker); end != entry.npos)
            entries.emplace_back(entry.substr(0, end), entry.substr(end + nameMarker.size()));
}

std::string Engine::LoadObjectFile(std::string_view name)
{
    for (const auto &[entry, text] : entries)
        if (entry == name)
            return text;
    return "";
}
