#include "interaction/Input.h"
#include "engine/Engine.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"
#include "runtime/System.h"

bool Engine::IsMouseOver(const Clip &clip, bool drawnShape)
{
    return drawnShape ? Geometry::HitsShape(clip, Stage::Pointer()) : Geometry::HitsBox(clip, Stage::Pointer());
}

void Engine::OnMouseDown(Event &)
{
    System::SayOnce("OnMouseDown is not built yet");
}

void Engine::OnItemClick(Clip *, Item &)
{
    System::SayOnce("OnItemClick is not built yet");
}

void Engine::OnTerrainClick(Clip &)
{
    System::SayOnce("OnTerrainClick is not built yet");
}

// --- taps on the room

static bool IsOverBar()
{
    constexpr double above = 2; // pixels that still belong to it
    const Clip *box = Stage::Root().Child("mcBox1");
    const Clip *back = box && box->Visible() ? box->Child("mcFondo") : nullptr;
    return back && Geometry::FromStage(*back, Stage::Pointer()).y >= -above;
}

// What has to be hit: a larger area for fingers, or what is seen.
static Clip *TouchPart(const Item &item)
{
    if (Clip *touch = item.mc->Child("mcGraphTouch"))
        return touch;
    return item.IsCharacter ? item.mc : item.mc->Child("mcGraph");
}

void Engine::ProcessSceneClick()
{
    if (IsOverBar())
        return;
    const auto &clips = curScene->Movie->Children();
    for (auto clip = clips.rbegin(); clip != clips.rend(); ++clip) {
        Item *item = (*clip)->Get("ParentItem").As<Item>();
        if (!item || !item->HasMouseEvents || !(*clip)->Visible() || !IsMouseOver(**clip))
            continue;
        if (const Clip *touch = TouchPart(*item); touch && IsMouseOver(*touch, true))
            return OnItemClick(item->Graph(), *item);
    }
    if (Clip *range = curScene->Movie->Child("mcWalkRange"); range && IsMouseOver(*range, true))
        OnTerrainClick(*range);
}
