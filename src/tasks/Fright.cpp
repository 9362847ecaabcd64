#include "tasks/Fright.h"
#include "model/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "model/Voice.h"
#include "runtime/Clip.h"
#include "tasks/Scheduler.h"

using namespace Engine;

static const Word afraid = "Asustado", calm = "Normal";

// What she feels at a line fades after it: from here on it is her face.
static void Show(Item &item, bool isAfraid)
{
    const bool was = item.mc->Get("Expresion").Joined() == afraid;
    item.NormalExpresion = isAfraid ? afraid : calm;
    if (isAfraid || was)
        item.mc->Set("Expresion", item.NormalExpresion.Text());
    if (isAfraid || item.Feels() == afraid)
        item.Feel({});
}

// It is kept as the face to which she returns, which is saved with the game.
void Fright::Tick()
{
    const Item *her = curScene->CurCharacterItem;
    if (!her || !her->mc || !her->LockedExpresion.empty())
        return;
    const bool goesOn = curFlowFriend || FriendToLunch || TimerRunning || !FreeFlows.empty();
    const bool was = her->NormalExpresion == afraid, looks = FaceOf(*her, *her->mc) == afraid,
               is = goesOn && (looks || (was && TimerRunning));
    if (is == was && is == looks)
        return;
    for (Item *item : Items) // hers in every room: she may run into the next
        if (item->MovieCharacter == her->MovieCharacter && item->mc)
            Show(*item, is);
}
