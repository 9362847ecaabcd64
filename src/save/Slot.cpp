#include "save/Slot.h"
#include "model/Engine.h"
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

// Where she is. "" when the text is not as its release has written it.
static std::string SavedRoom()
{
    const auto &fields = SaveSerializer::EngineFields;
    const auto room = std::find_if(fields.begin(), fields.end(), [](const auto &field) { return field.Name == "curScene"; });
    const size_t written = SaveSerializer::ReadFieldOrder();
    const auto lines = Text::Split(Engine::LoadObjectFile("Engine.txt"), SaveSerializer::LineEnd);
    constexpr std::string_view isRoom = "E_%";
    if (lines.size() != written + 1 || room->SavedAt < 0 || !lines[room->SavedAt].starts_with(isRoom))
        return "";
    return SavedNames::SavedRoom(Text::ToNumber(lines[room->SavedAt].substr(isRoom.size())).value_or(0));
}

// All that a load cannot do without.
bool Engine::CanContinueSavedGame()
{
    ReadSlotBundle();
    return !IncompatibleSave && bundle.ends_with(entryMarker) && !LoadObjectFile("Items.txt").empty() && SavedNames::AreThere() &&
           IsRoom(SavedRoom());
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
