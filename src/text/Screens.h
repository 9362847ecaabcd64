#pragma once

// Pictures and notes that fill the screen, and the one after losing.
namespace Engine {
void CloseScreen();
void CloseLoseScreen();
}
