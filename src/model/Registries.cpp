/*
 * Makes the rooms, items, friends, tasks and sort rules, enters them in Engine's numbered lists
 * and finds rooms and items by name. AddScene makes its room curScene, and the AddItem calls that
 * follow read curScene to know where an item belongs, so a room has to come before its items.
 * Mistakes in a room script set BuildError instead of ending the script. The loading steps at the
 * end go over the finished lists, and those that return a bool pass on the answer of
 * ForEachInSlices.
 */
#include "model/Registries.h"
#include "model/DesignView.h"
#include "model/Engine.h"
#include "model/FatalStop.h"
#include "model/Main.h"
#include "model/NameIndex.h"
#include "model/Registry.h"
#include "model/Resolver.h"
#include "model/Slices.h"
#include "model/Task.h"
#include "runtime/Clip.h"
#include "runtime/System.h"
#include "runtime/Text.h"
#include <algorithm>

namespace {
NameIndex<Scene> scenes, scenesByMovie;
NameIndex<Item> items;
NameIndex<Item> usableItems; // without those that only hold what happens when play begins in their room

// The one place where items enter the list and the name indexes, so both agree. An item of type
// 'S' goes into items alone: FindItemByID finds it, FindItem does not.
Item &RegisterItem(Clip *clip, std::string_view id, char tipo)
{
    Item &item = Register(Engine::Items, clip, id, tipo);
    items.Add(item.ID, item);
    if (tipo != 'S')
        usableItems.Add(item.ID, item);
    return item;
}
}

// Does not stop anything itself. The script runs on to its end, and LoadRoomScript then looks at
// BuildError and stops the engine, so one run can report several mistakes.
void Engine::ReportBuildError(std::string_view mistake)
{
    System::SayOnce((curScene ? curScene->Name.Text() + ": " : "") + std::string(mistake));
    BuildError = true;
}

// --- rooms

Scene *Engine::AddScene(Word name, Clip *clip, Word music, double volume)
{
    if (!clip)
        return nullptr;
    if (clip->FrameCount() > 1) {
        StopEngine(name.Text() + ": the clip " + clip->Name() + " of a room has more than one frame");
        return nullptr;
    }
    // Tested before the clip is touched or anything is registered, so a refused room leaves no
    // trace and curScene stays as it was.
    if (FindScene(name))
        return nullptr;

    clip->SetVisible(false);
    if (Clip *range = clip->Child("mcWalkRange"); range && !DesignView::Active)
        range->SetAlpha(0);
    clip->ShowChildren({"mcProximityLine1", "mcProximityLine2"}, false);

    Scene &scene = Register(Scenes, name, *clip, music, volume);
    if (Main::Quillmoor)
        scene.RestoreChildOrder = false;
    scenes.Add(name, scene);
    scenesByMovie.Add(clip->Name(), scene);
    // Must be set before the AddItem below, which reads curScene for the owner of the item. "ANY"
    // is made once, with the first room.
    curScene = &scene;
    if (Scenes.size() == 1)
        AddItem(nullptr, "ANY", 'A');
    scene.HideWalkBlockers();
    return &scene;
}

Scene *Engine::FindScene(std::string_view name)
{
    return name == "CURRENT_SCENE" ? curScene : scenes.Find(name);
}

Scene *Engine::FindSceneByMovie(std::string_view clipName)
{
    return scenesByMovie.Find(clipName);
}

// Splits at "_" and joins the words without it: "CUARTO_COCO" gives "CUARTO" and "COCO", then
// "Cuarto" + "Coco". The rest of a word starts after first.size() bytes, not after a fixed one, so
// that it begins just behind whatever First returned.
std::string Engine::CapitalizeWords(std::string_view name)
{
    std::string capitalized;
    for (const std::string &word : Text::Split(name, "_")) {
        std::string first = Text::First(word, 1);
        capitalized += Text::Upper(first) + Text::Lower(word.substr(first.size()));
    }
    return capitalized;
}

