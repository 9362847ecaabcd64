#pragma once

// The trace of the game, for developers.
namespace Engine {
void FlushLog(); // writes it to its file, if that is wanted
}
