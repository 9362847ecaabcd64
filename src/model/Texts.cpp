/*
 * Picks a text in the player's language, falling back on the first one, or on an empty string
 * without texts.
 */
#include "model/Texts.h"

const std::string &Shown(const Texts &texts)
{
    static const std::string nothing;
    if (texts.empty())
        return nothing;
    size_t language = Engine::curLanguageIndex;
    const bool isTranslated = language >= 1 && language <= texts.size() && !texts[language - 1].empty();
    return isTranslated ? texts[language - 1] : texts[0];
}
