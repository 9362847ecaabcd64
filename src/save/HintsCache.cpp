#include "model/Flags.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include "save/SaveState.h"
#include "save/Slot.h"
#include <algorithm>

// Which hints the release knew that saved the game.
static constexpr const char *HintsFile = "hints_cache.txt";

Engine::SavedFile Engine::WriteHintsCache()
{
    std::vector<std::string> names;
    for (const Hint &hint : Hints)
        names.push_back(hint.Flag.Text());
    return {InSlot(HintsFile), Text::Join(names, ";")};
}

// A step that a later release has put before the point where the player stands counts as done: hints never go back to it.
void Engine::LoadHintsCache()
{
    const auto saved = Text::Split(ReadTextFile(SlotFolder, HintsFile), ";");
    const auto last = std::find_if(saved.rbegin(), saved.rend(), [](const std::string &name) { return FindHint(name) > 0; });
    const int known = last != saved.rend() ? FindHint(*last) : 0;
    for (int number = 1; number <= known; number++) {
        const Word flag = Hints[number - 1].Flag;
        if (std::find(saved.begin(), saved.end(), flag.Text()) == saved.end() && !HasAction(flag))
            AddAction(flag);
    }
}
