#pragma once

class Clip;

// The options and exit menu mcExit, at the title and in a pause.
namespace Engine {
inline Clip *ExitMenuMovie = nullptr; // the final screen has an mcExit of its own

void InitExitMenu(Clip &menu);
void ShowExitMenu();                  // at the title
void ShowExitMenuButtons(bool shown); // and the options with them
void TranslateExitMenu();
void PressExitMenu(); // the end of a tap on it
void StartMenuSave();
}