// --- items

Item *Engine::AddItem(ClipOrName clipOrName, std::string_view id, char tipo, std::optional<std::string_view> caption, bool design)
{
    // Each room can have its own STARTGAME item because the room's name is added: in CUARTO_COCO
    // it becomes STARTGAME_CUARTO_COCO. Only this exact spelling gets the addition, as the test
    // comes before the change to upper case.
    const Word name = Text::Upper(id == "STARTGAME" ? "STARTGAME_" + curScene->Name.Text() : std::string(id));
    Clip *clip = nullptr;
    if (auto given = std::get_if<Clip *>(&clipOrName))
        clip = *given;
    else if (auto childName = std::get_if<std::string_view>(&clipOrName))
        clip = curScene->Movie->Child(*childName);

    // In the current room either the name or the clip's name is enough for a clash; in other rooms
    // only the item's name counts, so two rooms may use the same clip names. An item without a
    // clip is not checked at all, which also keeps the lambda from following a null clip.
    auto hasIt = [&](const Scene *scene) { return scene->HasItem(*clip, name, scene != curScene); };
    const auto other = clip ? std::find_if(Scenes.begin(), Scenes.end(), hasIt) : Scenes.end();
    if (other != Scenes.end()) {
        ReportBuildError((*other)->Name.Text() + " has the item " + name.Text() + " or its clip " + clip->Name() + " already");
        static std::deque<Item> refused; // the room script goes on with it until its end
        // The refused item enters neither Engine's list nor the indexes nor the room, so it takes
        // no number and no name finds it. A deque keeps earlier elements in place when it grows,
        // so pointers already handed out stay valid.
        refused.emplace_back(nullptr, name, tipo).Scene = curScene;
        return &refused.back();
    }

    Item &item = RegisterItem(clip, name, tipo);
    item.Scene = curScene;
    if (caption)
        item.AddMessage(*caption);
    curScene->AddItem(item);
    if (tipo == 'M')
        curScene->MouseItem = &item;
    if (tipo == 'I')
        curScene->InventoryItem = &item;

    if (clip && tipo != 'T') {
        clip->ShowChildren({"mcBase", "mcFront", "mcTarget", "mcDrag", "mcPanel", "mcRoll", "mcSincro"}, false);
        if (Clip *back = clip->Child("mcFondo"))
            back->SetAlpha(0);
        if (DesignView::Active || design)
            clip->ShowChildren({"mcSombra"}, false);
        // Has to be set before SyncClipParts, which reads ParentItem to tell a character from
        // other items and to build the front line.
        clip->Set("ParentItem", &item);
        SyncClipParts(*clip);
    }
    return &item;
}

// The fixed words are tested first, so a variable named "MAIN" cannot take their place. Anything
// else goes through ResolveTaskArgument: "*WHO" with WHO holding "COCO" finds the item COCO. A
// result that is no text, or a text that reads as a number such as "12", finds none.
Item *Engine::FindItem(const Value &name, Task *task)
{
    if (const std::string *text = name.Text()) {
        if (*text == "CURRENT_CHARACTER" || *text == "MAIN")
            return curScene ? curScene->CurCharacterItem : nullptr;
        if (task && (*text == "TARGET" || *text == "TARGET_ITEM"))
            return task->ParentFriend->TargetItem;
        if (task && *text == "DRAGGED_ITEM")
            return task->ParentFriend->DragItem;
    }
    Value resolved = ResolveTaskArgument(name, task);
    const std::string *id = resolved.Text();
    return id && !Text::ToNumber(*id) ? usableItems.Find(*id) : nullptr;
}

Item *Engine::FindItemByID(std::string_view id)
{
    return items.Find(id);
}

