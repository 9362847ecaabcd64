#pragma once
#include <string>
#include <string_view>
#include <vector>

// The languages of the game. Their names stand in saved settings, on buttons and on the frames of drawings.
namespace Engine {
struct LanguageInfo
{
    std::string_view Name, Code; // "Frances", "fr"
};
inline constexpr LanguageInfo Languages[] = {{"Spanish", "es"}, {"English", "en"}, {"Portugues", "pt"},
                                             {"Frances", "fr"}, {"Aleman", "de"},  {"Italiano", "it"},
                                             {"Ruso", "ru"},    {"Chino", "zh"},   {"Japones", "ja"}};

std::vector<std::string> OfferedLanguages();         // those with texts, in the order of every list of texts
std::string LanguageCode(std::string_view name);     // that of English for one that is not known
std::string LanguageOfDevice(std::string_view code); // "fr": "Frances". English for what the game does not speak

void SetLanguage(std::string_view name); // English when it is not offered. Capitals do not matter
void ApplyLanguage();                    // Main::Language, for all texts from now on
}
