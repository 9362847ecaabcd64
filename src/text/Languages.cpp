/*
 * Keeps the list of offered languages and the player's choice among it. SetLanguage falls back to
 * English, and ApplyLanguage turns the name into a position counted from 1, so with "Frances" as
 * the only extra it gets 3.
 */
#include "text/Languages.h"
#include "model/Main.h"
#include "model/Texts.h"
#include "runtime/Text.h"
#include <algorithm>

std::vector<std::string> Engine::OfferedLanguages()
{
    return Text::Split("Spanish;English;" + Main::ExtraLanguages, ";");
}

std::string Engine::LanguageCode(std::string_view name)
{
    for (const LanguageInfo &language : Languages)
        if (language.Name == name)
            return std::string(language.Code);
    return "en";
}

std::string Engine::LanguageOfDevice(std::string_view code)
{
    // Names without a code of their own also count as "en", but English stands before the extras
    // and is found first.
    for (const std::string &name : OfferedLanguages())
        if (LanguageCode(name) == code)
            return name;
    return "English";
}

void Engine::SetLanguage(std::string_view name)
{
    Main::Language = "English";
    for (const std::string &offered : OfferedLanguages())
        if (!offered.empty() && Text::Lower(offered) == Text::Lower(name))
            Main::Language = offered;
    ApplyLanguage();
}

void Engine::ApplyLanguage()
{
    const auto names = OfferedLanguages();
    const auto found = std::find(names.begin(), names.end(), Main::Language);
    curLanguageIndex = found != names.end() ? int(found - names.begin()) + 1 : -1;
}
