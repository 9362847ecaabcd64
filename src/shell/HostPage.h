#pragma once
#include <string>

// The page that holds the game, when it runs in a browser. It need not answer.
namespace HostPage {
std::string Language();     // the game's name of it; "": the page doesn't care
double MinutesSinceVisit(); // of this player
void KeepVisitTime();
}
