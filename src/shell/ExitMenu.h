#pragma once

// The options and exit menu mcExit.
namespace Engine {
void ShowExitMenu();                  // at the title
void ShowExitMenuButtons(bool shown); // in play
void StartMenuSave();
}
