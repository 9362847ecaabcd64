#pragma once
#include <optional>
#include <string>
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

void CollectAllPlayingClips(); // in every room, shown or not
void StopPlayingClips();
void ReplayPlayingClips();
void ReplayWalks(); // earlier releases did not save them among the others

// The countdowns on the screen, for saved games.
struct TimerPanelState
{
    bool visible = false;
    std::optional<double> alpha;
    std::optional<std::string> text;
};
inline TimerPanelState mcTimer{false, {}, ""}, mcTimer2{false, {}, ""}, mcTimerB;
inline bool btnAlcanzarVisible = false, btnPausarVisible = false, btnContinuarVisible = false;
void CaptureTimerPanels();
}
