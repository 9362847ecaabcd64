#pragma once

class Clip;

// The box in the tree opens after twelve quarter turns of its wheel, to the left or to the right. Six painted hands in the other
// world tell which ones.
namespace TreeBox {
void AddFunctions();   // that its room calls
void Start(Clip &box); // it is on the stage
}
