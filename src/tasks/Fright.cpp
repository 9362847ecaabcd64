#include "tasks/Fright.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "tasks/Scheduler.h"

using namespace Engine;

static const Word afraid = "Asustado", calm = "Normal";

static bool LooksAfraid(const Item &item)
{
    return item.mc && item.mc->Get("Expresion").Joined() == afraid;
}

// It is kept as the face to which she returns, which is saved with the game.
void Fright::Tick()
{
    const Item *her = curScene->CurCharacterItem;
    if (!her || !her->LockedExpresion.empty())
        return;
    const bool goesOn = curFlowFriend || FriendToLunch || TimerRunning || !FreeFlows.empty();
    const bool was = her->NormalExpresion == afraid, looks = LooksAfraid(*her), is = goesOn && (looks || (was && TimerRunning));
    if (is == was && is == looks)
        return;
    for (Item *item : Items) // hers in every room: she may run into the next
        if (item->MovieCharacter == her->MovieCharacter && item->mc) {
            item->NormalExpresion = is ? afraid : calm;
            if (is || LooksAfraid(*item))
                item->mc->Set("Expresion", item->NormalExpresion.Text());
        }
}
