#pragma once

class Clip;

// How drawn clips answer the game: what they do when they arrive at certain frames.
namespace Clips {
void AttachFrameScripts(); // after the drawings are read

// The frame, after the one on which it stands, that ends an animation played from here; 0: it runs on.
int AnimationEnd(const Clip &clip);

void GotoLanguage(Clip &clip); // shows the frame of the player's language
}
