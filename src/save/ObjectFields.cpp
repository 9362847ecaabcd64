/*
 * Lists what a saved record holds for items, friends, tasks, scenes, sort rules, movie characters,
 * scene groups and minigames, and how a value gets back into its object. A row names a value and
 * gives either the member itself, which serves saving and loading alike, or a function that works
 * the value out, with or without a second one that puts it back. ObjectFiles.cpp hands these
 * tables to SaveRecord and LoadRecord with one object at a time, so loading changes objects that
 * exist already. Some of the links restored here are settled again by FindPeople, once the records
 * are in.
 */
#include "model/Engine.h"
#include "model/Friend.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Records.h"
#include "model/Scene.h"
#include "model/SceneGroup.h"
#include "model/SortRule.h"
#include "model/Task.h"
#include "model/Voice.h"
#include "runtime/Sound.h"
#include "save/Fields.h"
#include <algorithm>

namespace SaveSerializer {
// An item without a clip has no place or size.
static Field<Item> OfClip(Field<Item> field)
{
    // The old getter is copied into the new one before it is replaced: a getter that looked it up
    // in the field would find itself. For an item without mc the result is an empty Value, so its
    // StartX is no number at all, not 0. The setter stays as it was and asks for no clip.
    field.Get = [get = field.Get](Item &item) { return item.mc ? get(item) : Value(); };
    return field;
}

// A person stays one, whatever a damaged game says.
static void SetCharacter(Item &item, const Value &value)
{
    // When the value is no movie character the item keeps the one it has. So a save can exchange
    // the person, but can't take it away.
    if (auto *character = value.As<MovieCharacter>())
        item.MovieCharacter = character;
}

// A saved caption is known by its Spanish words. The other languages are today's: they may be better now, or new.
static void SetCaption(Item &item, const Value &value)
{
    // Read into a list of its own, because the captions that the item has now are still needed for
    // the comparison.
    Texts saved;
    Assign(saved, value);
    // Two captions count as the same when their first texts are equal. saved[0] is read without a
    // check, so saved must be known to have a text before this is called.
    const auto isThat = [&](const Texts &today) { return !today.empty() && today[0] == saved[0]; };
    // Saved as PUERTA, DOOR and now PUERTA, GATE: the first words agree, and the item keeps GATE.
    if (saved.empty() || isThat(item.Messages)) // no story takes a name away: it has only got one since then
        return;
    // The item bears another name than the one it was built with. The saved texts go in first, and
    // they stay when no task below knows the name.
    item.Messages = saved;
    // The name may have come from an INFO task for this item, so today's wording is looked up
    // there. With LLAVE, KEY saved and a task that now says LLAVE, LATCHKEY, the item gets the
    // second pair. The search runs to its end: of several tasks that match, the last one wins.
    for (const Task *task : Engine::Tasks)
        if (task->SubType == "INFO" && task->ItemName == item.ID && isThat(task->Messages))
            item.Messages = task->Messages;
}

// The rows with only a getter are worked out from the item when it is saved. nMessages is at least
// 1: no captions give 1, three give 3. Tipo is one character, and the comparison with 0 serves as
// the length of the string: 'a' becomes "a", while 0 becomes an empty string and not one that
// holds a zero byte. ZipBaseCacheBuffer holds what SaveItems has encoded just before, and
// LoadItems decodes it when the record has been read, so it has to stay in the table along with
// PerformBaseCache and BaseCached.
const Fields<Item> ItemFields{
    {"WalkItemBases", &Item::WalkItemBases},
    {"CheckingWalkItemBases", &Item::CheckingWalkItemBases},
    {"InvMultipleCount", &Item::InvMultipleCount},
    {"MustActivateEvents", &Item::MustActivateEvents},
    FromOne<Item>({"Messages", [](Item &item) { return ToValue(item.Messages); }, SetCaption}),
    {"nMessages", [](Item &item) { return std::max(1, int(item.Messages.size())); }},
    {"Voice", [](Item &item) { return Value(item.Voice); }}, // as it is recorded today
    {"AlwaysWalkable", &Item::AlwaysWalkable},
    {"ActiveCharacter", &Item::ActiveCharacter},
    {"MouseBlocked", &Item::MouseBlocked},
    {"MouseClickBlocked", &Item::MouseClickBlocked},
    {"DragBlocked", Always(false)},
    {"DropBlocked", &Item::DropBlocked},
    {"Frozen", &Item::Frozen},
    {"HitFrontVisibility", &Item::HitFrontVisibility},
    {"HasMouseEvents", &Item::HasMouseEvents},
    {"RefreshPanel", &Item::RefreshPanel},
    {"curGraphFrame", &Item::curGraphFrame},
    {"BoxIndex", Always({})},
    {"InInventory", &Item::InInventory},
    {"Used", &Item::Used},
    {"Tipo", [](Item &item) { return std::string(item.Tipo != 0, item.Tipo); }},
    {"HaveRule", &Item::HaveRule},
    {"RuleName", &Item::RuleName},
    {"SortRule", &Item::SortRule},
    OfClip({"StartX", &Item::StartX}),
    OfClip({"StartY", &Item::StartY}),
    OfClip({"StartWidth", &Item::StartWidth}),
    OfClip({"StartHeight", &Item::StartHeight}),
    OfClip({"StartXScale", &Item::StartXScale}),
    OfClip({"StartYScale", &Item::StartYScale}),
    OfClip({"StartAlpha", &Item::StartAlpha}),
    {"ExportMovieName", [](Item &item) { return ToValue(item.ExportMovieName); }}, // as it is drawn today
    {"NormalExpresion", &Item::NormalExpresion},
    {"LockedExpresion", &Item::LockedExpresion},
    {"SortValidated", &Item::SortValidated},
    {"SortType", &Item::SortType},
    {"SincroSize", &Item::SincroSize},
    {"SincroSizeFilter", &Item::SincroSizeFilter},
    {"AlwaysBackward", &Item::AlwaysBackward},
    {"AlwaysForward", &Item::AlwaysForward},
    {"PerformBaseCache", &Item::PerformBaseCache},
    {"BaseCached", &Item::BaseCached},
    {"ZipBaseCacheBuffer", &Item::ZipBaseCacheBuffer},
    {"BlockWalkOnBase", &Item::BlockWalkOnBase},
    {"ReScanBase", &Item::ReScanBase},
    {"Owner", &Item::Owner},
    {"ForceOwner", &Item::ForceOwner},
    {"AllOwners", &Item::AllOwners},
    {"MovieCharacter", [](Item &item) { return Value(item.MovieCharacter); }, SetCharacter},
    {"BaseBlocked", &Item::BaseBlocked},
    {"AlwaysFirstInInventory", &Item::AlwaysFirstInInventory},
    {"AlwaysSecondInInventory", &Item::AlwaysSecondInInventory},
    {"AlwaysThirdInInventory", &Item::AlwaysThirdInInventory},
    {"AdjustPanelPosition", &Item::AdjustPanelPosition},
    {"AdjustPanelWidth", &Item::AdjustPanelWidth},
    {"HitGraph", &Item::HitGraph},
    {"Front_xMin", &Item::Front_xMin},
    {"Front_xMax", &Item::Front_xMax},
    {"Front_yxMax", &Item::Front_yxMax},
    {"Front_yxMin", &Item::Front_yxMin},
    {"Front_yMax", &Item::Front_yMax},
    {"Front_yMin", &Item::Front_yMin},
    {"ComplexFront_Type", &Item::ComplexFront_Type},
    {"Front_m", &Item::Front_m},
    {"Front_b", &Item::Front_b},
    {"UseComplexFrontLine", &Item::UseComplexFrontLine},
    {"HitCharacterSortRule", &Item::HitCharacterSortRule},
    {"HitCharacterSortRuleDirect", &Item::HitCharacterSortRuleDirect},
    {"HitCharacterSortRuleIndirect", &Item::HitCharacterSortRuleIndirect},
    {"SortAsCharacter", &Item::SortAsCharacter},
    {"InitialFrame", &Item::InitialFrame},
    {"FaceToFaceAction", &Item::FaceToFaceAction},
};

// Unlike that of an item, nMessages is the bare count here: a friend without messages gives 0. The
// tasks of a friend aren't in its record; SaveObjects writes them as records of their own.
const Fields<Friend> FriendFields{
    {"StartFrame", &Friend::StartFrame},
    {"TargetItem", &Friend::TargetItem},
    {"EventTask", &Friend::EventTask},
    {"DragMovie", &Friend::DragMovie},
    {"DragItem", &Friend::DragItem},
    {"nMessages", [](Friend &way) { return int(way.Messages.size()); }},
    FromOne<Friend>({"Messages", &Friend::Messages}),
    FromOne<Friend>({"Messages2", &Friend::Messages2}),
    {"FinishedTasks", Always(0)},
    {"PassedFrames", &Friend::PassedFrames},
    {"LastWalkTask", &Friend::LastWalkTask},
    {"FreeFlow", &Friend::FreeFlow},
    {"State", &Friend::State},
    {"conFinalizado", &Friend::conFinalizado},
};

// The position of a sound is asked from its channel as long as there is one, and otherwise taken
// from PlayingSoundPosition. Loading only fills that member and doesn't touch the channel. So a
// task that was loaded with 12 and has no channel yet gives 12 again when the game is saved once
// more.
const Fields<Task> TaskFields{
    {"ReleaseNearBases", &Task::ReleaseNearBases},
    {"FreeTargetPointIfBlocked", &Task::FreeTargetPointIfBlocked},
    {"HasEnableAction", &Task::HasEnableAction},
    {"HasDisableAction", Always(false)},
    {"mcTarget", &Task::mcTarget},
    {"State", &Task::State},
    {"val", &Task::val},
    {"DeltaAlpha", &Task::DeltaAlpha},
    {"DeltaRotate", &Task::DeltaRotate},
    {"InitialRotation", &Task::InitialRotation},
    {"CurRotation", &Task::CurRotation},
    {"FinalRotation", &Task::FinalRotation},
    {"curWaitFramesAtEnd", &Task::curWaitFramesAtEnd},
    {"mcMenuInv", &Task::mcMenuInv},
    {"mcMenuScene", &Task::mcMenuScene},
    {"CurrentMovie", &Task::CurrentMovie},
    {"Waiting", &Task::Waiting},
    {"CheckCode", &Task::CheckCode},
    {"AniMovieTarget", &Task::AniMovieTarget},
    {"FriendToLunch", &Task::FriendToLunch},
    {"PlayingSound", &Task::PlayingSound},
    {"PlayingSoundID", &Task::PlayingSoundID},
    {"PlayingSoundPosition",
     [](Task &task) { return task.Channel ? task.Channel->Position() : task.PlayingSoundPosition; }, // while it is heard
     [](Task &task, const Value &value) { Assign(task.PlayingSoundPosition, value); }},
    {"ItemName", &Task::ItemName},
    {"Item", &Task::Item},
    {"AsyncItem", Always({})},
    {"Position", &Task::Position},
    {"SceneName", &Task::SceneName},
    {"SceneNameVar", &Task::SceneNameVar},
    {"Scene", &Task::Scene},
    {"TextoXFilesCurDelay", &Task::TextoXFilesCurDelay},
    {"pRefreshTerrain", &Task::pRefreshTerrain},
    {"RefreshTerrainState", &Task::RefreshTerrainState},
    {"WaitTerrainUntilFinish", &Task::WaitTerrainUntilFinish},
    {"MovingClip", &Task::MovingClip},
    {"DistanceX", &Task::DistanceX},
    {"DistanceY", &Task::DistanceY},
    {"TargetX", &Task::TargetX},
    {"TargetY", &Task::TargetY},
    {"DeltaX", &Task::DeltaX},
    {"DeltaY", &Task::DeltaY},
    {"CurrentX", &Task::CurrentX},
    {"CurrentY", &Task::CurrentY},
    {"TargetMovie", &Task::TargetMovie},
    {"Expresion", &Task::Expresion},
    {"CurScreenDelay", &Task::CurScreenDelay},
    {"curCharXFiles", &Task::curCharXFiles},
    {"CharXFileDelay", &Task::CharXFileDelay},
    {"CharXFileCurDelay", &Task::CharXFileCurDelay},
    {"TimerState", &Task::TimerState},
    {"TimerCounter", &Task::TimerCounter},
    {"TimerFrameCounter", &Task::TimerFrameCounter},
    {"ItemCharacter", &Task::ItemCharacter},
    {"CharacterName", &Task::CharacterName},
    {"CharacterMovieName", &Task::CharacterMovieName},
    {"TargetCharacterMovieName", &Task::TargetCharacterMovieName},
    {"TargetMovieCharacter", &Task::TargetMovieCharacter},
    {"TargetCharMovie", &Task::TargetCharMovie},
    {"StartFrame", &Task::StartFrame},
    {"DeltaXScale", &Task::DeltaXScale},
    {"DeltaYScale", &Task::DeltaYScale},
    {"TargetXScale", &Task::TargetXScale},
    {"TargetYScale", &Task::TargetYScale},
    {"TargetWidth", &Task::TargetWidth},
    {"TargetHeight", &Task::TargetHeight},
    {"DeltaWidth", &Task::DeltaWidth},
    {"DeltaHeight", &Task::DeltaHeight},
    {"CurWaitForActionFrames", &Task::CurWaitForActionFrames},
    {"CurZoomFrame", &Task::CurZoomFrame},
    {"ZoomFrames", &Task::ZoomFrames},
    {"PositionType", &Task::PositionType},
};

// CurCharacterItem, CurCharacter and Personaje all tell who leads the room, as an item, a name and
// a clip. They are loaded one by one and may disagree until FindPeople derives all three from one
// item. nCols and nRows are read from WalkGrid and have no setter, so this table never resizes the
// grid.
const Fields<Scene> SceneFields{
    {"Mapped", &Scene::Mapped},
    {"nVisibleChars", &Scene::nVisibleChars},
    {"MaxDepth", &Scene::MaxDepth},
    {"AmbientalSound", &Scene::AmbientalSound},
    {"mcBlockWalk", Always({})},
    {"CurrentY", &Scene::CurrentY},
    {"CurrentX", &Scene::CurrentX},
    {"CurrentXScale", &Scene::CurrentXScale},
    {"CurrentYScale", &Scene::CurrentYScale},
    {"InZoom", &Scene::InZoom},
    {"CurCharacterItem", &Scene::CurCharacterItem},
    {"Personaje", &Scene::Personaje},
    {"nCols", [](Scene &scene) { return scene.WalkGrid.Cols(); }},
    {"nRows", [](Scene &scene) { return scene.WalkGrid.Rows(); }},
    {"CurCharacter", &Scene::CurCharacter},
    {"PrevCharacter", Always({})},
    {"NewVersionSube", &Scene::NewVersionSube},
    {"TunedSorted", Always(false)},
};

// These records are read by LoadObjects, which runs after LoadItems. What is worked out while
// items are loaded can't count on the saved state of a rule yet.
const Fields<SortRule> SortRuleFields{
    {"Activated", &SortRule::Activated},
    {"Enabled", &SortRule::Enabled},
    {"HasFrontCompuesto", &SortRule::HasFrontCompuesto},
    {"Strict", &SortRule::Strict},
    {"ProcessAllItems", &SortRule::ProcessAllItems},
};

// A walk's way: what lies across and what lies down stand apart.
static Field<MovieCharacter> OfPath(std::string_view name, double Point::*half)
{
    // Both halves of a way share one Path, and each of them sets its length before filling in its
    // own coordinate. Resizing keeps the points that are there, so the half that was loaded first
    // survives the second. With unequal halves the later one decides: 3 across and then 2 down
    // leave 2 points.
    const auto set = [=](MovieCharacter &character, const Value &value) {
        // A value that is no list has no Items and counts as length 0, which empties the way.
        character.Path.resize(value.Items() ? value.Items()->size() : 0);
        AssignEach(character.Path, half, value);
    };
    // For the points (10, 20) and (30, 40) fPath1 gives 10, 30 and fPath2 gives 20, 40. The
    // pointer to the member is captured by value, as the functions outlive this call.
    return {name, [=](MovieCharacter &character) { return EachOf(character.Path, half); }, set};
}

// CurItem and CurMovie are loaded like the others, but FindPeople then looks both up anew from
// CurrentScene and the character's name. Of the three it is CurrentScene that has to be right.
const Fields<MovieCharacter> MovieCharacterFields{
    {"WalkAlias", &MovieCharacter::WalkAlias},
    {"CurrentScene", &MovieCharacter::CurrentScene},
    {"swWalking", &MovieCharacter::swWalking},
    {"WalkTask", &MovieCharacter::WalkTask},
    {"curWalking", &MovieCharacter::curWalking},
    {"LastWalkMode", &MovieCharacter::LastWalkMode},
    {"curWalkMode", &MovieCharacter::curWalkMode},
    {"VWalkCounter", &MovieCharacter::VWalkCounter},
    {"HWalkCounter", &MovieCharacter::HWalkCounter},
    {"MouseX", &MovieCharacter::MouseX},
    {"MouseY", &MovieCharacter::MouseY},
    OfPath("fPath1", &Point::x),
    OfPath("fPath2", &Point::y),
    {"CurItem", &MovieCharacter::CurItem},
    {"CurMovie", &MovieCharacter::CurMovie},
    {"WalkBlocked", &MovieCharacter::WalkBlocked},
    {"MenuSceneBlocked", &MovieCharacter::MenuSceneBlocked},
    {"InventoryBlocked", &MovieCharacter::InventoryBlocked},
    {"EnabledMenuItems", &MovieCharacter::EnabledMenuItems},
    {"EnabledInventoryItems", &MovieCharacter::EnabledInventoryItems},
    {"DisabledMenuItems", &MovieCharacter::DisabledMenuItems},
    {"DisabledInventoryItems", &MovieCharacter::DisabledInventoryItems},
    {"SceneDragBlocked", &MovieCharacter::SceneDragBlocked},
    {"EnabledSceneDragItems", &MovieCharacter::EnabledSceneDragItems},
    {"DisabledSceneDragItems", &MovieCharacter::DisabledSceneDragItems},
    {"InventoryDragBlocked", &MovieCharacter::InventoryDragBlocked},
    {"EnabledInventoryDragItems", &MovieCharacter::EnabledInventoryDragItems},
    {"DisabledInventoryDragItems", &MovieCharacter::DisabledInventoryDragItems},
    {"ProcessProximity", &MovieCharacter::ProcessProximity},
};

// One value stands for a member of each entry in Scenes, in their order. Unlike OfPath the setter
// doesn't resize: which scenes belong to a group is settled when the game is built, not by the
// save.
const Fields<SceneGroup> SceneGroupFields{
    {"CurrentScene", &SceneGroup::CurrentScene},
    {"PreviousScene", &SceneGroup::PreviousScene},
    FromOne<SceneGroup>(
        {"CallDelayIntros", [](SceneGroup &group) { return EachOf(group.Scenes, &SceneGroup::Entry::CallDelayIntro); },
         [](SceneGroup &group, const Value &value) { AssignEach(group.Scenes, &SceneGroup::Entry::CallDelayIntro, value); }}),
};

// Only State is kept here. What else a minigame has to remember goes through its own Save and
// Load, which SavePuzzles and LoadPuzzles call.
const Fields<Minigame> MinigameFields{
    {"State", &Minigame::State},
};
}
