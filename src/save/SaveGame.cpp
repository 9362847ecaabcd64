#include "model/Engine.h"
#include "model/Slices.h"
#include "save/Entries.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include <utility>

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

static size_t next = 0; // of the steps

static bool Gather()
{
    while (next < std::size(steps)) {
        if (!steps[next]())
            return false;
        next++;
        if (SliceExpired())
            return false;
    }
    next = 0;
    return true;
}

static bool Write()
{
    std::vector<SavedFile> beside = SaveLists();
    beside.insert(beside.end(), {WriteHintsCache(), WriteGameVersion()});
    return FinishSave(beside);
}

Progress Engine::SaveGame()
{
    if (next == 0 && NewVersion == NewVersionSaved && !IsSavedGameGone()) // nothing has happened since
        return Progress::Done;
    StartSlice();
    if (!Gather())
        return Progress::Working;
    return Write() ? Progress::Done : Progress::Failed;
}

bool Engine::RehearseSave()
{
    const bool isDone = Gather();
    if (isDone)
        ClearSlotBundle();
    return isDone;
}

static bool isGathered = false;

void Engine::GatherGame()
{
    while (!Gather()) {
    }
    isGathered = true;
}

void Engine::WriteGatheredGame()
{
    if (std::exchange(isGathered, false))
        Write();
}
