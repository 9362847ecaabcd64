#include "text/Languages.h"
#include "engine/Engine.h"
#include "engine/Main.h"
#include "runtime/Text.h"
#include <algorithm>

void Engine::ApplyLanguage()
{
    auto names = Text::Split("Spanish;English;" + Main::ExtraLanguages, ";");
    auto found = std::find(names.begin(), names.end(), Main::Language);
    curLanguageIndex = found != names.end() ? int(found - names.begin()) + 1 : -1;
}

std::string Engine::LanguageOfDevice(std::string_view code)
{
    static constexpr std::pair<std::string_view, const char *> languages[] = {
        {"es", "Spanish"}, {"pt", "Portugues"}, {"fr", "Frances"}, {"de", "Aleman"}, {"it", "Italiano"}, {"ru", "Ruso"}};
    for (auto [known, name] : languages)
        if (code == known)
            return name;
    return "English";
}
