#include "screens/Mouths.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "screens/Conversation.h"
#include "screens/SpeechPanel.h"
#include <array>

// Some figures are drawn as one with their head, and goblins talk in their picture.
static Clip *FindMouth(const Clip &figure)
{
    for (const Clip *part : std::array<const Clip *, 3>{figure.Child("mcCabeza"), &figure, figure.Child("mcGraph")})
        if (Clip *mouth = part ? part->Child("mcHabla") : nullptr)
            return mouth;
    return nullptr;
}

// Who is hidden may be seen in another's picture, with the same head.
static Clip *FindMouthElsewhere(const Item &speaker)
{
    const Clip *own = speaker.mc->Child("mcCabeza");
    for (const Item *host : speaker.Scene->Items) {
        const Clip *picture = own && host->mc && host->mc->Visible() ? host->mc->Child("mcGraph") : nullptr;
        const Clip *head = picture ? picture->Child("mcCabeza") : nullptr;
        if (head && head->ClassName() == own->ClassName())
            return head->Child("mcHabla");
    }
    return nullptr;
}

static void Move(const Item *speaker, bool moves)
{
    if (!speaker || !speaker->mc)
        return;
    if (Clip *mouth = speaker->mc->Visible() ? FindMouth(*speaker->mc) : FindMouthElsewhere(*speaker))
        mouth->SetVisible(moves);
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
