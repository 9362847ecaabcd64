#pragma once
#include <functional>
#include <initializer_list>
#include <string_view>
#include <utility>

class Clip;

// What the clips of puzzles have alike.
namespace Puzzle {
constexpr char BetweenFields[] = "#@&"; // of their records in saved games

// What the room's story calls: "Main.Root.mcCuartoPapelero.HandleClick".
void AddFunctions(const Clip &room, std::initializer_list<std::pair<std::string_view, std::function<void()>>> functions);
}
