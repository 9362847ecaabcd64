#include "save/Slot.h"
#include "engine/Engine.h"
#include "rooms/Rooms.h"
#include "runtime/Clock.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "save/SavedNames.h"
#include <algorithm>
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

std::string Engine::InSlot(std::string_view name)
{
    return SlotFolderName + Storage::Separator + std::string(name);
}

// All that a load cannot do without.
bool Engine::CanContinueSavedGame()
{
    ReadSlotBundle();
    if (IncompatibleSave || !bundle.ends_with(entryMarker) || LoadObjectFile("Items.txt").empty() || !SavedNames::AreThere() ||
        !SaveSerializer::ReadFieldOrder())
        return false;
    const auto &fields = SaveSerializer::EngineFields;
    const auto room = std::find_if(fields.begin(), fields.end(), [](const auto &field) { return field.Name == "curScene"; });
    const auto lines = Text::Split(LoadObjectFile("Engine.txt"), SaveSerializer::LineEnd);
    constexpr std::string_view isRoom = "E_%";
    return room->SavedAt >= 0 && room->SavedAt < int(lines.size()) && lines[room->SavedAt].starts_with(isRoom) &&
           IsRoom(SavedNames::SavedRoom(Text::ToNumber(lines[room->SavedAt].substr(isRoom.size())).value_or(0)));
}

void Engine::ClearSlotFile()
{
    ForgetUnfinishedFiles(); // they would bring it back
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

bool Engine::FinishSave(std::vector<SavedFile> beside)
{
    beside.push_back({InSlot(SlotFile), bundle + std::string(entryMarker)}); // last: until then the old game holds
    const bool written = WriteTogether(beside);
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
