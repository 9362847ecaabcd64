#pragma once
#include <string>
#include <vector>

// One text in the languages of the game: Spanish, English, Portuguese, French, German, Italian, Russian.
using Texts = std::vector<std::string>;

namespace Engine {
inline int curLanguageIndex = 0; // the player's: 1 is Spanish
}

const std::string &Shown(const Texts &texts); // in the player's language; Spanish while there is no translation
