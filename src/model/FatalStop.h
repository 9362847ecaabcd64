#pragma once
#include "runtime/Stage.h"
#include <string_view>

class Clip;

namespace Engine {
// The answer to every mistake in the game's content: it freezes where it stands, for the rest of the run.
// The player sees no message; the reason (room, item, task, clip) goes to the error output. None is said at the game's own end.
void StopEngine(std::string_view reason);

// Attaches a handler that works until the engine stops.
void ListenUntilStop(Clip &clip, EventType type, void (*handler)(Event &));
}
