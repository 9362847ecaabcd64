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

// Beside the saved game stands what is needed to read it.
std::vector<SavedFile> FilesBeside()
{
    std::vector<SavedFile> files{SaveSerializer::WriteFieldOrder()};
    for (SavedFile &list : SavedNames::Write())
        files.push_back(std::move(list));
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
    return FinishSave(FilesBeside(), {WriteHintsCache(), WriteGameVersion()}) ? Progress::Done : Progress::Failed;
}
