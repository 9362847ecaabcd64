#pragma once

// What comes from the window: focus won and lost, closing, the back key (Escape).
namespace Engine {
void RegisterAppEvents();
}
