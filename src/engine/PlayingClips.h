#pragma once
#include <vector>

class Clip;

// What moves in the rooms by itself, stilled while the game is paused.
namespace Engine {
struct PlayingClip
{
    Clip *clip;
    int frame; // where it goes on
};
inline std::vector<PlayingClip> PlayingClips;

void CollectAllPlayingClips(); // in every room, shown or not: they stop
void ReplayPlayingClips();
void PauseWalkAnimations(bool stop);
void CaptureTimerPanels(); // as the countdown shows now, for saved games
}
