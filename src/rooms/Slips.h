#pragma once
#include <string>
#include <vector>

// What the stories name and nobody has: things, people, rooms, sequences, lines, functions, sounds, clips, labels, flags and
// countdowns. A line for each, with room, thing and step.
std::vector<std::string> FindSlips(); // once the house is loaded
