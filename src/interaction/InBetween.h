#pragma once

class Clip;

// What is seen for a moment between two pictures of a story, so that nothing pops from one into the other. Everybody turns round
// by way of the front or the side, and ends a step before they stand, or walk on. She bends on her way down to the ground, puts
// out her hand before it takes something, and opens her arms before a hug, all also on the way back. What she takes shrinks into
// her pocket, and what she puts down comes out of it. Stories only say where she is, and what lies there.
namespace InBetween {
void Take(const Clip &thing);                 // it is still seen where it lay
void PutDown(Clip &thing);                    // it is seen already
void Throw(const Clip &thrower, Clip &thing); // the same
void Give(Clip &giver, const Clip &thing);    // from their hand into hers, and into her pocket
void Tick();                                  // after the stories have posed them
bool Turns(const Clip &person);               // nobody walks meanwhile
bool IsOver();                                // all that is seen is what the stories want
void Finish();                                // at once: the game is saved in a pause
}
