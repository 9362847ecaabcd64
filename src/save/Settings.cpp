#include "save/Settings.h"
#include "model/Engine.h"
#include "model/Main.h"
#include "model/Music.h"
#include "runtime/Sound.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include "text/Languages.h"
#include <algorithm>

// Language, volume, music, sound effects, automatic saving and reading time: "English;1;true;true;true;1".
static constexpr const char *SettingsFile = "settings.txt";

// Every whole number is kept, those that mean nothing too: then the menu shows no choice.
static int ReadingTimeOf(const std::string &field)
{
    const auto number = Text::ToNumber(field);
    return field.empty() || !number ? 1 : int(std::clamp(*number, -1., 3.));
}

void Engine::LoadSettings()
{
    const std::string text = ReadTextFile(GameFolder, SettingsFile);
    auto fields = Text::Split(text, ";");
    fields.resize(6); // a missing switch is on
    swAmbientMusic = text.empty() ? Main::DefaultAmbientMusic : fields[2] != "false";
    swSoundEffects = fields[3] != "false";
    swAutoSave = fields[4] != "false";
    ReadingTimeMode = ReadingTimeOf(fields[5]);
    SetLanguage(text.empty() ? Main::DeviceLanguage : fields[0]);
}

bool Engine::SaveSettings()
{
    const auto flag = [](bool on) { return on ? "true" : "false"; };
    const double volume = GameState == GAME_STATE_PAUSED ? MasterVolume : Sound::Volume(); // a pause silences everything
    return WriteTextFile(GameFolder, SettingsFile,
                         Text::Join({Main::Language, Text::FromNumber(volume), flag(swAmbientMusic), flag(swSoundEffects),
                                     flag(swAutoSave), Text::FromNumber(ReadingTimeMode)},
                                    ";"));
}
