#pragma once
#include "model/Friend.h"
#include "model/Item.h"
#include "model/MovieCharacter.h"
#include "model/Records.h"
#include "model/Scene.h"
#include "model/SceneGroup.h"
#include "model/SortRule.h"
#include <deque>
#include <optional>
#include <string_view>
#include <variant>

// Making the things of the game, and finding them by name. A name that nothing has finds none; of several the first is found.
// What is made here lives as long as the game. Its number in Engine's list stands in saved games.
namespace Engine {
// --- rooms
// Becomes the current room. None when the clip is missing or the name is taken.
Scene *AddScene(Word name, Clip *clip, Word music, double volume = 1);
Scene *FindScene(std::string_view name); // "CURRENT_SCENE" too
Scene *FindSceneByMovie(std::string_view clipName);
std::string CapitalizeWords(std::string_view name); // "CUARTO_COCO" to "CuartoCoco"

// --- items
// Into the current room. A text is a child of its clip. A name given twice stops the loader after this room.
using ClipOrName = std::variant<std::nullptr_t, Clip *, std::string_view>;
Item *AddItem(ClipOrName clip, std::string_view id, char tipo, std::optional<std::string_view> caption = {}, bool design = false);
// Also "CURRENT_CHARACTER" and "MAIN", variables, and with a task "TARGET", "TARGET_ITEM" and "DRAGGED_ITEM".
Item *FindItem(const Value &name, Task *task = nullptr);
Item *FindItemByID(std::string_view id); // just that name
void SyncClipParts(Clip &clip);          // fronts, bases and targets follow the frame of the graph
void SyncPartFrame(Clip *part, const Clip &source);

// --- what the registries make for the objects themselves
Friend *NewFriend(Item &owner, std::string_view name);
Task *NewTask(Friend &owner, Word id, Word type, Word subType, Value value, Word predecessor);
SortRule *NewSortRule(Scene &scene, Word name);
void MakePlaceholders(); // before anything else: they are number 1

// A mistake of the room script that runs: it is said, with the room's name, and the loader stops after the script.
void ReportBuildError(std::string_view mistake);

// --- characters
void AddMovieCharacterFor(Item &item); // shared by all clips of one instance name
MovieCharacter *FindMovieCharacter(std::string_view clipName);
void AddWalkingCharacter(MovieCharacter &character);
void RemoveWalkingCharacter(MovieCharacter &character);

// --- groups of rooms and of items
void AddSceneGroup(Word group, Word scene, Word character, bool callDelayIntro = false);
SceneGroup *FindSceneGroup(std::string_view id);
SceneGroup *FindSceneGroupFor(std::string_view character, std::string_view scene);
SceneGroup *FindSceneGroupOfScene(std::string_view scene); // for the current character
ItemFamily *AddItemFamily(Word name);
ItemFamily *FindItemFamily(std::string_view name);

// --- puzzle clips
SaveHook *RegisterSaveHook(Word name); // twice of one name stops the engine
inline std::deque<SaveHook> SaveHooks; // in the order of their registration
Minigame *AddMinigame(Word name, Clip &controller);
Minigame *FindMinigame(std::string_view name);
void PauseMinigames();
void ProcessMinigames();
void RestartMinigames();
void ResetMinigames();

// --- steps of loading. Those that answer go on in the next frame after a false.
bool LinkFriends();
bool InitItemFrames();
void CollectEventScenes();
bool InitFriendCounters();
bool InitSceneGrids();
}
