#pragma once
#include "model/Word.h"

// The beginning and the end of play.
namespace Engine {
void StartPlaying(); // everything is loaded
void BeginPlay();    // a new game, in its start room

// The end of the story: the score, and the final screen, a frame of the root.
void FinishGame(Word endLabel, Word endScene, bool stopAllSounds);
}
