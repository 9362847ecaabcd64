#pragma once

// She doesn't pop down to the ground and up again: on the way she bends for a moment. Stories only say where she is.
namespace Bending {
void Tick();   // after the stories have posed her
void Finish(); // at once: the game is saved in a pause
}
