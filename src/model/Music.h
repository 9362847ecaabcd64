#pragma once
#include "model/Word.h"
#include <vector>

struct SoundChannel;
struct Task;

// The music of rooms and title, and every sound that the game starts.
namespace Engine {
inline SoundChannel *SceneMusicChannel = nullptr;
inline SoundChannel *TitleMusicChannel = nullptr;
inline bool PlayingSceneMusic = false, PlayingTitleMusic = false;
inline Word PrevAmbSound; // the room music asked for last
inline double SceneMusicVolume = 1;
inline double MasterVolume = 1; // kept while paused
inline bool swEndMusic = true;  // the final screen plays its music

inline std::vector<Word> AlwaysOnMusic; // heard even with the music switched off
void AddAlwaysOnMusic(Word name);
bool IsAlwaysOnMusic(Word name);

struct SoundOptions
{
    int loops = 1;
    bool forced = false;
    double startMs = 0;
    bool isEffect = false; // follows the player's switch for sound effects
    Task *task = nullptr;  // whose sound it is: some are heard with the effects off
};
SoundChannel *PlayLibrarySound(std::string_view name, const SoundOptions &options = {}); // none: nothing plays
void StopAllSounds();
void PlayMenuMusic();

void PauseMusic(); // of the room or the title
void ResumeMusic();
void SetMasterVolume(double volume); // 0 to 1
void ToggleAudio();                  // by the button of the final screen ...
void ShowAudioButton();              // ... which shows whether one hears anything
}
