/*
 * Builds the rooms' walk grids, from measured runs when these are switched on and the scene has
 * them, or else by scanning its items. The Load functions read tab-separated tables into the
 * registries. MapFloors goes through the scenes in slices of time and keeps its place in
 * MappingScene between calls.
 */
#include "engine/Floors.h"
#include "engine/Loader.h"
#include "engine/Main.h"
#include "engine/StartUp.h"
#include "interaction/Walking.h"
#include "model/Registries.h"
#include "runtime/Clip.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"

// --- measured maps: a line for each room or thing, its columns parted by tabs

static std::vector<std::vector<std::string>> ReadTable(const std::string &name)
{
    std::vector<std::vector<std::string>> rows;
    for (const std::string &line : Text::Split(Storage::Read(Main::Folder + "/floors/" + name), "\n"))
        if (!line.empty())
            rows.push_back(Text::Split(line, "\t"));
    return rows;
}

static Runs ReadRuns(const std::string &text)
{
    Runs runs;
    // A word that is no number becomes -1 and keeps its place, so the numbers after it don't
    // shift.
    for (const std::string &number : Text::Split(text, " "))
        runs.push_back(int(Text::ToNumber(number).value_or(-1)));
    return runs;
}

void Engine::LoadTerrainMaps()
{
    for (const auto &row : ReadTable("rooms.tsv")) // room, what is free now, the floor without anything on it
        if (row.size() == 3)
            AddTerrainMap(row[0], ReadRuns(row[1]), ReadRuns(row[2]));
}

void Engine::LoadObstacleFootprints()
{
    if (UseCompiledFootprints)
        for (const auto &row : ReadTable("things.tsv")) // thing, cells under it
            if (row.size() == 2)
                AddItemBaseCache(row[0], row[1]);
}

// --- walk grids

static bool BlocksFloor(const Scene &scene, const Item &item)
{
    // Items of Tipo 'T' count even while hidden, others only when visible. The scene's current
    // character never stands in its own way.
    return item.mc && item.MapBase && !item.AlwaysWalkable && (item.mc->Visible() || item.Tipo == 'T') &&
           scene.CurCharacter != item.ID;
}

static void ScanFloor(Scene &scene)
{
    auto scan = [&](Item &item) {
        item.BaseCache.clear();
        if (Engine::PrepareBaseScan(scene, item))
            while (!Engine::ScanBaseRows(scene, item, true))
                ;
    };
    for (bool floor : {true, false}) // things take cells away from it
        for (Item *item : scene.Items)
            if ((item->Tipo == 'T') == floor && BlocksFloor(scene, *item))
                scan(*item);
}

static void MapFloor(Scene &scene)
{
    if (!scene.Mapped)
        scene.InitWalkGrid();
    if (Engine::UseCompiledFootprints && !scene.WalkGridRuns.empty()) {
        scene.WalkGrid.Apply(scene.WalkGridRuns);
        scene.ApplyTerrainRuns();
    } else
        ScanFloor(scene);
    for (Item *item : scene.Items)
        if (BlocksFloor(scene, *item)) {
            // Set after either way of mapping. BaseCached promises cells in BaseCache, so an empty
            // one leaves it false.
            item->BaseBlocked = true;
            item->BaseCached = item->PerformBaseCache && !item->BaseCache.empty();
        }
}

bool Engine::MapFloors()
{
    if (Main::FastTesting && MappingScene == 0) // one can walk everywhere
        MappingScene = int(Scenes.size());
    StartSlice();
    while (MappingScene < int(Scenes.size())) {
        MapFloor(*Scenes[MappingScene++]);
        // Asked only after a finished room, so a call gets at least one further: with three rooms
        // and the time used up by the first, it returns false and the next call goes on at
        // MappingScene 1. After the last room the result is true, however late it is.
        if (MappingScene < int(Scenes.size()) && SliceExpired())
            return false;
    }
    return true;
}
