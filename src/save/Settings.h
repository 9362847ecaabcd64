#pragma once

// What the player has chosen, kept between two runs.
namespace Engine {
void LoadSettings(); // on a first start those of the device
bool SaveSettings(); // false: nothing can be kept
}
