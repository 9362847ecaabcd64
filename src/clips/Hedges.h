#pragma once
#include <array>
#include <string_view>

class Clip;

// Eight hedges are clipped into animals, and change places two at a time until they stand as on the gardener's plan.
namespace Hedges {
// What stands at the places 1 to 8: ostrich 1, rabbit 2, bear 3, elephant 4, giraffe 5, lion 6, monkey 7, kangaroo 8. The
// gardener's sheet shows each plan on the frame of that number.
inline constexpr std::array<std::string_view, 4> Plans = {"85637421", "41238756", "41823765", "37654182"};

void Start(Clip &garden); // when it comes on the stage
}
