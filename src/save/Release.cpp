#include "runtime/Text.h"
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

double Engine::LastSavedReleaseNumber()
{
    return NumberOf(LastSavedRelease, 0);
}
