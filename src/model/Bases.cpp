#include "model/Engine.h"
#include "model/Item.h"
#include "model/Main.h"
#include "model/Scene.h"
#include "model/Standing.h"
#include "runtime/Clip.h"
#include <utility>

// The floor under things. Each closes the walk cells under its mcBase; taken away, it opens them again, but for those on which
// something else stands.

// --- bases that overlap one that is opened. They are lifted first and put back afterwards, and so keep what they share with it.

static bool Overlaps(const Item &item, const Item &other)
{
    const Clip &base = *other.mc->Child("mcBase");
    return (item.IsCharacter && Geometry::HitsShape(base, Geometry::ToStage(*item.mc, {}))) ||
           Geometry::BoxesMeet(*item.mc->Child("mcBase"), base);
}

static void LiftOverlappedBases(Scene &scene, Item &item)
{
    item.CheckingWalkItemBases = true;
    item.WalkItemBases.clear();
    for (Item *other : scene.Items) {
        bool stands = other != &item && !other->CheckingWalkItemBases && other->BaseBlocked && !other->AlwaysWalkable &&
                      other->BlockWalkOnBase && other->mc && other->mc->Visible() && other->mc->Child("mcBase");
        if (stands && Overlaps(item, *other)) {
            Engine::SetItemBaseBlocked(scene, *other, false, false);
            item.WalkItemBases.insert(item.WalkItemBases.begin(), other);
        }
    }
}

void Engine::RestoreWalkItemBases(Scene &scene)
{
    for (Item *item : scene.Items)
        for (Item *lifted : std::exchange(item->WalkItemBases, {}))
            SetItemBaseBlocked(scene, *lifted, true, true);
    for (Item *item : scene.Items)
        item->CheckingWalkItemBases = false;
}

// --- opening and closing

// The cells are known as long as the thing has not moved.
static void MarkCachedCells(Scene &scene, const Item &item, bool block)
{
    for (Cell cell : item.BaseCache)
        if (scene.WalkGrid.Has(cell) && (block || scene.TerrainGrid.Walkable(cell)))
            scene.WalkGrid.Set(cell, !block);
}

void Engine::SetItemBaseBlocked(Scene &scene, Item &item, bool block, bool restoreOthers)
{
    bool isDone = item.BaseBlocked == block && !(block && item.ReScanBase);
    if (isDone || item.AlwaysWalkable || !scene.WalkRange || Main::FastTesting || !item.mc || !item.mc->Child("mcBase"))
        return;
    if (!block && !item.CheckingWalkItemBases)
        LiftOverlappedBases(scene, item);
    if (block && item.BaseBlocked) // it has moved, and leaves its old place
        SetItemBaseBlocked(scene, item, false, true);

    if (block && (item.ReScanBase || !item.BaseCached)) {
        item.BaseCached = false;
        item.BaseCache.clear();
    }
    if (item.PerformBaseCache && item.BaseCached)
        MarkCachedCells(scene, item, block);
    else if (PrepareBaseScan(scene, item)) {
        while (!ScanBaseRows(scene, item, block))
            ;
        if (block && item.PerformBaseCache) {
            item.ReScanBase = false;
            item.BaseCached = true;
        }
    }
    item.BaseBlocked = block;
    if (!block && restoreOthers)
        RestoreWalkItemBases(scene);
}
