#include "screens/Mouths.h"
#include "model/Item.h"
#include "runtime/Clip.h"
#include "screens/Conversation.h"
#include "screens/SpeechPanel.h"
#include <array>

// Some figures are drawn as one with their head, and goblins talk in their picture.
static void Move(const Item *speaker, bool moves)
{
    if (!speaker || !speaker->mc)
        return;
    for (const Clip *part : {speaker->mc->Child("mcCabeza"), speaker->mc, speaker->mc->Child("mcGraph")})
        if (Clip *mouth = part ? part->Child("mcHabla") : nullptr)
            return mouth->SetVisible(moves);
}

// A new pose or face has a mouth of its own, which is still hidden.
void Mouths::Tick()
{
    static std::array<const Item *, 3> speakers{};
    for (const Item *speaker : speakers)
        Move(speaker, false);
    speakers = {SpeechPanel::Main.Speaker(), SpeechPanel::Beside.Speaker(), Engine::DialogRunner->Speaker()};
    for (const Item *speaker : speakers)
        Move(speaker, true);
}
