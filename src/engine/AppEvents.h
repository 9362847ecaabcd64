#pragma once

// What comes from the window: focus won and lost, closing, the back key (Escape); and whether there is a network.
namespace Engine {
inline bool AppActive = true; // the program has the focus
void RegisterAppEvents();
}
