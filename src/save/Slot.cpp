#include "save/Slot.h"
#include "model/Engine.h"
#include "rooms/Rooms.h"
#include "runtime/Clock.h"
#include "runtime/Md5.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "save/SavedNames.h"
#include <algorithm>
#include <utility>

// It is emptied, never removed: an empty file is none. Beside it stands whether there is one, as damage can empty it, too;
// earlier releases left no word of that.
static constexpr const char *SlotFile = "slot1.txt", *WordFile = "slot1_saved.txt";

static constexpr std::string_view entryMarker = "_$#|_", nameMarker = "_$|#_"; // before each entry and at the end; after its name

// The first entry is the checksum of all that follows it. One release kept the lists beside the game only, and named them here:
// "Player1/scenes_id.txt|Player1/items_id.txt|...|d41d8cd98f00b204e9800998ecf8427e". Earlier ones wrote none.
static constexpr std::string_view SumEntry = "checksum.txt";

static std::string bundle;                                       // as it is written or was read
static std::vector<std::pair<std::string, std::string>> entries; // of the one read last: name and text

bool Engine::IsSavedGameGone()
{
    return ReadTextFile(SlotFolder, SlotFile).empty() && !IsUnreadable(SlotFolder + SlotFile);
}

void Engine::DetectSavedGame()
{
    SavedGameFound = !IsSavedGameGone() || !ReadTextFile(SlotFolder, WordFile).empty();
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

static bool IsUndamaged()
{
    if (entries.empty() || !bundle.ends_with(entryMarker))
        return false;
    const auto &[name, text] = entries.front();
    if (!bundle.starts_with(std::string(entryMarker) + name))
        return false;
    if (name != SumEntry)
        return true;
    auto places = Text::Split(text, "|");
    const std::string sum = places.back();
    places.pop_back();
    std::string all;
    for (const std::string &place : places) {
        if (Text::Contains(place, "..")) // out of the game's folder: there may be files without an end
            return false;
        all += Engine::ReadTextFile(Engine::GameFolder, place);
    }
    return Md5(all + bundle.substr(bundle.find(entryMarker, entryMarker.size()))) == sum;
}

// All that a load cannot do without.
bool Engine::CanContinueSavedGame()
{
    ReadSlotBundle();
    return !IncompatibleSave && IsUndamaged() && !LoadObjectFile("Items.txt").empty() && SavedNames::AreThere() &&
           IsRoom(SavedRoom());
}

void Engine::ClearSlotFile()
{
    WriteTogether({{InSlot(SlotFile), ""}, {InSlot(WordFile), ""}});
}

void Engine::DeleteSavedGame()
{
    if (!IsSavedGameGone() && !CanContinueSavedGame())
        SetAside(SlotFolder + SlotFile);
    ClearSlotFile();
    SavedGameFound = false;
}

// --- writing

void Engine::ClearSlotBundle()
{
    std::string().swap(bundle); // gives its memory back, too
    entries.clear();
}

static void AddEntry(std::string &to, std::string_view name, std::string_view text)
{
    for (const std::string_view part : {entryMarker, name, nameMarker, text})
        to += part;
}

void Engine::SaveObjectFile(std::string_view name, std::string_view text)
{
    AddEntry(bundle, name, text);
}

bool Engine::FinishSave(std::vector<SavedFile> files)
{
    bundle += entryMarker;
    std::string game;
    AddEntry(game, SumEntry, Md5(bundle));
    files.push_back({InSlot(WordFile), "YES"});
    files.push_back({InSlot(SlotFile), game + std::exchange(bundle, {})});
    const bool written = WriteTogether(files);
    if (written) // else the next request tries again
        NewVersionSaved = NewVersion;
    LastKeptTime = Clock::Elapsed();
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

static const std::string *FindEntry(std::string_view name)
{
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto &each) { return each.first == name; });
    return entry != entries.end() ? &entry->second : nullptr;
}

std::string Engine::LoadObjectFile(std::string_view name)
{
    const std::string *text = FindEntry(name);
    return text ? *text : "";
}

std::string Engine::LoadList(const std::string &name)
{
    const std::string *text = FindEntry(name);
    return text ? *text : ReadTextFile(SlotFolder, name);
}
