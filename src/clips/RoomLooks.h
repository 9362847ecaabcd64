#pragma once

namespace Clips {
// The tree path and the staircase are drawn for day and night: each answers to SetDayLook and SetNightLook. No story calls them.
void AddRoomLooks();
}
