#pragma once

class Clip;

// The options and exit menu mcExit, at the title and in a pause.
namespace Options {
void Init(Clip &menu);
void Open();
void ShowSaving(); // nothing but the word that the game is being saved
void Close();
bool IsOpen(); // either of the two
bool Press();  // the end of a tap; while the menu is open it takes every one
void Translate();
}
