#pragma once
#include "model/Records.h"
#include <vector>

// Whoever hears what is said takes it in some way: with a face, which also colours the answer and is gone a moment after the last
// word, and with a nod.
namespace Listeners {
void Hear(const std::vector<Listener> &listeners);
void Tick();   // before the heads get their faces
void Forget(); // at once
}
