/*
 * Writes the two cell grids of each room as runs, and on loading brings them back and lets things
 * take up their cells again. LoadFloors first notes in newFloors the rooms whose grid has another
 * size than the saved one; the line reader and PutThingsOnFloors both ask for them through IsNew.
 * So SavedNames::Read comes first, since Knew answers from it, then LoadFloors, then
 * PutThingsOnFloors.
 */
#include "model/Engine.h"
#include "model/Floors.h"
#include "model/Item.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "save/Entries.h"
#include "save/Fields.h"
#include <algorithm>

// Where one can walk, a line for each room: "3|||T|||15,20,35,40,-1".

using namespace Engine;

static constexpr std::string_view FreeFloors = "terrain.txt", BareFloors = "terrainw.txt", AfterRoom = "|||T|||";

void Engine::SaveFloors()
{
    for (const bool bare : {false, true}) {
        std::string text;
        for (const Scene *scene : Scenes)
            text += std::to_string(scene->Index) + std::string(AfterRoom) +
                    ToText((bare ? scene->TerrainGrid : scene->WalkGrid).ToRuns()) + std::string(SaveSerializer::LineEnd);
        SaveObjectFile(bare ? BareFloors : FreeFloors, text);
    }
}

static std::vector<Scene *> newFloors; // drawn anew since the game was saved: what was saved of them fits no longer

// The saved floors don't tell their size, the records of the rooms do.
static void FindNewFloors()
{
    newFloors.clear();
    for (const std::string &record : Text::Split(LoadObjectFile(RoomRecords), RecordEnd)) {
        const SavedRecord saved = ReadRecord(Scene::SavedLetter, record, AfterRoomNumber);
        if (!saved.Of)
            continue;
        auto &scene = static_cast<Scene &>(*saved.Of);
        const auto lines = Text::Split(saved.Text, SaveSerializer::LineEnd);
        const CellGrid grid = scene.EmptyGrid();
        const auto differs = [&](std::string_view name, int today) {
            const auto &fields = SaveSerializer::SceneFields;
            const auto field = std::find_if(fields.begin(), fields.end(), [&](const auto &each) { return each.Name == name; });
            // A field that was not saved, or a record too short to hold it, counts as no
            // difference, and the saved floor is used.
            return field->SavedAt >= 0 && field->SavedAt < int(lines.size()) &&
                   SaveSerializer::DecodeValue(lines[field->SavedAt]) != Value(today);
        };
        if (differs("nRows", grid.Rows()) || differs("nCols", grid.Cols()))
            newFloors.push_back(&scene);
    }
}

static bool IsNew(const Scene &scene)
{
    return std::find(newFloors.begin(), newFloors.end(), &scene) != newFloors.end();
}

static void ForEachFloor(std::string_view entry, auto read)
{
    for (const std::string &line : Text::Split(LoadObjectFile(entry), SaveSerializer::LineEnd))
        if (const SavedRecord saved = ReadRecord(Scene::SavedLetter, line, AfterRoom); saved.Of)
            if (auto &scene = static_cast<Scene &>(*saved.Of); !IsNew(scene))
                read(scene, ToRuns(saved.Text));
}

void Engine::LoadFloors()
{
    FindNewFloors();
    // A room the save knew is set up afresh, and its saved runs follow below. One of another size
    // gets no runs, so it begins with its bare floor, on which PutThingsOnFloors then stands the
    // things.
    for (Scene *scene : Scenes)
        if (SavedNames::Knew(*scene)) {
            scene->InitWalkGrid();
            scene->ApplyTerrainRuns();
            if (IsNew(*scene))
                scene->WalkGrid = scene->TerrainGrid;
        } else
            MapFloor(*scene);
    ForEachFloor(FreeFloors, [](Scene &scene, const Runs &runs) { scene.WalkGrid.Apply(runs); });
    ForEachFloor(BareFloors, [](Scene &scene, const Runs &runs) {
        // Begun from an empty grid, so that nothing of the earlier one is left beneath the saved
        // runs.
        scene.TerrainGrid = scene.EmptyGrid();
        scene.TerrainGrid.Apply(runs);
    });
}

static void StandAnew(Item &item)
{
    // What was blocked and cached belongs to another place or grid, and is forgotten before the
    // item blocks its cells in its present room.
    item.BaseBlocked = item.BaseCached = false;
    item.BaseCache.clear();
    SetItemBaseBlocked(*item.Scene, item, true, false);
}

void Engine::PutThingsOnFloors()
{
    // RestoreSceneMovies fills MovedItems, so it has to have run. The room an item has left still
    // holds its cells in the saved WalkGrid.
    for (const auto &[item, from] : MovedItems)
        if (item->BaseBlocked) {
            from->WalkGrid = from->TerrainGrid; // what has stayed there may have shared the floor with it
            for (Item *stayed : from->Items)
                if (stayed->BaseBlocked)
                    StandAnew(*stayed);
            StandAnew(*item);
        }
    for (Item *item : Items) {
        const Scene *scene = item->Scene;
        if (!scene || !SavedNames::Knew(*scene))
            continue;
        // An item the save knew already has its cells in the saved WalkGrid, unless the room's
        // size has changed. A new item has none there, so BlocksFloor decides.
        if (SavedNames::Knew(*item) ? IsNew(*scene) && item->BaseBlocked : BlocksFloor(*scene, *item))
            StandAnew(*item);
    }
}
