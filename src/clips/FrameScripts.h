#pragma once

class Clip;

// How drawn clips answer the game: what they do when they arrive at certain frames.
namespace Clips {
void AttachFrameScripts(); // after the drawings are read

// The frame, after the one on which it stands, that ends an animation played from here; 0: it runs on.
int AnimationEnd(const Clip &clip);

// The frames between which a walk goes round, of which this is one; 0: it is none. One foot stands beside the other on the last
// frame, and half a turn before.
struct Turn
{
    int first = 0, last = 0;
    int Step() const { return (last - first) / 2 + 1; }                             // frames
    int ToNextStep(int frame) const { return first ? (last - frame) % Step() : 0; } // until the feet are together
};
Turn WalkAround(const Clip &clip, int frame);

void GotoLanguage(Clip &clip); // shows the frame of the player's language
}
