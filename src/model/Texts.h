#pragma once
#include "engine/Engine.h"
#include <string>
#include <vector>

// One text in the languages of the game: Spanish, English, Portuguese, French, German, Italian, Russian.
using Texts = std::vector<std::string>;

// In the player's language; Spanish while there is no translation.
inline const std::string &Shown(const Texts &texts)
{
    static const std::string nothing;
    if (texts.empty())
        return nothing;
    size_t language = Engine::curLanguageIndex;
    return language >= 1 && language <= texts.size() ? texts[language - 1] : texts[0];
}
