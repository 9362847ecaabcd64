#pragma once
#include "runtime/Sound.h"
#include <string>

class Clip;

// From the start of the program to the title and into the game: what the frames of the root timeline do.
namespace Main {
// Reads all that is drawn, written and recorded, and puts the root on the stage. An error line or "".
std::string Open(const std::string &folder, Sound::Device device);
std::string FindFolder(); // of drawings and texts: where the program was installed, else its source

// All rooms as they are before play begins, without a player: for tools and tests. An error line or "".
std::string LoadHouse();

inline bool RootReady = false; // the first step of the preloader has been made
void PreloaderStep(Clip &preloader);

void OpenStorageFrame(Clip &root); // 2
void ChooseFrame(Clip &root);      // 4: the title or, for developers, the game
void TitleFrame(Clip &root);       // 5, "BeginGame2"
void GameFrame(Clip &root);        // 7, "BeginGame"
void EndFrame(Clip &root);         // 36
}
