#include "model/Engine.h"
#include "model/Slices.h"
#include "save/Entries.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "save/Slot.h"

using namespace Engine;

namespace {
// The order in which the texts stand in the file.
bool (*const steps[])() = {
    Once<ClearSlotBundle>, Once<SavePuzzles>, SaveSceneMovies, Once<SavePlayingClips>, Once<SaveMasks>, SaveSceneDynVars,
    Once<SaveFloors>,      Once<SaveEngine>,  SaveItems,       Once<SaveObjects>,
};

// The lists that are needed to read the game stand in it, where they are as safe as all the rest, and beside it, where other
// releases look for them.
std::vector<SavedFile> SaveLists()
{
    std::vector<SavedFile> files = SavedNames::Write();
    files.push_back(SaveSerializer::WriteFieldOrder());
    for (const SavedFile &list : files)
        SaveObjectFile(list.Place.substr(InSlot("").size()), list.Text);
    return files;
}
}

Progress Engine::SaveGame()
{
    static size_t next = 0;
    if (next == 0 && NewVersion == NewVersionSaved && !IsSavedGameGone()) // nothing has happened since
        return Progress::Done;
    StartSlice();
    while (next < std::size(steps)) {
        if (!steps[next]())
            return Progress::Working;
        next++;
        if (SliceExpired())
            return Progress::Working;
    }
    next = 0;
    std::vector<SavedFile> beside = SaveLists();
    beside.insert(beside.end(), {WriteHintsCache(), WriteGameVersion()});
    return FinishSave(beside) ? Progress::Done : Progress::Failed;
}
