#include "interaction/Input.h"
#include "interaction/Buttons.h"
#include "interaction/Combination.h"
#include "model/Engine.h"
#include "model/InputRules.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Stage.h"
#include "screens/Bar.h"
#include "screens/Conversation.h"
#include "screens/Developers.h"
#include "screens/SpeechPanel.h"
#include "tasks/Scheduler.h"
#include <cmath>
#include <utility>

bool Engine::IsMouseOver(const Clip &clip, bool drawnShape)
{
    return drawnShape ? Geometry::HitsShape(clip, Stage::Pointer()) : Geometry::HitsBox(clip, Stage::Pointer());
}

// --- the press: it skips what is being said

bool Engine::SkipsLine(bool clickSkips)
{
    return clickSkips || FastPanel || Main::FastTesting;
}

void Engine::OnMouseDown(Event &)
{
    if (GameState == GAME_STATE_PAUSED || (GameState == GAME_STATE_INTRO && Stage::Root().Shows("mcExit")) ||
        Developers::IsTapped())
        return;
    Inventario::AuxRelease = Inventario::swIgnoreNextPress = IgnoreMouseUp = false; // of a tap whose end has gone elsewhere
    // What is said goes on after the pause.
    if (!IsRoundButtonPressed("mcSetupGame") && !IsRoundButtonPressed("mcHintButton")) {
        Conversation::Skip();
        SpeechPanel::Skip();
    }
    Inventario::ProcessMouseDown();
}

// --- taps on the room

// What has to be hit: a larger area for fingers, or what is seen.
static Clip *TouchPart(const Item &item)
{
    if (Clip *touch = item.mc->Child("mcGraphTouch"))
        return touch;
    return item.IsCharacter ? item.mc : item.mc->Child("mcGraph");
}

Item *Engine::FindTappedItem()
{
    const auto &clips = curScene->Movie->Children();
    for (auto clip = clips.rbegin(); clip != clips.rend(); ++clip) {
        Item *item = (*clip)->Get("ParentItem").As<Item>();
        if (!item || !item->HasMouseEvents || !(*clip)->Visible() || !IsMouseOver(**clip))
            continue;
        if (const Clip *touch = TouchPart(*item); touch && IsMouseOver(*touch, true))
            return item;
    }
    return nullptr;
}

// Of a double tap on an exit, the second one was meant for the room that she has just left. Whoever taps elsewhere is heard at
// once, and whoever taps on and on soon.
static bool IsMeantForLastRoom()
{
    constexpr double beside = 40; // pixels between the two, at most
    static const Scene *tapped = nullptr;
    static double last = 0;
    static Point place;
    const Point here = Stage::Pointer();
    if (tapped && tapped != Engine::curScene && Clock::Elapsed() - last <= Engine::DoubleTap &&
        std::hypot(here.x - place.x, here.y - place.y) <= beside)
        return true;
    tapped = Engine::curScene;
    last = Clock::Elapsed();
    place = here;
    return false;
}

void Engine::ProcessSceneClick()
{
    if (Inventario::IsUnderPointer() || IsMeantForLastRoom())
        return;
    if (Item *item = FindTappedItem())
        OnItemClick(*item);
    else if (Clip *range = curScene->Movie->Child("mcWalkRange"); range && IsMouseOver(*range, true))
        OnTerrainClick(*range);
}

// In this very frame the story has taken a turn of its own.
static bool IsTooLate()
{
    return Engine::FriendToLunch && Engine::LastCheckEventDelayFrame == Engine::NewVersion;
}

void Engine::OnItemClick(Item &item)
{
    // The tap that ended the use of a carried thing is over, but exits are always open.
    bool leaves = !curFlowFriend && item.ID.Text().starts_with("FLECHA");
    if (!leaves && std::exchange(Inventario::AuxRelease, false))
        return;
    bool isOpen =
        Rules.MenuSceneBlocked ? ListContains(Rules.EnabledMenuItems, item.ID) : !ListContains(Rules.DisabledMenuItems, item.ID);
    if (isOpen && !item.MouseBlocked && !item.MouseClickBlocked && !IsTooLate())
        Inventario::TryCombination(curScene->MouseItem, &item, item.MouseFriend, true);
}

void Engine::OnTerrainClick(Clip &range)
{
    Item *floor = Item::Of(&range);
    if (!floor || !curScene->Movie->Visible() || std::exchange(Inventario::AuxRelease, false) || Rules.WalkBlocked || IsTooLate())
        return;
    Inventario::TryCombination(curScene->MouseItem, floor, floor->MouseFriend, true);
}
