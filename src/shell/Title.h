#pragma once

// The title screen mcPresentation and its menus, and the screen after the end of the story.
namespace Engine {
void BeginGameFrame(); // leaves it for the game
void ShowFinalScreen();
}
