#pragma once

// Whoever has a line on the screen moves the mouth: mcHabla, a hidden loop in each head.
namespace Mouths {
void Tick(); // after the heads have their faces
}
