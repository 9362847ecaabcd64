/*
 * Turns the measured map file into walk grids. CheckFloors tells whether the file is there and up
 * to date, the two loaders hand its rows to rooms and things, and MapFloors then builds one grid
 * after another in time slices. Both loaders read the same file and tell its rows apart by their
 * number of columns. With UseCompiledFootprints off the file is not touched, and MapFloor scans
 * the clips themselves. The terrain maps have to be loaded before MapFloors, because MapFloor
 * applies each room's WalkGridRuns.
 */
#include "model/Floors.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Main.h"
#include "model/Registries.h"
#include "model/Slices.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include "runtime/Storage.h"
#include "runtime/Text.h"
#include <filesystem>

// --- measured maps: a line for each room (what is free, the floor without anything on it) and each thing (the cells under it),
// its columns parted by tabs. tools/measure writes them whenever the build finds a changed drawing or room script.

static std::string HowToMake()
{
    return ". This makes it: cmake --build " + Main::BuildFolder;
}

std::string Engine::CheckFloors()
{
    const std::string file = Main::Made("floors.tsv");
    if (!UseCompiledFootprints)
        return "";
    if (!Storage::Exists(file))
        return "There is no " + file + HowToMake();
    std::error_code error;
    const auto measured = std::filesystem::last_write_time(file, error);
    // Drawings are compared only when the game runs from its source folder. The error code turns a
    // missing art folder into an empty walk instead of an exception.
    if (Main::Folder == Main::SourceFolder)
        for (const auto &entry : std::filesystem::recursive_directory_iterator(Main::Folder + "/art", error))
            if (entry.path().extension() == ".svg" && entry.last_write_time(error) > measured)
                return entry.path().string() + " is newer than " + file + HowToMake();
    return "";
}

static std::vector<std::vector<std::string>> ReadFloors(size_t columns)
{
    std::vector<std::vector<std::string>> rows;
    // A file that cannot be read counts as empty text, and a line with another number of columns
    // is passed over without a message.
    for (const std::string &line : Text::Split(Storage::Read(Main::Made("floors.tsv")).value_or(""), "\n"))
        if (auto row = Text::Split(line, "\t"); row.size() == columns)
            rows.push_back(row);
    return rows;
}

void Engine::LoadTerrainMaps()
{
    if (!UseCompiledFootprints)
        return;
    for (const auto &row : ReadFloors(3))
        AddTerrainMap(row[0], ToRuns(row[1]), ToRuns(row[2]));
    // A room without a row would have no floor to apply, so the first one found stops the engine.
    for (const Scene *scene : Scenes)
        if (scene->WalkGridRuns.empty())
            return StopEngine(scene->Name.Text() + " is missing in " + Main::Made("floors.tsv") + HowToMake());
}

void Engine::LoadObstacleFootprints()
{
    if (UseCompiledFootprints)
        for (const auto &row : ReadFloors(2))
            AddItemBaseCache(row[0], row[1]);
}

// --- walk grids

bool Engine::BlocksFloor(const Scene &scene, const Item &item)
{
    // A hidden thing gives its cells free, but a floor piece counts even while hidden. The room's
    // current character is left out, or it would stand in its own way.
    return item.mc && item.MapBase && !item.AlwaysWalkable && (item.mc->Visible() || item.Tipo == 'T') &&
           scene.CurCharacter != item.ID;
}

static void ScanFloor(Scene &scene)
{
    // ScanBaseRows does a few rows per call, so the empty loop repeats it until the whole shape is
    // done. The old cells are dropped first, so that they don't mix with the new ones.
    auto scan = [&](Item &item) {
        item.BaseCache.clear();
        if (Engine::PrepareBaseScan(scene, item))
            while (!Engine::ScanBaseRows(scene, item, true))
                ;
    };
    for (bool floor : {true, false}) // things take cells away from it
        for (Item *item : scene.Items)
            if ((item->Tipo == 'T') == floor && Engine::BlocksFloor(scene, *item))
                scan(*item);
}

void Engine::MapFloor(Scene &scene)
{
    if (!scene.Mapped)
        scene.InitWalkGrid();
    if (Engine::UseCompiledFootprints) {
        scene.WalkGrid.Apply(scene.WalkGridRuns);
        scene.ApplyTerrainRuns();
    } else
        ScanFloor(scene);
    for (Item *item : scene.Items)
        if (BlocksFloor(scene, *item)) {
            // An item with an empty cell list is marked as blocking but not as cached.
            item->BaseBlocked = true;
            item->BaseCached = item->PerformBaseCache && !item->BaseCache.empty();
        }
}

bool Engine::MapFloors()
{
    // Starting at the end leaves the loop below nothing to do, so the first call already returns
    // true.
    if (Main::FastTesting && MappingScene == 0) // one can walk everywhere
        MappingScene = int(Scenes.size());
    StartSlice();
    while (MappingScene < int(Scenes.size())) {
        MapFloor(*Scenes[MappingScene++]);
        // The time is checked after a room, so every call with rooms left finishes at least one.
        // The index has already moved on: with three rooms and time up after the first, it is 1
        // and the next call begins there. After the last room the clock no longer matters.
        if (MappingScene < int(Scenes.size()) && SliceExpired())
            return false;
    }
    return true;
}
