#pragma once
#include "model/Slices.h"
#include "runtime/Text.h"
#include "save/SavedNames.h"
#include "save/Slot.h"
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The texts that make up a saved game, each written and read by a step of the save and the load.
// Those that answer work a slice of a frame at a time: false means that they want to be called again.
namespace Engine {
// --- the drawn rooms (RoomClips.cpp, ClipValues.cpp, SavedFloors.cpp)
bool SaveSceneMovies();
bool RestoreSceneMovies();
bool SaveSceneDynVars();
bool RestoreSceneDynVars();
void SavePlayingClips();
void LoadPlayingClips();
void SaveMasks();
void LoadMasks();
void SaveFloors();
void LoadFloors();
void PutThingsOnFloors(); // when all of them are loaded: where the floor or the thing is new
void RestoreScreens();    // what follows from the loaded values, and what lies over the room (AfterLoad.cpp)
void RestoreInput();

struct MovedItem
{
    Item *Moved;
    Scene *From; // where it was in the release that saved the game
};
inline std::vector<MovedItem> MovedItems;

// --- all that the game knows (ObjectFiles.cpp)
void SaveEngine();
void LoadEngine();
bool SaveItems();
bool LoadItems();
void SaveObjects(); // the others
void LoadObjects();
void SavePuzzles();
void LoadPuzzles();

// --- entries that are made of records
constexpr std::string_view RecordEnd = "#@&"; // of each thing that the game knows
constexpr std::string_view RoomRecords = "Scenes.txt", AfterRoomNumber = "|_|S|_|";

struct SavedRecord
{
    Object *Of; // none: it is no longer in the game
    std::string_view Text;
};
inline SavedRecord ReadRecord(char kind, std::string_view record, std::string_view afterNumber)
{
    const size_t end = std::min(record.find(afterNumber), record.size());
    const double number = Text::ToNumber(record.substr(0, end)).value_or(0);
    return {SavedNames::Find(kind, number), record.substr(std::min(end + afterNumber.size(), record.size()))};
}

// Each thing of a list adds its record, a slice of each frame at a time.
template <class List, class Add> bool SaveRecords(std::string_view entry, const List &list, Add add)
{
    static std::string text; // one for each caller
    if (!ForEachInSlices(list, [&](auto &one) { add(text, one); }))
        return false;
    SaveObjectFile(entry, std::exchange(text, ""));
    return true;
}

// Every record of an entry but the rest behind the last, in the same way.
template <class Read> bool ForEachRecord(std::string_view entry, std::string_view recordEnd, Read read)
{
    static std::vector<std::string> records; // one list for each caller
    if (SliceResumeIndex == 0)
        records = Text::Split(LoadObjectFile(entry), recordEnd);
    while (SliceResumeIndex + 1 < int(records.size())) {
        read(std::string_view(records[SliceResumeIndex++]));
        if (SliceResumeIndex + 1 < int(records.size()) && SliceExpired())
            return false;
    }
    SliceResumeIndex = 0;
    return true;
}
}