void Engine::SyncClipParts(Clip &clip)
{
    // A character's parts follow the frame of its own clip, those of other items the frame of
    // mcGraph. Without either source nothing is done, not even the front line.
    Item *item = clip.Get("ParentItem").As<Item>();
    Clip *source = item && item->IsCharacter ? &clip : clip.Child("mcGraph");
    if (!source)
        return;
    for (std::string_view name : {"mcDrag", "mcFront", "mcBase", "mcTarget", "mcPanel", "mcRoll", "mcSombra"})
        SyncPartFrame(clip.Child(name), *source);
    if (item)
        item->BuildFrontLine();
}

// A part with a single frame, or with fewer frames than the source has reached, stays where it is.
// With three frames it follows the source to frame 2 but ignores frame 5.
void Engine::SyncPartFrame(Clip *part, const Clip &source)
{
    if (part && part->FrameCount() > 1 && part->FrameCount() >= source.Frame())
        part->GoToAndStop(source.Frame());
}

// --- what the registries make for the objects themselves

Friend *Engine::NewFriend(Item &owner, std::string_view name)
{
    Friend &made = Register(Friends, name);
    made.Item = &owner;
    return &made;
}

Task *Engine::NewTask(Friend &owner, Word id, Word type, Word subType, Value value, Word predecessor)
{
    return &Register(Tasks, id, type, subType, std::move(value), owner, predecessor);
}

SortRule *Engine::NewSortRule(Scene &scene, Word name)
{
    return &Register(SortRules, name, scene);
}

// RegisterItem is used because AddItem needs a current room. The order is fixed: the friend needs
// its item as owner, and the task needs the friend.
void Engine::MakePlaceholders()
{
    DummyItem = &RegisterItem(nullptr, "DUMMY_VIRTUAL_ITEM", 0);
    DummyFriend = NewFriend(*DummyItem, "DUMMY_VIRTUAL_FRIEND");
    DummyTask = NewTask(*DummyFriend, "DUMMY_TASK", "DUMMY_TASK", "", "", "");
}

// --- steps of loading

bool Engine::LinkFriends()
{
    return ForEachInSlices(Items, [](Item &item) {
        item.LinkFriends();
        if (item.FamilyName)
            item.JoinFamily(*item.FamilyName);
    });
}

bool Engine::InitItemFrames()
{
    return ForEachInSlices(Scenes, [](Scene &scene) {
        for (Item *item : scene.Items) {
            const Clip *graph = item->Graph();
            if (!graph)
                continue;
            item->InitialFrame = (item->IsCharacter ? item->mc : graph)->Frame();
            if (item->MouseEventsDisabled || !item->MouseFriend)
                continue;
            // Dropping the friend also keeps Scene::ChangeCharacter from enabling the mouse events
            // later, since it asks for a MouseFriend first.
            if (item->MouseFriend->Tasks.empty()) // a tap goes to what lies below
                item->MouseFriend = nullptr;
            else
                item->EnableMouseEvents();
        }
        // This appends to BoundsItems without clearing it, so a room should pass through this step
        // once.
        scene.CollectBoundsItems();
    });
}

void Engine::CollectEventScenes()
{
    for (Scene *scene : Scenes)
        if (!scene->EventTasks.empty())
            CheckedScenes.push_back(scene);
}

bool Engine::InitFriendCounters()
{
    return ForEachInSlices(Items, [](Item &item) { item.InitFriendCounters(); });
}

bool Engine::InitSceneGrids()
{
    return ForEachInSlices(Scenes, [](Scene &scene) {
        scene.CellWidth = scene.FineGrid ? 4 : 7;
        scene.CellHeight = scene.FineGrid ? 3 : 5;
        scene.CollectSortItems();
        // The first character whose clip bears the main character's name is taken, and the return
        // ends the search for this room. A room without such a clip keeps its current character as
        // it is.
        for (const Item *item : scene.Characters)
            if (MainCharacterClipName == item->mc->Name())
                return scene.ChangeCharacter(item->ID, true, false);
    });
}
