/*
 * Draws the current room's walk grid as coloured cells over the room and shows its guide clips, or
 * takes both away. The map clip itself is the state: drawing, hiding and toggling look for it by
 * name instead of keeping a flag. It is drawn only in a room that has mcWalkRange.
 */
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/Scene.h"
#include "runtime/Clip.h"
#include "runtime/Stage.h"

// What people who draw rooms want to see: the walk map as it is now, and the points to which stories lead.

void DesignView::SetActive(bool active)
{
    Active = active;
    Stage::Root().ShowChildren({"mcFondoNegro", "mcCortina"}, !active);
}

static constexpr std::string_view MapName = "mcTerrainMap_Aux";

static void ShowGuides(bool visible)
{
    for (Clip *thing : Engine::curScene->Movie->Children())
        if (thing->Name().starts_with("mcGuia"))
            thing->SetVisible(visible);
        else if (Clip *target = thing->Child("mcTarget"))
            target->SetVisible(visible);
}

void DesignView::DrawTerrain()
{
    const Scene &room = *Engine::curScene;
    Clip *range = room.Movie->Child("mcWalkRange"), *map = room.Movie->Child(MapName);
    if (!range)
        return;
    if (!map) {
        map = Clip::MakeEmpty();
        map->SetName(MapName);
    }
    // Done for an existing map too, which brings it back above clips raised since.
    room.Movie->AddChild(map);
    range->SetAlpha(.7);
    map->ClearLines();
    map->LineStyle(.2);
    constexpr uint32_t red = 0xCC0000, green = 0x99FF99;
    for (int row = 0; row < room.WalkGrid.Rows(); row++)
        for (int col = 0; col < room.WalkGrid.Cols(); col++) {
            // With a range that starts at 50 and cells 10 wide, column 3 spans 80 to 90.
            const double left = room.WalkRange->left + col * room.CellWidth, right = left + room.CellWidth,
                         top = room.WalkRange->top + row * room.CellHeight, bottom = top + room.CellHeight;
            map->BeginFill(room.WalkGrid.Walkable({row, col}) ? green : red, .3);
            map->MoveTo(left, top);
            map->LineTo(right, top);
            map->LineTo(right, bottom);
            map->LineTo(left, bottom);
            map->LineTo(left, top);
            map->EndFill();
        }
    ShowGuides(true);
}

void DesignView::Refresh(bool flowEnds)
{
    // With the setting off only floor changes redraw, with it on only the end of a flow.
    if (Active && DrawTerrainAtFlowEnd == flowEnds)
        DrawTerrain();
}

void DesignView::HideTerrain()
{
    Clip &room = *Engine::curScene->Movie;
    Clip *map = room.Child(MapName);
    if (!map)
        return;
    Clip::Discard(map);
    // Needs no check: the map is made only after mcWalkRange was found.
    room.Child("mcWalkRange")->SetAlpha(0);
    ShowGuides(false);
}

void DesignView::ToggleTerrain()
{
    Engine::curScene->Movie->Child(MapName) ? HideTerrain() : DrawTerrain();
}
