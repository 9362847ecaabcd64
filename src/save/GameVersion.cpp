#include "model/Main.h"
#include "runtime/Text.h"
#include "save/Files.h"
#include "save/SaveState.h"
#include <cmath>

// Of a release without three numbers nothing can be said: every comparison with the result fails.
static double NumberOf(const std::string &release, double unknown)
{
    if (release.empty())
        return unknown;
    auto parts = Text::Split(release, ".");
    parts.resize(3, "?");
    double number = 0;
    for (auto [part, weight] : {std::pair(0, 1000), {1, 100}, {2, 1}})
        number += Text::ToNumber(parts[part]).value_or(NAN) * weight;
    return number;
}

double Engine::StartReleaseNumber()
{
    return NumberOf(StartRelease, 9999);
}

static constexpr const char *ReleaseFile = "game_version.txt"; // "NEW_VERSION|1.0.8|1.0.7": saved by, begun in

void Engine::ReadGameVersion()
{
    const std::string text = ReadTextFile(GameFolder, ReleaseFile);
    if (text.empty())
        return LastSavedRelease.clear();
    const auto fields = Text::Split(text, "|");
    IncompatibleSave = !std::isnan(NumberOf(text, NAN)); // the oldest releases wrote nothing but their own number
    if (!IncompatibleSave && fields.size() != 2 && fields.size() != 3)
        return;
    LastSavedRelease = fields[IncompatibleSave ? 0 : 1];
    StartRelease = fields.size() > 2 ? fields[2] : LastSavedRelease;
}

Engine::SavedFile Engine::WriteGameVersion()
{
    return {ReleaseFile, "NEW_VERSION|" + Main::ReleaseText + "|" + StartRelease};
}

// No story asks for this one.
double Engine::LastSavedReleaseNumber()
{
    return NumberOf(LastSavedRelease, 0);
}
