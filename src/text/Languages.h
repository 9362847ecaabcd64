#pragma once
#include <string>
#include <string_view>

// The languages of the game. Their names stand in saved settings and on the frames of drawings.
namespace Engine {
void ApplyLanguage();                                // Main::Language, for all texts from now on
std::string LanguageOfDevice(std::string_view code); // "fr": "Frances". English for what the game does not speak
}
