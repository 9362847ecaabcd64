#pragma once

class Clip;

// The box in the tree opens after twelve quarter turns of its wheel, to the left or to the right. Which ones, six painted hands
// tell that stand in the other world.
namespace TreeBox {
void AddFunctions();  // that its room calls
void Start(Clip &box); // it is on the stage
}
