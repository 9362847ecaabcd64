#pragma once

// The engine's own set-up, once, when the root arrives at the game's frame. From then on the frame tick runs.
namespace Engine {
void InitEngine();
void AddMouseDownListener(); // a game that is being continued has to wait for it
}
