#pragma once
#include "model/Word.h"
#include <vector>

class Clip;
struct Friend;
struct Item;
struct Minigame;
struct MovieCharacter;
struct Scene;
struct SceneGroup;
struct SortRule;
struct Task;

// The game's state that all its parts share. What belongs to one of them stands in its own header, in this namespace too.
namespace Engine {
// --- the game
enum GameStates
{
    GAME_STATE_INTRO = 100, // title, intro and loading
    GAME_STATE_PLAYING = 101,
    GAME_STATE_PAUSED = 102 // options and exit menu, automatic save
};
inline GameStates GameState = GAME_STATE_INTRO;
inline bool Started = false;    // InitEngine has run
inline bool GameOver = false;   // stopped, by an error or at the end of the game
inline bool AppActive = true;   // the program has the focus
inline bool BuildError = false; // a room script made a mistake: the loader stops after it

inline long NewVersion = 0;  // frames played: tasks, flows and taps note it as their time
inline long NewVersion2 = 0; // frames that count for the score
inline bool ProcessScoreTimer = true;
inline double Puntaje = 0; // the final score
inline double pais = 0;    // the sum of its digits
inline bool JustProcessMiniGames = false;
inline bool ProcessingExitFrame = false; // the frame tick is running

// --- everything there is, in the order in which it was made: number n (Index) is at n - 1.
// They are made once while loading (Registries.h) and live as long as the game.
inline std::vector<Scene *> Scenes;
inline std::vector<Item *> Items;
inline std::vector<Friend *> Friends;
inline std::vector<Task *> Tasks;
inline std::vector<MovieCharacter *> MovieCharacters;
inline std::vector<SortRule *> SortRules;
inline std::vector<SceneGroup *> SceneGroups;
inline std::vector<Minigame *> Minigames;

inline std::vector<Scene *> CheckedScenes; // rooms with event watchers
inline std::vector<Item *> TalkingItems;
inline std::vector<Task *> SoundTasks;
inline std::vector<MovieCharacter *> WalkingMovieCharacters; // those that walk now
inline std::vector<Item *> PartItems;                        // with conditional parts
inline std::vector<MovieCharacter *> PartCharacters;

// Placeholders that stand where a clip or flow has none of its own.
inline Item *DummyItem = nullptr;
inline Friend *DummyFriend = nullptr;
inline Task *DummyTask = nullptr;

// --- rooms
inline Scene *curScene = nullptr;
inline Scene *PrevScene = nullptr;      // the one being left, or left last
inline Scene *NewScene = nullptr;       // the one entered last
inline Scene *ActivatedScene = nullptr; // where the last change of character led
inline Word StartSceneName;             // where play begins; empty until it is settled
inline Word MainCharacterClipName;      // the start character's clip there
inline Word LastSceneGroupUsed;
inline bool QuillmoorSmallMaskVisible = false, QuillmoorLargeMaskVisible = false; // frames round it, of the second brand

// --- the tasks that hold something open now
inline Task *SceneChangeTask = nullptr;
inline Task *DialogTask = nullptr;
inline Task *SoundTask = nullptr; // the last one started
inline Task *TimerTask = nullptr;
inline Task *RequestAdTask = nullptr;
inline Task *ShowAdTask = nullptr;

// --- depth and visibility
inline bool CheckVisibilityEnterFrame = false; // depths are to be sorted at the end of the next tick
inline bool VisibilityDisabled = false;        // they are left as they are

// --- the player's settings
inline bool swAmbientMusic = true;
inline bool swSoundEffects = true;
inline bool swAutoSave = true;
inline int ReadingTimeMode = 1;      // 0 short, 1 normal, 2 long
inline bool swTouchInterface = true; // things have enlarged areas for fingers
}
