#pragma once

// What she shows for a moment between two poses, so that she doesn't pop from one into the other: she bends on her way down to
// the ground and puts out her hand before it takes something, both also on the way back; she turns round by way of the front, and
// ends a step before she stands, or walks on. Stories only say where she is.
namespace InBetween {
void Tick();   // after the stories have posed her
void Finish(); // at once: the game is saved in a pause
}
