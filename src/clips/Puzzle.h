#pragma once
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Clip;

// What the clips of puzzles have alike.
namespace Puzzle {
constexpr char BetweenFields[] = "#@&"; // of their records in saved games

// What the room's story calls: "Main.Root.mcCuartoPapelero.HandleClick".
void AddFunctions(const Clip &room, std::initializer_list<std::pair<std::string_view, std::function<void()>>> functions);

// One of several solutions, by lot. A drawn clue follows the variable and shows the frame of its number, from 1 on; a saved game
// keeps its record.
void DrawSolution(size_t &solution, const std::vector<std::string> &records, const char *hook, const char *clue);
}
