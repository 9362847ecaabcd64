#pragma once

// What follows the end of the story.
namespace FinalScreen {
void Begin();
bool Press(); // the end of a tap; false: the story goes on
}
