#include "model/Engine.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "save/Entries.h"
#include "save/Fields.h"
#include "save/SaveState.h"
#include "screens/FullScreen.h"

using namespace Engine;

namespace {
void BeginLoading()
{
    FullScreen::HideScreenClip();
    ResetMinigames();
    ReadSlotBundle();
    SaveSerializer::ReadFieldOrder();
    SavedNames::Read();
}

// Every room has been built as for a new game; now all that has changed since is put back. Things are found by the numbers and
// names read first, and clips by their paths once their parents show the right frame.
bool (*const steps[])() = {
    Once<BeginLoading>, RestoreSceneMovies, Once<LoadPlayingClips>, Once<LoadMasks>,   RestoreSceneDynVars,  Once<LoadEngine>,
    Once<LoadFloors>,   LoadItems,          Once<LoadObjects>,      Once<LoadPuzzles>, Once<RestoreScreens>,
};
}

Progress Engine::LoadGame()
{
    static size_t next = 0;
    swLoadingGame = true;
    StartSlice();
    while (next < std::size(steps)) {
        if (!steps[next]())
            return Progress::Working;
        next++;
        if (!curScene)
            return Progress::Failed;
        if (SliceExpired())
            return Progress::Working;
    }
    ClearSlotBundle();
    swLoadingGame = false;
    return Progress::Done;
}
