#pragma once

class Clip;

// The menus of what can be done with a thing.
namespace Engine {
void InitMenus();
void CloseInventoryMenu();
void PressMenuSceneOption(Clip &zone);  // hand, mouth or eye
void OnMenuOptionPressed(Clip &option); // in the bar
}
