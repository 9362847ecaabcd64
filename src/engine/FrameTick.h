#pragma once

// The heartbeat: one tick for each displayed frame drives everything that is no tap, timer or sound.
namespace Engine {
void RunTick();
}
