#pragma once

class Clip;

// The box in the tree opens after twelve quarter turns of its wheel, to the left or to the right. Six painted hands in the other
// world tell which ones.
namespace TreeBox {
void Start(Clip &box); // when it comes on the stage
}
