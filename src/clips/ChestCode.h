#pragma once
#include <array>
#include <string_view>

class Clip;

// The small door beside the chest's cellar opens when four wheels show the signs that stand on the chest.
namespace ChestCode {
// Of each solution the four signs, as the wheels' variables would stand joined. Its clue shows them on the frame of that number.
inline constexpr std::array<std::string_view, 4> Codes = {"1_8_5_2", "2_9_0_3", "7_4_3_8", "1_5_9_6"};

void Start(Clip &cellar); // when they come on the stage
void StartPanel(Clip &panel);
}
